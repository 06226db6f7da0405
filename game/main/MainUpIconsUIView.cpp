/*
 * Decides which icons of the upper bar are on offer and sets them in rows from the right. Events
 * that may change an offer all run showOfferedOnes, which takes visibility from isOffered and
 * hidden_ and has sortVisibleIcon place what is left. When a function opens, announce keeps its
 * button in hidden_ until NewFunctions has flown the icon in, and only then does the usual rule
 * apply to it.
 */
#include "game/main/MainUpIconsUIView.h"

#include <algorithm>

#include "game/activity/ExcitingActivityModel.h"
#include "game/core/Language.h"
#include "game/economy/Salary.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/IconBadges.h"
#include "game/main/OnHookManage.h"
#include "game/net/GameSocket.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/social/MailBoxModel.h"
#include "game/ui/Badges.h"
#include "game/ui/InReach.h"
#include "game/welfare/GiftModel.h"
#include "game/welfare/OnLineModel.h"
#include "game/welfare/OnlineView.h"
#include "game/welfare/SignModel.h"

namespace {

constexpr int TOP_RIGHT = 2, IN_HELPER = 5;  // MainIconButtonInfo::position

}  // namespace

// first_ and step_ are measured from the places in the layout, so they must be taken before the
// first sorting moves the buttons.
MainUpIconsUIView::MainUpIconsUIView(const Hidden& hidden)
    : View(UI_NAME),
      hidden_(hidden),
      order_{&btn_rican,         &btn_jingcaihuodong, &btn_meiriqiandao, &btn_shenmishangdian,
             &btn_shouconglibao, &btn_denglulibao,    &btn_fenglu,       &btn_zaixianjiangli,
             &btn_libao,         &btn_tequanlibao,    &btn_czlbbutton,   &btn_sevenAward,
             &btn_huodong},
      first_{btn_rican.x(), 0},
      step_{btn_rican.x() - btn_jingcaihuodong.x(), btn_denglulibao.y() - btn_rican.y()} {
  leadToFeatures();
  btn_zaixianjiangli.add<OnlineView>().position(10, 35);
  showOfferedOnes();
  // What the event carries is ignored: everything is worked out again from the models, so it
  // doesn't matter in which order the events come.
  const auto follow = [this](const auto&) { showOfferedOnes(); };
  on<UserLoginDataOk>(follow);
  on<UserChangeLevel>(follow);
  on<UpdateActivity>(follow);
  on<SignUpdate>(follow);
  on<GiftReceived>(follow);
  on<GoldCoinAwardData>(follow);
  on<PrivilegeDataCom>(follow);
  on<BackGiftUpdate>(follow);
  on<VipCountUpData>(follow);
  on<MailDataCom>([](auto&) { refreshBadge(HELPER); });
  on<OpenFunctionIcon>([this](const OpenFunctionIcon& opened) { announce(opened); });
  // The answer is only ever set to true, never back to false, so it can't undo what another
  // listener has found.
  on<AreIconsThere>([this](const AreIconsThere& question) {
    for (const Button* button : order_)
      if (isShownIn(*button, question.place)) question.isTaken = true;
  });
  on<OpenGuid>([this](const OpenGuid& guid) {
    if (const Node* button = buttonFor(guid, *this))
      openGuid(*this, *button, lang("guid_" + guid.button), model<GuideModel>().currentGuidId);
  });
}

void MainUpIconsUIView::leadToFeatures() {
  btn_zaixianjiangli.onTap([] { claimOnlineAward(); });
  const auto lead = [](Button& button) {
    leadToRoom(button);
    button.onTap([] { model<OnHookManage>().end(); });
  };
  for (Button* button : order_) lead(*button);
  // The helper isn't in order_, which holds only the icons that are sorted into rows, so it needs
  // its own call.
  lead(btn_helper);
}

// hidden_ outweighs any offer. The sorting has to come last, since it skips invisible buttons.
void MainUpIconsUIView::showOfferedOnes() {
  btn_helper.visible(isButtonOpen(btn_helper.name()) && !std::ranges::count(hidden_, btn_helper.name()));
  for (Button* button : order_)
    button->visible(isOffered(*button) && !std::ranges::count(hidden_, button->name()));
  sortVisibleIcon();
}

