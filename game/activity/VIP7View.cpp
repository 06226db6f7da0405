// Four deeds that lead to Zhao Yun. He only looks whether the player has what they ask for, and gold makes up
// for what is missing. Whoever is of VIP level 7 needs none but the first.

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/SpecialAward.h"
#include "game/core/Language.h"
#include "game/hero/HeroVo.h"
#include "game/hero/RecruitModel.h"
#include "game/hero/TipHeroIcon.h"
#include "game/player/Spending.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/MainView.h"
#include "game/ui/ToolTip.h"
#include "proto/Activities.h"
#include "proto/HeroDeeds.h"

namespace {

// Builds a page of four deeds, each of which opens once the one before it is marked. deeds()
// measures the player against what is asked, lastDone() reads from the activity's state how far he
// has come, and steps() joins both into rows. finish(), buy() and recruit() all end in take(),
// which sends the question and announces the hero once the activity is closed or the last deed is
// marked. Whoever has the VIP level sees a recruit button in place of the rows.
constexpr auto NO_GOLD = "e_active_vip7_4";

struct Deed {
  int64_t has = 0;  // the player, of what is asked for
  int asked = 0;
  int gold = 0;  // in its place; 0: there is none
  const char *task, *missing, *question = "", *tip = "";
  bool isDone() const { return has >= asked; }
};

// The order sets the numbers: deed n, as the state and the questions count it, lies at index n -
// 1. The first one has no price in gold, so its question and tip stay empty.
std::array<Deed, 4> deeds() {
  return {{{model<RecruitModel>().hasWon(ZhaoYun::Friend), 1, 0, "e_active_vip7_9", "e_active_102"},
           {user().level, ZhaoYun::Level, ZhaoYun::GoldForLevel, "e_active_vip7_10", "e_active_103",
            "e_active_vip7_1", "e_active_vip7_6"},
           {user().strengthenStone, ZhaoYun::StrengthenStones, ZhaoYun::GoldForStones, "e_active_vip7_11",
            "e_active_104", "e_active_vip7_2", "e_active_vip7_7"},
           {user().purpleSoul, ZhaoYun::PurpleSouls, ZhaoYun::GoldForSouls, "e_active_vip7_12",
            "e_active_105", "e_active_vip7_3", "e_active_vip7_8"}}};
}

// Of the last of them that is marked, since each follows the one before. 5: he came without them.
int lastDone() {
  // The parameter is read as a JSON object whose keys are deed numbers. Anything that is not an
  // object counts as nothing done.
  const Json done = readJson(model<ExcitingActivityModel>().stateOf(Activity::Vip7Tasks).param(0));
  // Runs down from the highest number, so the first key found is the furthest one. A state with
  // only the key 3 gives 3, and steps() then stamps deeds 1 to 3.
  for (int deed = ZhaoYun::AT_ONCE; deed > 0; --deed)
    if (done.is_object() && done.contains(std::to_string(deed))) return deed;
  return 0;
}

void announceHim() {
  ItemShowVo hero = EasyGet::getHero({.id = ZhaoYun::Id});
  hero.name = lang("e_active_recruit12");
  hero.desc = lang("recruit_recruitSuccessTxt");
  announce({SpecialAward::Kind::General, hero, seatSomebody});
}

// The page may be gone by the time when he comes: it is over then. Whoever asks twice would hear of him
// twice.
void take(const std::vector<int>& which, int gold = 0) {
  if (isTaking(Activity::Vip7Tasks)) return;
  ask(mainView(), TakeActivityAward{Activity::Vip7Tasks, which}, [gold](Ending how) {
    tellLackOfGold(how, gold, NO_GOLD);
    // Read when the answer comes and not when the question is sent, so that marks set in the
    // meantime count.
    const bool isOver = model<ExcitingActivityModel>().stateOf(Activity::Vip7Tasks).isClose;
    if (how == Ending::Answered && (isOver || lastDone() >= ZhaoYun::LAST_DEED)) announceHim();
  });
}

class VIP7View : public View {
  static constexpr auto UI_NAME = "UIExcitingActivityVip7";
  ELEMENT(Node, img_zhaoyun);
  ELEMENT(Node, con_1);
  ELEMENT(Node, img_huawen);
  ELEMENT(Label, lb_vip);
  ELEMENT(Button, btn_recruit);

