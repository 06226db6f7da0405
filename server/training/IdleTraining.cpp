/*
 * Pays experience for the time since idleSince, which is 0 while no training runs. It is set on
 * request or by trainWhileAway, and ending the training clears it and pays what idleExp works out.
 */
#include <algorithm>
#include <utility>

#include "engine/platform/Time.h"
#include "game/player/VipInfo.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/connection.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/player/Uses.h"

namespace {

const AnswersAsk start(Ask::StartIdleTraining, [](Session& session, const msg::IntReqMsg&) {
  int64_t& since = session.player.idleSince;
  // A second start keeps the first time, so nothing earned is lost.
  if (since) return;
  since = wallClock();
  msg::KeepOLResMsg begun;
  begun.set_time(since);
  session.send(begun);
});

const AnswersAsk end(Ask::EndIdleTraining, [](Session& session, const msg::IntReqMsg&) {
  // Must come before idleSince is cleared, as idleExp yields 0 after that.
  const int exp = idleExp(session.player);
  if (std::exchange(session.player.idleSince, 0) && exp) give(session, {.exp = exp});
});

}  // namespace

void trainWhileAway(Player& player) {
  if (!player.idleSince && hasFunction(player, "btn_home")) player.idleSince = wallClock();
}

// Its panel counts from one second before the start.
int idleExp(const Player& player) {
  if (!player.idleSince) return 0;
  const int64_t seconds = (wallClock() - player.idleSince) / 1000 + 1;
  // offLineHour is a limit in seconds here. Only full minutes count: 119 seconds after the start
  // make 120, so 2 minutes.
  return static_cast<int>(std::clamp<int64_t>(seconds, 0, vipOf(player).offLineHour) / 60) * IDLE_EXPERIENCE;
}
