#include <algorithm>

#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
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

int bagsTaken(const Session& session) {
  const auto& taken = session.player.activities.taken;
  const auto bags = taken.find(Activity::GoldSpent);
  return bags == taken.end() ? 0 : static_cast<int>(bags->second.size());
}

// The gold that still counts.
int goldLeft(const Session& session) {
  return counted(session, Activity::GoldSpent) - bagsTaken(session) * LuckyBag::GOLD;
}

// What is in so many bags, no two of which are alike as long as there is something else. It is drawn whenever
// somebody looks; whoever takes them has what was drawn then.
Reward drawn(int bags) {
  std::vector<int> awards = activityValues(LuckyBag::ROW);
  std::ranges::shuffle(awards, dice());
  std::map<int, int> amounts;
  for (int kindsLeft = static_cast<int>(awards.size()); const int award : awards) {
    const int alike = bags / kindsLeft--;
    bags -= alike;
    for (const auto& [kind, amount] : amountsOf(rewardOf(award)))
      amounts[kind] = Bounded(amount) * alike + amounts[kind];
  }
  return rewardOf(amounts);
}

// The next one, and behind it all others together: there may be thousands, which only a letter brings at
// once.
std::vector<ActivityStep> bags(const Session& session) {
  const int next = bagsTaken(session) + 1, left = goldLeft(session) / LuckyBag::GOLD;
  std::vector<ActivityStep> steps;
  if (left > 0) steps.push_back({.number = next, .isReached = true, .reward = drawn(1)});
  if (left > 1) steps.push_back({.number = next + 1, .isReached = true, .reward = drawn(left - 1)});
  return steps;
}

std::vector<std::string> progress(const Session& session, const std::vector<int>&) {
  const int left = goldLeft(session);
  return {std::to_string(left), std::to_string(left / LuckyBag::GOLD)};
}

const RunsActivity luckyBags(
    {.id = Activity::GoldSpent, .name = "消费返利", .when = weekend, .steps = bags, .state = progress});

}  // namespace
