#include "server/Welcome.h"
#include "server/activity/ActivityRow.h"

namespace {

// Of the first seven on which the player comes; 0: they are over.
int today(const Player& player) {
  const int day = player.activities.loginDays;
  return day <= 7 ? day : 0;
}

// Each can be had on its own day. The client names none.
std::vector<ActivityStep> gifts(const Session& session) {
  std::vector<ActivityStep> steps;
  for (int day = 0; const int award : activityValues("20131017sevenlogin")) {
    ++day;
    steps.push_back(
        {.number = day, .isReached = day == today(session.player), .reward = rewardOf(award), .chain = day});
  }
  return steps;
}

const RunsActivity sevenDays(
    {.id = Activity::SevenDays,
     .steps = gifts,
     .state = [](const Session& session, const std::vector<int>& taken) {
       return std::vector<std::string>{listed(taken), "", std::to_string(today(session.player))};
     }});

}  // namespace
