/*
 * Shows a countdown to the next online award, or words that it can be taken, and sends the claim.
 * Activity updates lead to refresh(), which picks the state from OnLineModel; the timer's end
 * leads to gainable() directly.
 */
#include "game/welfare/OnlineView.h"

#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/TakeWithRoom.h"
#include "game/core/Bounded.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/ui/Badges.h"
#include "game/ui/MainView.h"
#include "game/ui/Parts.h"
#include "game/welfare/OnLineModel.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"
#include "proto/Awards.h"

OnlineView::OnlineView() : words_(add<Label>("", TextStyle{.size = 14, .outline = 1})) {
  constexpr float WIDTH = 60;
  touchable(false);
  words_.width(WIDTH);
  words_.align(Align::Center);
  // Index 0 puts the plate before the label, which the initialiser list has already added.
  Node& plate = adopt(makePicture("img_zidi2", "UIResCommonMobile"), 0);
  plate.size(WIDTH + 12, 20);
  plate.position(-6, -1);
  refresh();
  on<UpdateActivity>([this](const UpdateActivity& update) {
    if (update.activeID == Activity::Online || update.activeID == Activity::OnlineClaimed) refresh();
  });
}

void OnlineView::refresh() {
  const OnLineModel& online = model<OnLineModel>();
  // An old countdown must stop first, or it could still run under the new state.
  time_.stop();
  visible(!online.isFinished());
  if (!visible()) return;
  if (online.isNextGainable()) return gainable();
  // The timer takes a moment on the server's clock, not a length of time.
  time_.countDownTo(Bounded(serverTime()) + online.getNextTime());
  refreshBadge(ONLINE);
}

void OnlineView::gainable() {
  words_.visible(true);
  words_.text(lang("online_gainable"));
  refreshBadge(ONLINE);
}

void claimOnlineAward() {
  const OnLineModel& online = model<OnLineModel>();
  // The caller may ask at any time, so the claim checks for itself.
  if (!online.isNextGainable()) return;
  // At level 2 the next award is the third, worth 3 times ANIMA.
  const int anima = hasOurRules() ? OnlineAward::ANIMA * (online.nowLevel() + 1) : 0;  // others don't say
  takeWithRoom(mainView(), {EasyGet::getAward(AwardKind::Anima, anima)},
               [claim = TakeActivityAward{Activity::Online, {online.getNowTimeReq()}}] { ask(claim); });
}
