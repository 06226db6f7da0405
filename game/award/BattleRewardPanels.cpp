/*
 * Builds the panel shown after a battle: victory, defeat or, for any other type, the one for a
 * repeated battle. makeBattlePanel() picks the class, and its constructor fills the layout from
 * the Reward. The tap handlers hold the Reward too, so that they still have it later: those that
 * leave the battle gain it, those that repeat it pass it on in an event without gaining it. The
 * victory panel also plays a sequence, first the stars, then the title.
 */
#include "game/award/BattleRewardPanels.h"

#include <cmath>
#include <numbers>

#include "engine/scene/Sequence.h"
#include "game/award/RewardListPanel.h"
#include "game/core/Language.h"
#include "game/guide/GuideModel.h"
#include "game/ui/Effects.h"
#include "game/ui/Modules.h"
#include "game/ui/Tips.h"
#include "game/ui/ToolTip.h"
#include "game/ui/View.h"

namespace {

constexpr auto PACK = "UIResReward";

Node& addPicture(Node& to, std::string_view part, Point middle) {
  Node& picture = to.adopt(makePicture(part, PACK));
  centerAt(picture, middle);
  return picture;
}

// It falls onto its place from high above, and keeps nobody from what lies below it.
Sequence stamp(Node& picture, float height, milliseconds time) {
  picture.touchable(false);
  picture.visible(true);
  picture.scale(height);
  co_await over(tween(picture, time).scale(1));
}

// Five stars. The share decides how many light up, one after the other.
class StarBar : public Node {
 public:
  explicit StarBar(double share) {
    // There is at least one star, and a share must be above a limit to pass it: 0 gives 1, 0.4
    // gives 2, 0.5 gives 3 and 0.81 gives 5.
    const int lit = 1 + (share > 0.2) + (share > 0.4) + (share > 0.6) + (share > 0.8);
    for (int i = 0; i < STARS; ++i) {
      const Point middle{WIDTH * static_cast<float>(i), 0};
      addPicture(*this, "img_xxd", middle);
      // The lit star lies over the other picture in the same place, and stays hidden until light()
      // comes to it.
      if (i < lit) full_.push_back(&addPicture(*this, "img_xx", middle));
    }
    for (Node* star : full_) star->visible(false);
  }

  // A star waits until the one before it has landed, 200 ms apiece. The sparks aren't waited for
  // and play on while the next one falls.
  Sequence light() {
    for (Node* star : full_) {
      co_await stamp(*star, 10, 200ms);
      Clip& sparks = adopt(makeClip("mov_xingxing", PACK));
      centerAt(sparks, star->position());
      sparks.rate(24);
      sparks.runOn(stage().clock());
      playOnce(sparks);
    }
  }

 private:
  static constexpr int STARS = 5;
  static constexpr float WIDTH = 42;
  std::vector<Node*> full_;
};

void takes(Button& button, Node& panel, const Reward& reward) {
  button.onTap([&panel, reward] {
    // The reward is gained before RewardExit goes out, and the panel is removed last.
    gainReward(*reward);
    close(BATTLE);
    emit(RewardExit{});
    panel.remove();
  });
}

void repeats(Button& button, Node& panel, const Reward& reward) {
  button.visible(isOpen(BATTLE));  // its scene could be shown
  button.onTap([&panel, reward] {
    // Nothing is gained here: the reward goes along with the event for whoever handles the repeat.
    emit(RepeatBattle{reward});
    panel.remove();
  });
}

class BattleShengLiRewardPanel : public View {
  static constexpr auto UI_NAME = "UIBattleShengLi";
  ELEMENT(Node, img_guang);
  ELEMENT(Node, img_shenglk);
  ELEMENT(Node, img_jl);
  ELEMENT(Button, btn_shuaxinbutton);
  ELEMENT(Button, btn_quedingbutton);

