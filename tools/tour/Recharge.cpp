// VIP levels, the shop that is none, and the gift for the first recharge.

#include "game/activity/ExcitingActivityModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "tools/tour/Tour.h"

namespace {

// Writes the state as the one parameter of the activity and then announces it. The order matters:
// whoever listens reads the model when the event comes.
void offerFirstRecharge(const char* state) {
  model<ExcitingActivityModel>().activeHash[Activity::FirstRecharge].paramArr = {state};
  emit(UpdateActivity{Activity::FirstRecharge});
}

const TourPart recharge(42, [](Tour& tour) {
  tour.playAs("traveller");
  tour.visit(VIP, "lb_nowLv", "102-vip-0");
  tour.tap("btn_chongzhihbutton");
  tour.pass(700ms);
  tour.picture("102-no-shop-here");
  tour.tap("btn_ok");
  tour.pass(500ms);
  tour.leave(VIP.name);

  offerFirstRecharge("0");
  tour.visit(FIRST_RECHARGE_GIFT, "btn_qwczbutton", "102-first-recharge");
  // The panel is still open, so this change has to reach it through the event and not through a
  // new visit.
  offerFirstRecharge("1");
  tour.pass(200ms);
  tour.picture("102-its-gift-waits");
  tour.leave(FIRST_RECHARGE_GIFT.name);
  offerFirstRecharge("2");

  tour.playAs("champion");
  // Set straight in the model, and before the visit, so the panel opens with it.
  model<VipModel>().showLv = 10;
  tour.visit(VIP, "lb_nowLv", "102-highest-vip");
  tour.leave(VIP.name);
});

}  // namespace
