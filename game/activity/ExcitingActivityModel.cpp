/*
 * Keeps what the server has told of the activities and turns their loosely typed parameters into
 * answers that the pages can use. The parameters arrive as texts in activeHash, and each activity
 * gives its places another meaning, so the methods here are where that meaning is decoded. An
 * activity that has not been told of reads as empty instead of failing. The constructor listens to
 * changes elsewhere in the game and passes them on as a refresh of the activities' badge, which
 * pages that use followActivities() also hear.
 */
#include "game/activity/ExcitingActivityModel.h"

#include <algorithm>

#include "game/activity/ActiveHelp.h"
#include "game/activity/ThreeDays.h"
#include "game/core/Bounded.h"
#include "game/core/Cell.h"
#include "game/core/Countdowns.h"
#include "game/hero/RecruitModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "game/welfare/GiftModel.h"
#include "proto/Activities.h"
#include "proto/ActivityGifts.h"

// Counts commas and not numbers, so the list must end in one: "1,2," gives 2, and an empty text
// gives 0.
int ActiveVo::taken() const { return static_cast<int>(std::ranges::count(param(0), ',')); }

ExcitingActivityModel::ExcitingActivityModel() {
  on<GoldSpent>([this](const GoldSpent& spent) {
    costIngot = Bounded(costIngot) + spent.amount;
    if (costIngot >= LuckyBag::GOLD) refreshBadge(EXCITING_ACTIVITY);
  });
  on<UserBaseDataChange>([](auto&) { refreshBadge(EXCITING_ACTIVITY); });
  on<RecruitComplete>([](auto&) { refreshBadge(EXCITING_ACTIVITY); });  // a friend of who is won there
  on<GiftReceived>([](auto&) { refreshBadge(EXCITING_ACTIVITY); });
  on<UserChangeLevel>([](auto&) { refreshBadge(EXCITING_ACTIVITY); });
  on<UserStorylineFinishMap>([](auto&) { refreshBadge(EXCITING_ACTIVITY); });
  on<TimeUpdate>([this](auto&) {  // they open and close at their times, and nobody says so
    std::vector<int> open = openActivities();
    // Stores the new list and compares the one it replaces, so the badge is refreshed only on a
    // tick where an activity has opened or closed.
    if (std::exchange(open_, open) != open) refreshBadge(EXCITING_ACTIVITY);
  });
}

const ActiveVo* ExcitingActivityModel::getActive(int activeID) const {
  const auto active = activeHash.find(activeID);
  return active == activeHash.end() ? nullptr : &active->second;
}

// Returns a copy, so later news does not change what the caller holds.
ActiveVo ExcitingActivityModel::stateOf(int activeID) const {
  const ActiveVo* active = getActive(activeID);
  return active ? *active : ActiveVo();
}

// Place 0 lists the days already taken and place 2 is today's number. Outside days 1 to 7 there is
// nothing to take.
bool ExcitingActivityModel::isGet7Award() const {
  const ActiveVo* days = getActive(Activity::SevenDays);
  if (!days) return false;
  const std::vector<int> taken = Cell(days->param(0));
  const int today = Cell(days->param(2));
  return today >= 1 && today <= 7 && !std::ranges::count(taken, today);
}

// The states are the array under the key "2" of a JSON text. Whatever is missing or is no whole
// number stays 0, so a short array is harmless and a longer one is cut at seven.
std::array<int, 7> ExcitingActivityModel::getChrisAwardGainArr() const {
  std::array<int, 7> states{};
  const Json recharge = readJson(stateOf(Activity::HolidayRecharge).param(0));
  const auto told = recharge.find("2");
  if (told == recharge.end() || !told->is_array()) return states;
  for (size_t i = 0; i < states.size() && i < told->size(); ++i)
    if ((*told)[i].is_number_integer()) states[i] = (*told)[i];
  return states;
}

int ExcitingActivityModel::getDayLv(int day) const {
  return static_cast<int>(numberIn(threeDayData, std::to_string(day)));
}

// Keys "1" to "3" hold the levels and "4" to "6" the awards taken, so day 2 reads key "5". The
// result is the index of the highest award: the bits 7, for three awards, give 2.
int ExcitingActivityModel::getDayGainedIndex(int day) const {
  // One bit for each award, taken in their order.
  switch (numberIn(threeDayData, std::to_string(day + 3))) {
    case 0:
      return -1;
    case 3:
      return 1;
    case 7:
      return 2;
    case 15:
      return 3;
  }
  // A value of 1, the first award alone, ends here, as does any value that is not listed above.
  return 0;
}

// Awards start as Failed and change only where the day's level reaches the goal. With three of
// four goals reached and the bits 3, the result is Gained, Gained, Gainable, Failed.
std::array<ThreeDaysType, 4> ExcitingActivityModel::getThreeDayData(int day) const {
  std::array<ThreeDaysType, 4> awards;
  awards.fill(ThreeDaysType::Failed);
  const std::vector<ActivityGoal> goals = goalsOfDay(day);
  for (size_t i = 0; i < std::min(awards.size(), goals.size()); ++i)
    if (getDayLv(day) >= goals[i].asked)
      awards[i] =
          static_cast<int>(i) <= getDayGainedIndex(day) ? ThreeDaysType::Gained : ThreeDaysType::Gainable;
  return awards;
}

// False also while the server has not told of the activity, so nothing is offered too early.
bool isFirstRechargeOffered() {
  const ActiveVo* activity = model<ExcitingActivityModel>().getActive(Activity::FirstRecharge);
  return activity && activity->param(0) != "2";
}
