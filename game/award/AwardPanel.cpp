// The common award panel: bars that fill by what was gained, and everything else below them.

#include "engine/controls/ProgressBar.h"
#include "engine/scene/Sequence.h"
#include "game/award/AwardList.h"
#include "game/award/ItemIcon.h"
#include "game/award/RewardVo.h"
#include "game/award/SpecialAward.h"
#include "game/growth/BookModel.h"
#include "game/player/LvAndExpInfo.h"
#include "game/player/UserModel.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/View.h"
#include "proto/Awards.h"
#include "proto/Items.h"

namespace {

// A glow rides on the end of its fill, and the gain stands in the middle.
class AwardBar : public ProgressBar {
 public:
  AwardBar(NineSlice& fill, Node& background, Node& glow, int gained)
      : ProgressBar(fill, background), fill_(fill), glow_(glow) {
    touchable(false);
    glow.moveTo(*this);
    // With its pivot in the middle, the glow is placed by its centre in layOut().
    glow.pivot(glow.width() / 2, glow.height() / 2);
    Label& gain =
        add<Label>("+" + std::to_string(gained), TextStyle{.size = 12, .color = 0xFFFFFF, .outline = 1});
    centerAt(gain, {width() / 2, height() / 2});
  }

  // The whole bar takes a second. It may aim beyond its end, where it stops.
  Sequence fillTo(float share) {
    // The time goes by the way still to fill: from 0.25 to 0.75 takes half a second. For a share
    // above 1 the value is cut, but not the time.
    const float now = value();
    co_await over(
        tween(*this, (share - now) * 1s, Ease::Out).number(now, std::min(share, 1.f), [this](float reached) {
          value(reached);
        }));
  }

 protected:
  void layOut() override {
    ProgressBar::layOut();
    glow_.position(fill_.bounds().right(), height() / 2);
  }

 private:
  Node &fill_, &glow_;
};

// 0 for a level that isn't in the table. fillByExp() takes that as nothing to fill, or as no next
// level, where the bar ends full.
float expOf(int level) {
  const LvAndExpInfo* info = table<LvAndExpInfo>().find(level);
  return info ? static_cast<float>(info->exp) : 0;
}

// Through the end of the player's level into the next one.
Sequence fillByExp(AwardBar& bar, int gained) {
  // These are the player's figures before the gain, which take() adds later. With 80 of 100 exp,
  // 50 gained and 200 for the next level, the bar starts at 0.8, fills to 1, begins again at 0 and
  // ends at 30 / 200 = 0.15.
  const auto now = static_cast<float>(user().exp), then = now + static_cast<float>(gained);
  const float need = expOf(user().level), next = expOf(user().level + 1);
  if (need <= 0) co_return;
  bar.value(now / need);
  if (then < need || next <= 0) {
    co_await bar.fillTo(then / need);
    co_return;
  }
  co_await bar.fillTo(1);
  bar.value(0);
  co_await bar.fillTo((then - need) / next);
}

// Up to the price of the next star. Who could pay it before sees the bar fill once more.
Sequence fillBySouls(AwardBar& bar, Node& wayToBook, int gained) {
  constexpr int FIRST_STAR = 1;
  const BookModel& book = model<BookModel>();
  const BookInfo* star = book.nextStar();
  const auto now = static_cast<float>(user().battleSoul);
  const float need = star ? static_cast<float>(star->battleSoul) : 0;
  // isPaid also covers a missing star and a price of 0, by which nothing could be divided. At a
  // price of 200, with 50 souls before and 100 gained, the bar goes from 0.25 to 0.75; with 300
  // before, from 0 to 1.
  const bool isPaid = need <= 0 || now > need;
  const float goal = isPaid ? 1 : std::min(1.f, (now + static_cast<float>(gained)) / need);
  bar.value(isPaid ? 0 : now / need);
  co_await bar.fillTo(goal);
  // The way to the book appears only when the fill has ended at the full price, and not for the
  // first star.
  if (goal >= 1 && star && star->id > FIRST_STAR) wayToBook.visible(true);
}

// Built from top to bottom: y is the next free height, which each part that is shown moves on, and
// the frames are fitted to where it ends. The reward is gained when one of the two buttons is
// tapped, as both call take().
class AwardPanelView : public View {
  static constexpr auto UI_NAME = "UIAwardPanel";
  ELEMENT(Node, img_dadikuang);
  ELEMENT(Node, img_daojudk);
  ELEMENT(Node, img_xian);
  ELEMENT(Node, img_jingyanzhida);
  ELEMENT(Node, img_expdi);
  ELEMENT(NineSlice, img_jindutiaof);
  ELEMENT(Node, img_languang);
  ELEMENT(Node, img_zhanhunzi);
  ELEMENT(Node, img_souldi);
  ELEMENT(NineSlice, img_jindutiaoh);
  ELEMENT(Node, img_chengguang);
  ELEMENT(Button, btn_quedingbutton);
  ELEMENT(Button, btn_yuanjiantoubutton);

