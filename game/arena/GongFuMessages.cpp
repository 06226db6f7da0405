/*
 * Turns the server's tournament messages into the state of GongFuMatchModel. Pairings, standings
 * and the player's own line first pass their round through tournamentOf, which resets the model if
 * another tournament has begun, and write their data only after that. These and the final result
 * end with GongFuMatchTold, upon which the stage and its panels read the model again.
 */
#include <algorithm>
#include <utility>

#include "engine/platform/Time.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/core/Bounded.h"
#include "game/core/ServerTime.h"
#include "game/net/Handles.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"
#include "proto/contest.pb.h"

namespace {

using Side = google::protobuf::RepeatedPtrField<msg::TournamentOrder>;

std::vector<GongFuMatchHeroVo> heroesOf(const Side& side) {
  std::vector<GongFuMatchHeroVo> heroes;
  for (const msg::TournamentOrder& hero : side)
    heroes.push_back({hero.userid(), hero.name(), hero.sex(), hero.level(), hero.combatpower()});
  return heroes;
}

// The fields of the final result, finals and the awards, keep their defaults.
GongFuMatchRankVo rankOf(const msg::TournamentRank& message) {
  return {.userId = message.userid(),
          .userName = message.name(),
          .rank = message.rank(),
          .winNum = message.win(),
          .loseNum = message.lose(),
          .winStreak = message.winstreak(),
          .status = message.status()};
}

// Any message may be the first to tell of the next one. Of the same one they may be a round apart: some mean
// the last that was fought, some that which comes.
GongFuMatchModel& tournamentOf(int round) {
  GongFuMatchModel& match = model<GongFuMatchModel>();
  // With round 5 in the model, a message of round 4 still belongs to the same tournament, while
  // one of round 3 begins another.
  if (round < match.round - 1) match.beginAnew();
  return match;
}

const Handles<msg::TournamentOrderResMsg> pairing{[](const msg::TournamentOrderResMsg& message) {
  GongFuMatchModel& match = tournamentOf(message.round());
  match.isStopApply = true;
  // Whole seconds, less one: 30.5 seconds from the server become 29, so the countdown runs out
  // before the time that was told.
  match.nextRound = serverTime() + (upTo(MOST_TIME, message.nexttime()) / SECOND - 1) * SECOND;

  // The player's side goes to rightHash, whichever list he is in. If he is in neither, the first
  // list counts as his side and mySeat falls back to 1.
  const bool isInB = std::ranges::count(message.listb(), user().userId, &msg::TournamentOrder::userid);
  const int round = message.round();
  const auto& own = match.rightHash[round] = heroesOf(isInB ? message.listb() : message.lista());
  match.leftHash[round] = heroesOf(isInB ? message.lista() : message.listb());
  const auto me = std::ranges::find(own, user().userId, &GongFuMatchHeroVo::userId);
  match.mySeat = me == own.end() ? 1 : static_cast<int>(me - own.begin()) + 1;
  emit(GongFuMatchTold{});
}};

const Handles<msg::TournamentRankResMsg> standings{[](const msg::TournamentRankResMsg& message) {
  GongFuMatchModel& match = tournamentOf(message.round());
  // Only after tournamentOf, which needs the round from before to compare with.
  match.round = message.round();
  match.rankHash.clear();
  for (const msg::TournamentRank& rank : message.list()) match.rankHash.put(rank.userid(), rankOf(rank));
  emit(GongFuMatchTold{});
}};

const Handles<msg::MyTournamentResMsg> own{[](const msg::MyTournamentResMsg& message) {
  constexpr int SIGNED_UP = 2;
  GongFuMatchModel& match = tournamentOf(message.round());
  const bool wasIn = std::exchange(match.isJoin, message.isjoin() == SIGNED_UP);
  // This zeroes the round, so it has to come before the assignments below. If tournamentOf has
  // already begun anew, isJoin was false by then and it does not happen twice.
  if (wasIn && !match.isJoin) match.beginAnew();  // while he had no line
  match.round = message.round();
  match.hearten = message.hearten();
  // An answer to the last cheer can be late.
  if (match.round > 0 || serverTime() < eventTime(EventTime::TournamentSignUpEnd))
    match.isStopApply = match.round > 0;
  if (message.has_myrank()) {
    // A copy, because emplace overwrites the old line that the new one is compared with.
    const GongFuMatchRankVo before = match.myRankVo.value_or(GongFuMatchRankVo());
    GongFuMatchRankVo& now = match.myRankVo.emplace(rankOf(message.myrank()));
    now.userName = user().name;
    const int64_t fought = int64_t{now.winNum} + now.loseNum - before.winNum - before.loseNum;
    // From 3 wins and 1 loss to 4 and 1 is one bout, and a win. To 4 and 2 is two bouts, so the
    // last one cannot be told and hasWon is emptied. An unchanged line leaves hasWon as it was.
    if (fought) match.hasWon = fought == 1 ? std::optional(now.winNum > before.winNum) : std::nullopt;
  }
  emit(GongFuMatchTold{});
}};

const Handles<msg::TournamentAwardResMsg> result{[](const msg::TournamentAwardResMsg& message) {
  // The stage waits for this after the last round before it shows the final panel.
  model<GongFuMatchModel>().rankAward = {.rank = message.rank(),
                                         .winNum = message.win(),
                                         .loseNum = message.lose(),
                                         .winStreak = message.winstreak(),
                                         .finals = message.finals(),
                                         .award1 = message.award1(),
                                         .award2 = message.award2(),
                                         .award3 = message.award3(),
                                         .award4 = message.award4(),
                                         .award = message.award()};
  emit(GongFuMatchTold{});
}};

const Handles<msg::SystemActiveResMsg> opened{[](const msg::SystemActiveResMsg& message) {
  constexpr int TOURNAMENT = 1, OPEN = 1;
  if (message.id() == TOURNAMENT) model<GongFuMatchModel>().isOpen = message.state() == OPEN;
}};

}  // namespace
