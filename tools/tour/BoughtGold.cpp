// The activities for gold that is bought: gifts for VIP levels, gold on top of an order, and gold that comes
// back.

#include "game/award/AwardModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "tools/tour/ActivityNews.h"
#include "tools/tour/Tour.h"

namespace {

void visitVipGifts(Tour& tour) {
  // Level 3 with the first two gifts taken leaves the third to be fetched. Taking that one too
  // gives the second picture, in which nothing is left for this level.
  model<UserModel>().userVo.vipLevel = 3;
  model<AwardModel>().declareGiftsReceived(GiftType::Vip, {1, 2});
  showActivity(tour, Activity::VipLevelGifts, "lb_vipLevel", "217-vip-gifts");
  model<AwardModel>().declareGiftsReceived(GiftType::Vip, {1, 2, 3});
  // The gifts were changed behind the open panel's back. The event tells it to look at the model
  // again before the picture is taken.
  emit(UserBaseDataChange{});
  tour.pass(300ms);
  tour.picture("217-vip-gifts-all-taken");
  tour.leave(EXCITING_ACTIVITY.name);

  model<UserModel>().userVo.vipLevel = 10;
  // At level 10 with six gifts taken, those from 7 on are still waiting.
  model<AwardModel>().declareGiftsReceived(GiftType::Vip, {1, 2, 3, 4, 5, 6});
  showActivity(tour, Activity::VipLevelGifts, "lb_vipLevel", "217-highest-vip-gifts");
  tour.leave(EXCITING_ACTIVITY.name);
}

void visitHolidayRecharge(Tour& tour) {
  showActivity(tour, Activity::HolidayRecharge, "lb_task", "217-gold-that-comes-back");
  // It replaces what was told before the visit while the panel is open: the first number goes from
  // 600 to 5000, and the seven states from 2, 1, 1, 0, 0, 0, 0 to 2 throughout.
  tellActivity(Activity::HolidayRecharge, {R"({"1":5000,"2":[2,2,2,2,2,2,2]})"});
  tour.pass(300ms);
  tour.picture("217-gold-that-has-come-back");
  tour.leave(EXCITING_ACTIVITY.name);
}

const TourPart boughtGold(75, [](Tour& tour) {
  tour.playAs("veteran");
  // The activities are scheduled first, then told their data, and only then shown. The data for
  // the holiday is its early state; visitHolidayRecharge() replaces it after its first picture.
  scheduleActivities({Activity::RechargeTiers, Activity::VipLevelGifts, Activity::HolidayRecharge});
  tellActivity(Activity::RechargeTiers, {});
  tellActivity(Activity::HolidayRecharge, {R"({"1":600,"2":[2,1,1,0,0,0,0]})"});
  visitVipGifts(tour);
  showActivity(tour, Activity::RechargeTiers, "btn_recharge", "217-gold-on-top");
  tour.leave(EXCITING_ACTIVITY.name);
  visitHolidayRecharge(tour);
});

}  // namespace