// The buttons asked about before the general isButtonOpen check follow their own rule alone; the
// others must be open first. A beginner is anyone of level 1 to 4.
bool MainUpIconsUIView::isOffered(const Button& button) const {
  constexpr int EXPERIENCED = 5;
  const bool isBeginner = user().level < EXPERIENCED;
  // Signing in is offered while today's is missing or a missed one can be made up. Under our rules
  // the button must be open as well.
  const SignModel& sign = model<SignModel>();
  // What waits for him is offered wherever it is told of, open function or not. Ours lets him sign in later.
  if (&button == &btn_meiriqiandao)
    return !isBeginner && (!sign.isSign() || sign.isSupplySign()) &&
           (isButtonOpen(button.name()) || !hasOurRules());
  if (&button == &btn_denglulibao) return !isBeginner && model<ExcitingActivityModel>().isGet7Award();
  // It depends on another button being open, not on its own.
  if (&button == &btn_fenglu) return isSalaryDue() && isButtonOpen("btn_shengwang");
  if (&button == &btn_libao) return model<GiftModel>().isReward();
  if (&button == &btn_czlbbutton) return model<GiftModel>().isCanAward();
  if (&button == &btn_shouconglibao) return isFirstRechargeOffered();

  if (!isButtonOpen(button.name())) return false;
  if (&button == &btn_zaixianjiangli) return !isBeginner && !model<OnLineModel>().isFinished();
  if (&button == &btn_tequanlibao) {
    const auto& privileges = model<GiftModel>().privileges;
    // While no list is known the button is shown; only a list that has come and is empty takes it
    // away.
    return !privileges || !privileges->empty();
  }
  // What gets this far needs only to be open, save btn_sevenAward, which is refused even then.
  return &button != &btn_sevenAward;
}

// Later ones lie beneath those before them. Those rows have room for one more, beside the player's picture.
void MainUpIconsUIView::sortVisibleIcon() {
  // Say first_.x is 280 and step_.x is 70: the first row takes 280, 210, 140, 70 and 0, and as -70
  // is below 0 the sixth icon starts the next row at 280. There the limit is -70, so six fit.
  Point at = first_;
  for (Button* button : order_) {
    if (!button->visible()) continue;
    const float end = at.y == first_.y ? 0 : -step_.x;
    if (at.x < end) at = {first_.x, at.y + step_.y};
    button->position(at.x, at.y);
    button->index(0);
    at.x -= step_.x;
  }
}

void MainUpIconsUIView::announce(const OpenFunctionIcon& opened) {
  const MainIconButtonInfo& info = opened.button;
  // Functions with another place are left with isTaken as it was.
  if (info.position != TOP_RIGHT && info.position != IN_HELPER) return;
  // A function of the helper panel has no button in this bar, so its icon flies to the helper
  // instead.
  Node* button = info.position == IN_HELPER ? &btn_helper : find(info.btn);
  if (!info.show || !button) return;  // it opens without a word
  opened.isTaken = true;
  const bool isHere = info.position == TOP_RIGHT;  // the helper's own button too
  // Must be done before the flight is queued: any event that runs showOfferedOnes meanwhile would
  // show the button too early.
  if (isHere) hidden_.push_back(info.btn);         // until its icon arrives
  // The flight keeps a reference to the table row, not a copy, so the row has to outlive it.
  newFunctions_.introduce({.button = info,
                           .makeRoom =
                               [this, button, isHere] {
                                 // The button is shown just long enough to be given a place and
                                 // measured. Hiding it again doesn't sort the row, so its gap
                                 // stays open for the icon. The helper simply remains visible.
                                 button->visible(true);
                                 if (isHere) sortVisibleIcon();
                                 const Point goal = button->bounds(stage()).center();
                                 button->visible(!isHere);
                                 return goal;
                               },
                           .arrived =
                               [this, button, isHere] {
                                 // Removes every entry of that name, the scene's own as well as
                                 // the one added above. So a helper that the scene had hidden
                                 // appears from now on, if it is open.
                                 std::erase(hidden_, button->name());
                                 showOfferedOnes();
                                 if (isHere) return;
                                 model<HelperNews>().isThere = true;
                                 refreshBadge(HELPER);
                               },
                           .shrinks = !isHere});
}
