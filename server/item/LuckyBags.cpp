#include "engine/platform/Time.h"
#include "proto/ActivityGifts.h"
#include "server/Dice.h"
#include "server/activity/ActivityRow.h"

// On Saturdays and Sundays gold that is spent comes back in bags.

namespace {

Span weekend(const Session& session) {
  constexpr int SATURDAY = 6, SUNDAY = 0;
  const int today = session.player.activities.loginDays;
  switch (localTime(hisDays(today)(session).from).weekday) {
    case SATURDAY:
      return hisDays(today, today + 1)(session);
    case SUNDAY:
      return hisDays(today - 1, today)(session);
  }
  return {};
}

// What is in a bag is drawn whenever somebody looks; whoever takes it has what was drawn then.
std::vector<ActivityStep> bags(const Session& session) {
  const std::vector<int> awards = activityValues(LuckyBag::ROW);
  std::vector<ActivityStep> bags;
  for (int bag = 1; bag <= counted(session, Activity::GoldSpent) / LuckyBag::GOLD; ++bag)
    bags.push_back({.number = bag, .isReached = true, .reward = rewardOf(pick(awards)), .chain = bag});
  return bags;
}

// The gold that still counts, and how many bags it is good for.
std::vector<std::string> progress(const Session& session, const std::vector<int>& taken) {
  const int left = counted(session, Activity::GoldSpent) - static_cast<int>(taken.size()) * LuckyBag::GOLD;
  return {std::to_string(left), std::to_string(left / LuckyBag::GOLD)};
}

const RunsActivity luckyBags(
    {.id = Activity::GoldSpent, .name = "消费返利", .when = weekend, .steps = bags, .state = progress});

}  // namespace
