/*
 * Works out which activities the player can open and which of them have something to take. The
 * schedule, the activity's state and its page decide whether it is open; the award check reads
 * that state together with what the player owns, or asks the page's steps. Nothing is kept here:
 * each call computes its answer afresh from the models.
 */
#include "game/activity/ActiveHelp.h"

#include <algorithm>

#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/award/AwardModel.h"
#include "game/core/ServerTime.h"
#include "game/hero/RecruitModel.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"
#include "proto/Awards.h"
#include "proto/HeroDeeds.h"

namespace {

bool hasWon(int heroId) { return model<RecruitModel>().hasWon(heroId); }

// `taken` picks the price of the next step; from 3 on there is none left, and the answer is false.
bool canDoStep(int taken) {
  switch (taken) {
    case 0:
      return user().coin >= DiaoChan::Coins && hasWon(DiaoChan::Friend);
    case 1:
      return user().strengthenStone >= DiaoChan::StrengthenStones;
    case 2:
      return user().purpleSoul >= DiaoChan::PurpleSouls ||
             (user().vipLevel >= 3 && user().goldCoin >= DiaoChan::Gold);
  }
  return false;
}

// Each but the first can also be skipped for gold.
bool canDoVip7Task(const ActiveVo& tasks) {
  const Json done = readJson(tasks.param(0));
  // Empty text goes on to the checks below; other text that is no object gives no mark.
  if (!tasks.param(0).empty() && !done.is_object()) return false;
  // The keys are tested from the last down, since several can be present: with "1" and "2" done,
  // the stones or their price in gold decide.
  if (done.contains("4") || done.contains("5")) return false;
  // From this VIP level on, keys "1" to "3" no longer matter, only the friend.
  if (user().vipLevel >= ZhaoYun::VipLevel) return hasWon(ZhaoYun::Friend);
  const auto canPay = [](int gold) { return user().vipLevel >= 1 && user().goldCoin >= gold; };
  if (done.contains("3")) return user().purpleSoul >= ZhaoYun::PurpleSouls || canPay(ZhaoYun::GoldForSouls);
  if (done.contains("2"))
    return user().strengthenStone >= ZhaoYun::StrengthenStones || canPay(ZhaoYun::GoldForStones);
  if (done.contains("1")) return user().level >= ZhaoYun::Level || canPay(ZhaoYun::GoldForLevel);
  return hasWon(ZhaoYun::Friend);
}

bool isNow(const ActiveInfo& info) {
  const int64_t now = serverTime();
  // Both ends count as open. The limit is close_time, so an activity past its end_time can still
  // be listed.
  return info.start_time >= 0 && info.start_time <= now && now <= info.close_time;
}

}  // namespace

std::vector<int> openActivities() {
  const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  std::vector<int> open;
  // Trial is left out here because it is added below; otherwise it could be listed twice.
  for (const auto& [id, info] : activities.activeInfoHash)
    if (id != Activity::Trial && isNow(info) && !activities.stateOf(id).isClose && pageOf(id))
      open.push_back(id);
  // Brings Vip7Tasks to the front and leaves the order of the others as it was.
  std::ranges::stable_partition(open, [](int id) { return id == Activity::Vip7Tasks; });
  // This also keeps the list from being empty, which the activity centre relies on when it falls
  // back to the first entry.
  open.push_back(Activity::Trial);  // always, whatever the server says
  return open;
}

bool isActivityOpen(int activeID) { return std::ranges::count(openActivities(), activeID) > 0; }

// Does not ask whether the activity is open; isActiveReward() does that by going through
// openActivities(). Where the answer needs the activity's state, a null `active` means no award.
bool isBtnReward(int activeID) {
  const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  const ActiveVo* active = activities.getActive(activeID);
  switch (activeID) {
    case Activity::Login:
      return active && !active->param(1).empty();
    case Activity::VipGift:
      return active && active->param(0) != "1" && VipGift::isFor(user().level, user().vipLevel);
    case Activity::GoldSpent:
      return active && !active->isClose && activities.costIngot >= LuckyBag::GOLD;
    case Activity::VipLevelGifts:
      return user().vipLevel > 0 && !model<AwardModel>().isGiftReceived(GiftType::Vip, user().vipLevel);
    case Activity::ThreeSteps:
      return active && canDoStep(active->taken());
    case Activity::Vip7Tasks:
      return active && canDoVip7Task(*active);
    case Activity::HolidayRecharge:
      return std::ranges::count(activities.getChrisAwardGainArr(), 1);
  }
  // The others have a button for whatever can be taken.
  const ActivityPage* page = pageOf(activeID);
  // A page need not have steps, so that is asked before they are called.
  return page && page->steps &&
         std::ranges::any_of(page->steps(), [](const AwardStep& step) { return bool(step.take); });
}

bool isActiveReward() { return std::ranges::any_of(openActivities(), isBtnReward); }