 public:
  explicit AwardPanelView(const Reward& reward) : View(UI_NAME) {
    const AwardInfo gains = reward->source.value_or(AwardInfo());
    auto& exp = add<AwardBar>(img_jindutiaof, img_expdi, img_languang, gains.exp);
    auto& souls = add<AwardBar>(img_jindutiaoh, img_souldi, img_chengguang, gains.battleSoul);
    float y = img_daojudk.y() + GAP;
    if (stand(exp, img_jingyanzhida, gains.exp, y)) play(*this, fillByExp(exp, gains.exp));
    if (stand(souls, img_zhanhunzi, gains.battleSoul, y))
      play(*this, fillBySouls(souls, btn_yuanjiantoubutton, gains.battleSoul));
    btn_yuanjiantoubutton.visible(false);
    // Read after stand(), which may have moved the bar.
    btn_yuanjiantoubutton.y(souls.bounds().center().y - btn_yuanjiantoubutton.height() / 2);
    showList(reward->awardItemList, y);
    fitTo(y);

    btn_quedingbutton.onTap([this, reward] { take(*reward); });
    btn_yuanjiantoubutton.onTap([this, reward] {
      take(*reward);
      open(BOOK);
    });
  }

 private:
  static constexpr float GAP = 12;

  // Each of these moves y down by what it needs.
  static bool stand(Node& bar, Node& word, int gained, float& y) {
    // With nothing gained, the bar and its word are hidden and y stays, so that the next part
    // moves up into their place.
    showIf(gained > 0, {&bar, &word});
    if (gained <= 0) return false;
    bar.y(y);
    word.y(std::round(bar.bounds().center().y - word.height() / 2));
    y += bar.height() + GAP;
    return true;
  }

  void showList(std::vector<ItemShowVo> items, float& y) {
    constexpr Size ENTRY{140, 45};
    constexpr int COLUMNS = 2, MOST_ROWS = 3;
    // Exp and battle souls have their bars above. The id is compared with an AwardKind only where
    // itemType is 0, as other types number their items in their own way.
    std::erase_if(items, [](const ItemShowVo& item) {
      return !item.itemType && (item.id == AwardKind::Exp || item.id == AwardKind::BattleSoul);
    });
    // y is still at its start when neither bar stands, and then there is nothing to divide from
    // the list.
    const bool isBelowBars = y > img_daojudk.y() + GAP;
    img_xian.visible(isBelowBars && !items.empty());
    if (items.empty()) return;
    if (isBelowBars) {
      img_xian.y(y);
      y += img_xian.height() + GAP;
    }
    // Five items need (5 + 1) / 2 = 3 rows, which are 3 * 57 - 12 = 159 high. Seven would need 4,
    // but the window stays at 3 and the list scrolls.
    const int rows = std::min(MOST_ROWS, (static_cast<int>(items.size()) + COLUMNS - 1) / COLUMNS);
    const float height = static_cast<float>(rows) * (ENTRY.height + GAP) - GAP;
    auto& list = add<AwardList>(std::move(items), Size{img_daojudk.width() - 2 * GAP, height},
                                AwardLooks{AwardLooks::Words::Beside, ENTRY.height, 37, ENTRY.width},
                                tiles({.gap = GAP, .across = Spot::Middle}));
    list.thinBar(true);
    list.position(img_daojudk.x() + GAP, y);
    y += height + GAP;
  }

  // y already holds a gap below the last part. The button is moved before the outer frame is
  // sized, as that is measured from the button's bottom.
  void fitTo(float y) {
    img_daojudk.height(y - img_daojudk.y());
    btn_quedingbutton.y(y + GAP);
    img_dadikuang.height(btn_quedingbutton.bounds().bottom() + 2 * GAP);
  }

  void take(const RewardVo& reward) {
    gainReward(reward);  // first: the next panel begins with what the player has then
    remove();
  }
};

// What needs no panel: gains that have no picture, and a magic weapon, which is announced.
bool goesWithout(const RewardVo& reward) {
  const auto& items = reward.awardItemList;
  // A magic weapon that comes together with other items goes through the panel like them.
  const bool isMagicWeapon = items.size() == 1 && items.front().itemType == ItemType::MagicWeapon;
  if (isMagicWeapon) announce({SpecialAward::Kind::Fabao, items.front(), [] { open(EQUIPMENT); }});
  // No panel will call take() in these cases, so the reward is gained at once.
  if (isMagicWeapon || items.empty()) gainReward(reward);
  return isMagicWeapon || items.empty();
}

const ModuleSpec award = module<AwardPanelView>(
    AWARD, {.layouts = {"UIAwardPanel"},
            .waitsFor =
                [](const Owner&, const std::any& reward, const Continue& go, const GiveUp& giveUp) {
                  // Giving up loses nothing, as goesWithout() has gained the reward by then.
                  goesWithout(*std::any_cast<const Reward&>(reward)) ? giveUp(true) : go();
                },
            .again = Again::Next,
            .isNews = true});

// Builds no panel of its own: it hands the same reward on to AWARD, whose checks then apply, and
// gives up.
const ModuleSpec commonAward = module<Node>(
    COMMON_AWARD,
    {.waitsFor = [](const Owner&, const std::any& reward, const Continue&, const GiveUp& giveUp) {
      open(AWARD, std::any_cast<const Reward&>(reward));
      giveUp(true);
    }});

}  // namespace
