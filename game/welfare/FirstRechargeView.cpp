/*
 * Shows the gift for the first recharge, with a way to the shop and a button to claim it. The
 * contents are read from the table once, when the view is built. The state is the activity's first
 * parameter, read anew at each UpdateActivity for this activity: "1" lets the player claim, and
 * "2" closes the panel.
 */
#include "engine/controls/Label.h"
#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/ItemIcon.h"
#include "game/core/Cell.h"
#include "game/core/Format.h"
#include "game/core/Language.h"
#include "game/hero/HeroVo.h"
#include "game/ui/Anchors.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/ModuleSpec.h"
#include "game/ui/Tips.h"
#include "game/ui/UIPanelBase.h"
#include "game/welfare/FillMoney.h"
#include "proto/Activities.h"
#include "proto/Awards.h"

namespace {

// An activity that isn't known gives an empty state, which offer() treats as nothing to claim.
std::string state() {
  const ActiveVo* activity = model<ExcitingActivityModel>().getActive(Activity::FirstRecharge);
  return activity ? activity->param(0) : "";
}

// What the first recharge brings: coins, stones and a hero.
class FirstRechargeCenterFrameView : public View {
  static constexpr auto UI_NAME = "UIExcitingActiveFirstRechargeCenterFrame";
  ELEMENT(Node, con_1);
  ELEMENT(Label, lb_1);
  ELEMENT(Node, con_3);
  ELEMENT(Label, lb_3);
  ELEMENT(Node, con_4);
  ELEMENT(Label, lb_4);
  ELEMENT(Button, btn_qwczbutton);
  ELEMENT(Button, btn_lqjlbutton);

 public:
  FirstRechargeCenterFrameView() : View(UI_NAME) {
    if (const ActiveParamInfo* gift = table<ActiveParamInfo>().find("20131014payaward")) show(*gift);
    btn_qwczbutton.onTap([] {
      close(FIRST_RECHARGE_GIFT);
      platformPay();
    });
    btn_lqjlbutton.onTap([] { ask(TakeActivityAward{Activity::FirstRecharge}); });
    offer();
    on<UpdateActivity>([this](const UpdateActivity& update) {
      if (update.activeID != Activity::FirstRecharge) return;
      state() == "2" ? close(FIRST_RECHARGE_GIFT) : offer();
    });
  }

 private:
  static constexpr Size ICON{57, 57};

  void show(const ActiveParamInfo& gift) {
    for (Label* words : {&lb_1, &lb_3, &lb_4}) words->outline();
    // The first of the row's values names the award; a row without values asks for award 0.
    for (const ItemShowVo& item : getAwardList(gift.values.empty() ? 0 : int{Cell(gift.values[0])})) {
      // An id says what an item is only together with itemType 0. Items of other kinds have no
      // place on this panel and are passed over.
      if (item.itemType == 0 && item.id == AwardKind::Coin) show(item, con_1, lb_1, "e_active_gift1");
      if (item.itemType == 0 && item.id == AwardKind::StrengthenStone)
        show(item, con_3, lb_3, "e_active_gift3");
    }
    // The hero is named by the first of the row's counts. If none of that id has a name, con_4
    // stays empty.
    const ItemShowVo hero = EasyGet::getHero({.id = gift.counts.empty() ? 0 : int{Cell(gift.counts[0])}});
    if (hero.name.empty()) return;
    con_4.adopt(makeIcon(hero, ICON));
    lb_4.text(hero.name);
  }

  // The label has the shortened number, and the tooltip gives it in full.
  static void show(const ItemShowVo& item, Node& place, Label& words, const char* name) {
    constexpr size_t SHORTENED = 6;
    toolTip(place.add<DisplayImageLoader>(item.iconRes, ICON),
            tip<TxtTip>(lang(name) + std::to_string(item.number)));
    words.text(lang(name) + getAb(item.number, SHORTENED));
  }

  // While nothing is to be claimed, the way to the shop stands alone in the middle.
  void offer() {
    const bool isWaiting = state() == "1";
    btn_lqjlbutton.visible(isWaiting);
    // Halfway between the two buttons: with left_ at 100 and the other at 300 it stands at 200. It
    // starts from left_ and not from its present x, so repeated calls don't make it wander.
    btn_qwczbutton.x(isWaiting ? left_ : std::round((left_ + btn_lqjlbutton.x()) / 2));
  }

  // Keeps the place from the layout. Members are set before the constructor's body runs, thus
  // before offer() first moves the button.
  const float left_ = btn_qwczbutton.x();
};

class FirstRechargeView : public UIPanelBase {
  static constexpr auto UI_NAME = "UIExcitingActiveFirstRecharge";

 public:
  FirstRechargeView() : UIPanelBase(UI_NAME) { anchor(add<FirstRechargeCenterFrameView>(), Anchor::Center); }
};

const ModuleSpec firstRecharge = module<FirstRechargeView>(
    FIRST_RECHARGE_GIFT,
    {.layouts = {"UIExcitingActiveFirstRecharge", "UIExcitingActiveFirstRechargeCenterFrame"}});

}  // namespace
