#include "game/activity/ActiveHelp.h"

#include <algorithm>

#include "game/activity/ActiveParamInfo.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/adviser/ArmyAdviserModel.h"
#include "game/award/AwardModel.h"
#include "game/core/Cell.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"
#include "proto/Awards.h"

namespace {

const UserVo& user() { return model<UserModel>().userVo; }

// The level that the next award of a list asks for.
bool hasReached(int level, const char* awards, int taken) {
  const ActiveParamInfo* info = table<ActiveParamInfo>().find(awards);
  const auto place = static_cast<size_t>(taken);
  return info && place < info->values.size() && level >= static_cast<int>(Cell(info->values[place]));
}

bool canAffordStep(int taken) {
  switch (taken) {
    case 0:
      return user().coin >= 100'000;
    case 1:
      return user().strengthenStone >= 200;
    case 2:
      return user().purpleSoul >= 6000 || (user().vipLevel >= 3 && user().goldCoin >= 1600);
  }
  return false;
}

// The tasks that lead to VIP level 7's hero: each can also be skipped for gold.
bool canDoVip7Task(const ActiveVo& tasks) {
  if (tasks.param(0).empty()) return user().vipLevel >= 7;
  const Json done = readJson(tasks.param(0));
  if (!done.is_object() || done.contains("4") || done.contains("5")) return false;
  if (user().vipLevel >= 7) return true;
  const auto canPay = [](int gold) { return user().vipLevel >= 1 && user().goldCoin >= gold; };
  if (done.contains("3")) return user().purpleSoul >= 10'000 || canPay(3000);
  if (done.contains("2")) return user().strengthenStone >= 3000 || canPay(2000);
  if (done.contains("1")) return user().level >= 70 || canPay(1000);
  return false;
}

bool isWaiting(int activeID, const ActiveVo& active) {
  const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  switch (activeID) {
    case Activity::Recruit:
    case Activity::Login:
      return !active.param(1).empty();
    case Activity::LevelGifts:
      return active.taken() < 7 && hasReached(user().level, "20131004levelaward", active.taken());
    case Activity::VipGift:
      return active.param(0) != "1" && (user().level >= 60 || user().vipLevel >= 3);
    case Activity::AdviserGifts: {
      const auto& adviser = model<ArmyAdviserModel>().adviser;
      return adviser && !active.isClose && active.taken() < 4 &&
             hasReached(adviser->level, "20131006commanderaward", active.taken());
    }
    case Activity::GoldSpent:
      return !active.isClose && activities.costIngot >= ExcitingActivityModel::COST_INGOT;
    case Activity::ThreeSteps:
      return canAffordStep(active.taken());
    case Activity::Vip7Tasks:
      return canDoVip7Task(active);
  }
  return false;
}

bool isDayWaiting() {
  const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  return std::ranges::any_of(std::array{1, 2, 3}, [&](int day) {
    return std::ranges::count(activities.getThreeDayData(day), ThreeDaysType::Gainable) > 0;
  });
}

}  // namespace

bool isBtnReward(int activeID) {
  const ExcitingActivityModel& activities = model<ExcitingActivityModel>();
  switch (activeID) {
    case Activity::VipLevelGifts:
      return user().vipLevel > 0 && !model<AwardModel>().isGiftReceived(GiftType::Vip, user().vipLevel);
    case Activity::HolidayRecharge:
      return std::ranges::count(activities.getChrisAwardGainArr(), 1);
    case Activity::ThreeDays:
      return isDayWaiting();
    case Activity::ChapterAwards: {
      const int chapter = model<UserModel>().userStorylineVo.storylineMapId % 100;
      return activities.currentCustompassAwardId % 100 < chapter - 1;
    }
  }
  const ActiveVo* active = activities.getActive(activeID);
  return active && isWaiting(activeID, *active);
}

bool isActiveReward() {
  for (int activeID = Activity::RechargeTiers; activeID <= Activity::ChapterAwards; ++activeID)
    if (isBtnReward(activeID)) return true;
  return false;
}
