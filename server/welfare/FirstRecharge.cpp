#include <algorithm>

#include "proto/Ask.h"
#include "server/World.h"
#include "server/activity/ActivityRow.h"
#include "server/hero/Heroes.h"

namespace {

constexpr auto ROW = "20131014payaward";

std::vector<ActivityStep> gift(const Session& session) {
  return {{.number = 1,
           .isReached = session.world.settings.recharge && session.player.goldBought > 0,
           .reward = rewardOf(activityValues(ROW).at(0))}};
}

// 0 he has never bought gold, 1 the gift waits, 2 there is none: he has had it, or no gold is sold.
std::vector<std::string> progress(const Session& session, const std::vector<int>& taken) {
  if (!session.world.settings.recharge || !taken.empty()) return {"2"};
  return {session.player.goldBought > 0 ? "1" : "0"};
}

// Who comes with the gift, unless the player knows her already.
void bringHero(Session& session, int) {
  const int hero = activityCounts(ROW).at(0);
  if (hasWon(session.player, hero)) return;
  join(session, {.id = hero});
  session.tell(Told::HeroGranted, {hero});
}

const RunsActivity firstRecharge(
    {.id = Activity::FirstRecharge, .steps = gift, .state = progress, .afterwards = bringHero});

}  // namespace