 public:
  VIP7View() : View(UI_NAME) {
    toolTipTouch(img_zhaoyun, tip<TipHeroIcon>(int{ZhaoYun::Id}));
    const Point middle = img_huawen.bounds().center();
    // Centred across img_huawen, with x rounded down to a whole number and the top edge 7 below
    // the middle.
    btn_recruit.position(std::floor(middle.x - btn_recruit.width() / 2), middle.y + 7);
    btn_recruit.onTap([this] { recruit(); });
    auto& rows = con_1.add<AwardSteps>(con_1.size(), "UIAwardStepLow");
    followActivities(*this, [this, &rows] {
      // The two ways exclude each other: either the rows are visible or the button with its
      // picture and label. The rows are filled in both cases, so they are up to date if the VIP
      // level changes the choice.
      const bool isVip = user().vipLevel >= ZhaoYun::VipLevel;
      con_1.visible(!isVip);
      showIf(isVip, {&img_huawen, &lb_vip, &btn_recruit});
      btn_recruit.enabled(lastDone() < ZhaoYun::LAST_DEED);
      rows.show(steps());
    });
  }

 private:
  std::vector<AwardStep> steps() {
    const int done = lastDone();
    std::vector<AwardStep> steps;
    for (const Deed& deed : deeds()) {
      AwardStep& step = steps.emplace_back(lang(deed.task));
      const int number = static_cast<int>(steps.size());
      if (number <= done) step.stamp = AwardStep::Stamp::Taken;
      // Only the deed right after the last marked one can be acted on. With done = 1, deed 1 is
      // stamped, deed 2 gets its action or its progress, and deeds 3 and 4 show their text alone.
      if (number != done + 1) continue;
      // A deed without a price gets the take action even when it is not done yet; finish() then
      // tells what is missing.
      if (deed.isDone() || !deed.gold) {
        step.take = [this, number] { finish(number); };
        continue;
      }
      step.word = std::to_string(deed.has) + "/" + std::to_string(deed.asked);
      step.shortcut = {std::to_string(deed.gold) + lang("e_active_recharge6"), lang(deed.tip),
                       [this, number] { buy(number); }};
    }
    return steps;
  }

  void finish(int number) {
    // Looked up again at the tap, since the player's level, stones or souls may have changed after
    // the row was built.
    const Deed deed = deeds()[static_cast<size_t>(number - 1)];
    if (!deed.isDone()) return alert(*this, lang(deed.missing));
    take({number, ZhaoYun::Free});
  }

  void buy(int number) {
    // Checked before the gold question, so that nobody is asked to pay while another request is
    // under way. take() checks again, as one may have begun by the time he agrees.
    if (isTaking(Activity::Vip7Tasks)) return;
    const Deed deed = deeds()[static_cast<size_t>(number - 1)];
    spendGold(*this, Price(ASKED_ALWAYS, deed.gold).orElse(NO_GOLD), lang(deed.question),
              [number, gold = deed.gold] {
                // The price goes along because take() hands it to tellLackOfGold() when the answer
                // comes.
                take({number, ZhaoYun::ForGold}, gold);
              });
  }

  void recruit() {
    // The first deed is needed on this way too. AT_ONCE goes out alone, without the Free or
    // ForGold that follows the number of a single deed.
    if (deeds().front().isDone()) return take({ZhaoYun::AT_ONCE});
    alert(*this, lang("e_active_vip7_5"), {.mode = AlertMode::OnlyButtonCancel});
  }
};

const ShowsActivity zhaoYun({.id = Activity::Vip7Tasks,
                             .title = "img_qijinqichu",
                             .layout = "UIExcitingActivityVip7",
                             .row = "UIAwardStepLow",
                             .make = newView<VIP7View>,
                             .replaces = {"img_renwukuang", "img_zzl", "btn_", "btn_gold_", "img_"}});

}  // namespace
