// What the player does with a hole that he taps.

#include <algorithm>

#include "game/battle/FightModel.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Language.h"
#include "game/escort/GoldOreInfo.h"
#include "game/escort/GoldOreQuestions.h"
#include "game/escort/GoldOreViews.h"
#include "game/formation/FormationModel.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/NameColor.h"
#include "game/ui/PopUpLayer.h"
#include "proto/Battle.h"
#include "proto/Mines.h"

namespace {

constexpr int LEAGUE_MINE = 1;

std::string levelName(int level) {
  // The numbers shown begin after the league's mine: level 2 is shown as 1, level 6 as 5. Higher
  // levels are held at 5 as well.
  return level == LEAGUE_MINE ? lang("goldore_zzzs4")
                              : std::to_string(std::min(level, 6) - 1) + lang("goldore_zzzs5");
}

// Not every server tells by itself who digs there now.
void lookAgain(Ending how, int level) {
  // Asks only while he still looks at that level; otherwise the answer would be for holes that he
  // has left.
  if (how == Ending::Late && level == model<GoldOreModel>().selectedType) ask(LookAtHoles{level});
}

// A free one, or one that he can take from another player.
class GoldOreRobView : public View {
  static constexpr auto UI_NAME = "UIGoldOreRob";
  ELEMENT(Label, lb_dengji);
  ELEMENT(Label, lb_zlr);
  ELEMENT(Label, lb_name);
  ELEMENT(Node, img_ssjt);
  ELEMENT(Label, lb_tongmeng);
  ELEMENT(Label, lb_zl);
  ELEMENT(Label, lb_zhanli);
  ELEMENT(Label, lb_xiaoshiqianbi);
  ELEMENT(Label, lb_qianbi);
  ELEMENT(Label, lb_cg);
  ELEMENT(Label, lb_chenggongqianbi);
  ELEMENT(Label, lb_sb);
  ELEMENT(Label, lb_shibaiqianbi);
  ELEMENT(Button, btn_zlbutton);
  ELEMENT(Button, btn_sbzlbutton);
  ELEMENT(Button, btn_chabutton);

 public:
  explicit GoldOreRobView(const HoleSeen& seen) : View(UI_NAME), seen_(seen) {
    // The row is used without a test, so the level must be one that the table has.
    const GoldOreInfo& mine = *table<GoldOreInfo>().find(seen.level);
    const GoldOreVo& hole = seen.hole;
    lb_dengji.text(levelName(seen.level));
    lb_qianbi.text(std::to_string(seen.allGold) + "/" + std::to_string(mine.maxCoin));
    // The table gives the coins for five minutes, and twelve of those make an hour: 50 become 600.
    // A hole that is taken brings its own hourly figure.
    lb_xiaoshiqianbi.text(isFree() ? 12 * mine.coinPerTime : hole.gold);
    if (isFree()) {
      hide({&lb_zl, &lb_cg, &lb_sb});
      // It has two lines less. Where the captions aren't ours, they stay, and so does all else.
      const float down = lb_zlr.y() == lb_name.y() ? 14 : 0;
      for (Node* part : std::initializer_list<Node*>{&lb_zlr, &lb_name, &img_ssjt, &lb_tongmeng})
        part->y(part->y() + down);
    } else {
      // Stays 0 for a free hole, so the test of his coins in take() never stops him there.
      loss_ = shareOfHole(seen.allGold, mine.loseRate);
      lb_name.text(hole.name);
      showIf(hole.power > 0, {&lb_zl, &lb_zhanli});  // not every server tells it
      compareStrength(lb_zhanli, hole.power, user().fightForce);
      lb_chenggongqianbi.text(shareOfHole(seen.allGold, mine.winRate));
      lb_shibaiqianbi.text(loss_);
      if (!hole.leagueName.empty()) lb_tongmeng.text(hole.leagueName);
    }
    // The panel mustn't stay open over a fight, whoever began it.
    on<BattleBegins>([this](auto&) { remove(); });
    btn_chabutton.onTap([this] { remove(); });
    btn_zlbutton.onTap([this] { take(false); });
    btn_sbzlbutton.onTap([this] { take(true); });
  }

 private:
  bool isFree() const { return seen_.hole.heroId == 0; }

