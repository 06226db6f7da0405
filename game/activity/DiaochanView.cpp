// Three deeds that lead to Diao Chan. Each takes what it asks for.

#include <algorithm>

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/core/Language.h"
#include "game/hero/HeroVo.h"
#include "game/hero/RecruitModel.h"
#include "game/hero/TipHeroIcon.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/HeroDeeds.h"

namespace {

// One exchange: what the player hands over and what he gets for it.
struct Deed {
  ItemCount asked, given;
};

// Here the table's values are what is asked and its counts are what is given, not numbers that
// belong to the values. A value without a partner in the other column is dropped, and a missing
// row gives no deeds.
std::vector<Deed> deeds() {
  std::vector<Deed> deeds;
  const ActiveParamInfo* info = table<ActiveParamInfo>().find("20131013diaochan");
  for (size_t i = 0; info && i < std::min(info->values.size(), info->counts.size()); ++i)
    deeds.push_back({countIn(info->values[i]), countIn(info->counts[i])});
  return deeds;
}

// Words for the price, used both in the row and in the question before the exchange. An id that is
// none of the three gives an empty text.
std::string handingOver(const ItemCount& asked) {
  const std::string number = lang("e_active_diaochan5") + std::to_string(asked.count);
  if (asked.id == DiaoChan::Asks::Coins) return number + lang("e_active_diaochan6");
  if (asked.id == DiaoChan::Asks::StrengthenStones) return number + lang("e_active_diaochan7");
  return asked.id == DiaoChan::Asks::SoulsOrGold ? lang("e_active_diaochan8") : "";
}

std::string taskOf(const ItemCount& asked) {
  return (asked.id == DiaoChan::Asks::Coins ? lang("e_active_diaochan14") : "") + handingOver(asked);
}

// The given id is a kind of its own and no id of the award table, so each kind is turned into an
// item here. An unknown kind shows no award.
std::vector<ItemShowVo> awardsOf(const ItemCount& given) {
  if (given.id == DiaoChan::Gives::PurpleSouls)
    return {EasyGet::getAward(AwardKind::PurpleSoul, given.count)};
  if (given.id == DiaoChan::Gives::Experience) return {EasyGet::getAward(AwardKind::Exp, given.count)};
  if (given.id == DiaoChan::Gives::Herself) return {EasyGet::getHero({.id = DiaoChan::Id})};
  return {};
}

// Shows the deeds as rows of which only the first one not yet done can have a button. What the
// button does depends on the deed, since each is paid for differently.
class DiaochanView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveDiaochan";
  ELEMENT(Node, img_renwu);
  ELEMENT(Node, con_1);

 public:
  DiaochanView() : View(UI_NAME) {
    toolTipTouch(img_renwu, tip<TipRecruitHeroIcon>(int{DiaoChan::Id}));
    auto& rows = con_1.add<AwardSteps>(con_1.size(), "UIAwardStepGold");
    followActivities(*this, [this, &rows] { rows.show(steps()); });
  }

 private:
  std::vector<AwardStep> steps() {
    std::vector<AwardStep> steps;
    for (const Deed& deed : deeds()) steps.push_back({taskOf(deed.asked), awardsOf(deed.given)});
    // The number of deeds done is also the index of the next one: "1,2," gives 2, so steps 0 and 1
    // are stamped and steps[2] is offered.
    const auto done =
        static_cast<size_t>(model<ExcitingActivityModel>().stateOf(Activity::ThreeSteps).taken());
    // The server may tell of more deeds than the table has rows, so the count is cut to what
    // exists.
    for (size_t i = 0; i < std::min(done, steps.size()); ++i) steps[i].stamp = AwardStep::Stamp::Taken;
    if (done < steps.size()) offer(steps[done], done);
    return steps;
  }

  // Here done counts from 0, while the numbers sent to the server count from 1: done == 1 leads to
  // exchange(2). The first two deeds get no button until the player has enough. The third can
  // always be done: with souls if he has enough, otherwise by the shortcut that costs gold.
  void offer(AwardStep& step, size_t done) {
    if (done == 0 && user().coin >= DiaoChan::Coins) step.take = [this] { handCoins(); };
    if (done == 1 && user().strengthenStone >= DiaoChan::StrengthenStones)
      step.take = [this] { exchange(2); };
    if (done != 2) return;
    if (user().purpleSoul >= DiaoChan::PurpleSouls)
      step.take = [this] { handSouls(); };
    else
      step.shortcut = {std::to_string(DiaoChan::Gold) + lang("e_active_recharge6"),
                       lang("e_active_diaochan8"), [this] { handGold(); }};
  }

  // Coins alone are not enough for the first deed: the hero DiaoChan::Friend must have been won
  // too. That is checked on the tap, so the button shows even without him and the alert tells what
  // is lacking.
  void handCoins() {
    if (model<RecruitModel>().hasWon(DiaoChan::Friend)) return exchange(1);
    alert(*this, lang("e_active_diaochan2"), {.mode = AlertMode::OnlyButtonCancel});
  }

  // Takes the deed's number counted from 1, and the table must have that deed. The buttons that
  // call it are made only for steps that exist.
  void exchange(int number) {
    if (isTaking(Activity::ThreeSteps)) return;
    const Deed deed = deeds()[static_cast<size_t>(number - 1)];
    std::string award;
    for (const ItemShowVo& each : awardsOf(deed.given))
      award += each.name + "×" + std::to_string(each.number);
    // Nothing is sent until the player agrees. The claim goes out from the OK button of this
    // question.
    alert(*this, lang("e_active_diaochan15", {{"task", handingOver(deed.asked)}, {"award", award}}),
          {.mode = AlertMode::ButtonOkAndCancel, .agreed = takes(Activity::ThreeSteps, {number})});
  }

  void handSouls() {
    if (isTaking(Activity::ThreeSteps)) return;
    // The third deed sends a second parameter that tells how it is paid, ForSouls here and ForGold
    // in handGold().
    alert(*this, lang("e_active_diaochan3"),
          {.mode = AlertMode::ButtonOkAndCancel,
           .agreed = takes(Activity::ThreeSteps, {3, DiaoChan::ForSouls})});
  }

  void handGold() {
    spendGold(*this, {ASKED_ALWAYS, DiaoChan::Gold}, lang("e_active_diaochan4"),
              TakeActivityAward{Activity::ThreeSteps, {DiaoChan::LAST_DEED, DiaoChan::ForGold}});
  }
};

// makePage() cuts the digits off the end of a child's name before it compares, so "img_" removes
// img_1 but keeps img_renwu, which the view needs for its tip. It looks only at the direct
// children of the page.
const ShowsActivity diaoChan({.id = Activity::ThreeSteps,
                              .title = "img_bydczi",
                              .layout = "UIExcitingActiveDiaochan",
                              .row = "UIAwardStepGold",
                              .make = newView<DiaochanView>,
                              .replaces = {"lb_task", "lb_title", "lb_jiangli", "btn_", "img_"}});

}  // namespace