 public:
  explicit BattleShengLiRewardPanel(const Reward& reward) : View(UI_NAME) {
    listRewards(*this, reward->awardItemList, {308, 56, 274, 138});
    img_jl.visible(!reward->awardItemList.empty());
    // front() needs at least one item, which the test of visible() before it assures.
    if (img_jl.visible() && !reward->awardItemList.front().isItem)
      img_jl.y(60);  // beside a line, which is less high than a framed thing
    if (!reward->news.empty()) write(reward->news);
    takes(btn_quedingbutton, *this, reward);
    repeats(btn_shuaxinbutton, *this, reward);

    centerAt(img_guang, img_guang.bounds().center());
    tween(img_guang, 40s).rotation(2 * std::numbers::pi_v<float>).repeat();
    play(*this, celebrate(reward->battle));
  }

 private:
  void write(const std::string& news) {
    Label& words = add<Label>("", TextStyle{.size = 17, .color = WHITE, .outline = 1});
    words.width(280);
    words.wrap();
    words.align(Align::Center);
    words.markup(news);
    centerAt(words, {432, 116});
  }

  // battle comes by value, so that the coroutine has its own copy and doesn't depend on how long
  // the caller's lives. Without a battle there is one star, and neither tip nor title.
  Sequence celebrate(std::optional<BattleInfo> battle) {
    StarBar& stars = add<StarBar>(battle ? battle->battleDamageRatio : 0);
    stars.position(326, 35);
    if (battle) {
      // The share as a whole percentage: 0.456 gives 46, while 0.004 would round to 0 and is
      // raised to 1.
      const long left = std::max(1L, std::lround(battle->battleDamageRatio * 100));  // a last soldier counts
      toolTipTouch(stars, tip<TxtTip>(lang("battle_stars", {{"left", left}})));
    }
    Node* title = nullptr;
    if (battle) title = &addPicture(*this, titleOf(battle->battleDamageRatio), img_shenglk.bounds().center());
    // Hidden until its turn after the last star.
    if (title) title->visible(false);
    co_await pause(200ms);  // what flies beyond the panel counts to its size, and it is still to be centred
    co_await stars.light();
    if (title) co_await stamp(*title, 8, 300ms);
  }

  // The limits match those of StarBar: the first title goes with five stars, "img_xians" with a
  // single one, and "img_shengl" with two to four.
  static const char* titleOf(double share) {
    if (share > 0.8) return "img_wangs";
    return share <= 0.2 ? "img_xians" : "img_shengl";
  }
};

class BattleShiBaiRewardPanel : public View {
  static constexpr auto UI_NAME = "UIBattleShiBai";
  ELEMENT(Button, btn_woyaobianq);
  ELEMENT(Button, btn_shuaxinbutton);

 public:
  explicit BattleShiBaiRewardPanel(const Reward& reward) : View(UI_NAME) {
    repeats(btn_shuaxinbutton, *this, reward);
    // Unlike takes(), this also sends OpenHoist, and does so while the battle is still open.
    btn_woyaobianq.onTap([this, reward] {
      gainReward(*reward);  // a lost fight may bring something too
      emit(OpenHoist{});
      close(BATTLE);
      emit(RewardExit{});
      remove();
    });
  }
};

class BattleRepeatRewardPanel : public View {
  static constexpr auto UI_NAME = "UIRepeatBattle";
  ELEMENT(Label, lb_jinggongzhe);
  ELEMENT(Label, lb_fangshouzhe);
  ELEMENT(Button, btn_quedingbutton);
  ELEMENT(Button, btn_shuaxinbutton);

 public:
  explicit BattleRepeatRewardPanel(const Reward& reward) : View(UI_NAME) {
    takes(btn_quedingbutton, *this, reward);
    repeats(btn_shuaxinbutton, *this, reward);
    // Both buttons are set up by now, so a panel without battle details can still be left; only
    // the names and the result are missing.
    if (!reward->battle) return;
    lb_jinggongzhe.text(reward->battle->attacker);
    lb_fangshouzhe.text(reward->battle->defender);
    adopt(makePicture(reward->battle->isWin ? "img_sheng" : "img_bai", PACK)).position(219, 53);
  }
};

}  // namespace

std::unique_ptr<Node> makeBattlePanel(const Reward& reward) {
  switch (reward->panelType) {
    case RewardPanelType::Victory:
      return std::make_unique<BattleShengLiRewardPanel>(reward);
    case RewardPanelType::Defeat:
      return std::make_unique<BattleShiBaiRewardPanel>(reward);
    default:
      return std::make_unique<BattleRepeatRewardPanel>(reward);
  }
}