  // The tests go from attempts to coins to gold, and the first that fails tells him and leaves the
  // panel open. Only when all are passed does something go to the server and the panel close.
  void take(bool isDouble) {
    const GoldOreModel& mines = model<GoldOreModel>();
    if (mines.getSurplusNum() == 0)
      return alert(*this, lang(mines.canBuyAttempt() ? "goldore_zzzs2" : "goldore_zzzs3"));
    // He must be able to pay for a defeat before he may attack.
    if (loss_ > user().coin) return alert(*this, lang("goldore_zzzs1"), {.mode = AlertMode::QianBiBuZu});
    if (isDouble && user().goldCoin < PRICE_OF_DOUBLE_YIELD)
      return alertLackOfGold(*this, PRICE_OF_DOUBLE_YIELD);
    if (isFree()) {
      // The question belongs to the Questions model and not to this panel, which is removed right
      // below, before the answer comes. For the same reason the handler copies the level and the
      // price and doesn't touch the panel.
      ask(model<Questions>(), TakeHole{seen_.level, seen_.index, isDouble},
          [level = seen_.level, price = isDouble ? PRICE_OF_DOUBLE_YIELD : 0](Ending how) {
            tellLackOfGold(how, price);
            lookAgain(how, level);
          });
    } else {
      // The kind of fight is noted before the battle is sent. The opponent is named by his id, not
      // by the index of his hole.
      model<FormationModel>().fight = {.type = BattleType::GoldMine};
      sendBattle(BattleType::GoldMine, {seen_.level, isDouble}, seen_.hole.heroId);
    }
    remove();
  }

  HoleSeen seen_;
  int loss_ = 0;  // if he is beaten
};

// His own.
class GoldOreHarvestView : public View {
  static constexpr auto UI_NAME = "UIGoldOreRob1";
  ELEMENT(Label, lb_dengji);
  ELEMENT(Label, lb_zhanlingshijie);
  ELEMENT(Label, lb_shouyi);
  ELEMENT(Button, btn_cjbutton);
  ELEMENT(Button, btn_chabutton);

 public:
  explicit GoldOreHarvestView(const HoleSeen& seen) : View(UI_NAME) {
    constexpr int MOST = 60;
    lb_dengji.text(levelName(seen.level));
    // The time stops at 60: after 75 minutes it reads 60 with a further text behind it, after 59
    // just 59.
    lb_zhanlingshijie.text(std::to_string(std::min(MOST, seen.minute)) + lang("goldore_zzzs6") +
                           (seen.minute < MOST ? "" : lang("goldore_zzzs12")));
    lb_shouyi.text(seen.allGold);
    btn_chabutton.onTap([this] { remove(); });
    btn_cjbutton.onTap([this, seen] {
      // Used both at once and as the answer to the alert. Here too the question outlives the
      // panel, so its handler carries only the level.
      const auto leave = [this, level = seen.level] {
        ask(model<Questions>(), HarvestHole{level}, [level](Ending how) { lookAgain(how, level); });
        remove();
      };
      // With nothing to gain he is asked first, because leaving would bring him no coins.
      if (seen.allGold > 0) return leave();
      alert(*this, lang("goldore_zzzs13"), {.mode = AlertMode::ButtonOkAndCancel, .agreed = leave});
    });
  }
};

}  // namespace

void openHole(const Owner& opener, const HoleSeen& seen) {
  // A heroId of 0 means a free hole and is ruled out first, so it can't be taken for his own while
  // his userId is still 0.
  const bool isOwn = seen.hole.heroId && seen.hole.heroId == user().userId;
  Node& panel = isOwn ? static_cast<Node&>(popUp<GoldOreHarvestView>(seen)) : popUp<GoldOreRobView>(seen);
  closeWith(panel, opener);
  // Works with a copy of what was seen, since the model's list is rebuilt with every update. The
  // panel goes only if the digger at that index has changed; new amounts of gold don't close it,
  // and neither does a list too short to have that index.
  panel.on<GoldOreUpdate>([&panel, seen](auto&) {  // another one digs there
    const auto& holes = model<GoldOreModel>().holes;
    const auto place = static_cast<size_t>(seen.index);
    if (place < holes.size() && holes[place].heroId != seen.hole.heroId) panel.remove();
  });
}
