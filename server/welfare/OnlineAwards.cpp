/*
 * Registers two activities about the time a player has been online today. The first offers a step
 * for each entry of ONLINE_MINUTES and keeps the claimed step numbers in Today::onlineAwards; the
 * second only shows those claims, keyed by minutes.
 */
#include <nlohmann/json.hpp>

#include "proto/ActivityGifts.h"
#include "server/activity/ActivityRow.h"

using nlohmann::json;

namespace {

// The client names minutes.
std::vector<ActivityStep> minutesOnline(const Session& session) {
  constexpr int EARLY = 2;  // seconds: the client's clock is not quite this one
  std::vector<ActivityStep> steps;
  for (int number = 0; const int minutes : ONLINE_MINUTES) {
    ++number;
    // An entry of 5 minutes is reached at 5 * 60 - 2 = 298 seconds. Coins grow with the step's
    // number: the third brings 6000.
    steps.push_back({.number = number,
                     .claim = {minutes},
                     .isReached = session.player.today.online >= minutes * 60 - EARLY,
                     .reward = {.purse = {.coin = 2000 * number, .anima = OnlineAward::ANIMA * number}}});
  }
  return steps;
}

std::vector<std::string> progress(const Session& session, const std::vector<int>& taken) {
  return {json{{"1", taken.size()}, {"2", session.player.today.online}}.dump()};
}

std::vector<std::string> claimedMinutes(const Session& session, const std::vector<int>&) {
  json claimed = json::object();
  // Step numbers start at 1, hence the - 1. Starting from an object makes no claims read {}
  // instead of null.
  for (const int step : session.player.today.onlineAwards)
    claimed[std::to_string(ONLINE_MINUTES[step - 1])] = 1;
  return {claimed.dump()};
}

const RunsActivity online({.id = Activity::Online,
                           .steps = minutesOnline,
                           .daily = &Today::onlineAwards,
                           .state = progress,
                           .ticks = true});
const RunsActivity claimed({.id = Activity::OnlineClaimed, .state = claimedMinutes});

}  // namespace
