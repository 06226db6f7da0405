/*
 * Copies the server's league battle messages into BundBattleModel and then emits an event that
 * carries no data, so whoever listens has to read the model. The three Handles objects at the
 * bottom each take one message type: the rounds, the player's own state and the ranking. The
 * helpers above them turn the protobuf parts into the model's plain structs.
 */
#include "game/league/BundBattleModel.h"
#include "game/net/Handles.h"
#include "proto/league.pb.h"

namespace {

BundBattleBundVo leagueOf(const msg::LeagueRes& message) {
  return {message.leagueid(), message.name(), message.isout() != 0};
}

BundBattlePlayerVo duelOf(const msg::LeagueDetailRes& message) {
  return {.nameA = message.namea(),
          .nameB = message.nameb(),
          .sexA = message.sexa(),
          .sexB = message.sexb(),
          .winner = message.winner(),
          .hpInitA = message.hpinita(),
          .hpInitB = message.hpinitb(),
          .hpA = message.hpa(),
          .hpB = message.hpb(),
          .reportId = message.reportid()};
}

BundBattleFruitVo roundOf(const msg::LeagueRoundRes& message) {
  BundBattleFruitVo round{.round = message.round(), .action = message.action()};
  // A league that the message lacks stays an empty optional. Without the check protobuf would hand
  // out a default message, which would pass for a league with id 0.
  if (message.has_leaguea()) round.bundA = leagueOf(message.leaguea());
  if (message.has_leagueb()) round.bundB = leagueOf(message.leagueb());
  for (const msg::LeagueDetailRes& duel : message.details()) round.bundFruitList.push_back(duelOf(duel));
  return round;
}

const Handles<msg::LeagueBattleResMsg> rounds{[](const msg::LeagueBattleResMsg& message) {
  BundBattleModel& battle = model<BundBattleModel>();
  // Has to come before anything is stored, since it may clear the rounds and reset nextTime.
  battle.forgetOthers();
  battle.nextTime = message.nexttime();
  // A message that starts at round 1 replaces all rounds. One that starts at round 3, say, is
  // added to what is there, under its own round numbers.
  const bool begins = message.result_size() && message.result(0).round() == 1;
  if (begins) battle.rounds.clear();
  for (const msg::LeagueRoundRes& round : message.result()) battle.rounds.put(round.round(), roundOf(round));
  emit(BundBattleDataCome{});
}};

const Handles<msg::leagueBattleStateResMsg> state{[](const msg::leagueBattleStateResMsg& message) {
  model<BundBattleModel>().state = message.action();
  model<BundBattleModel>().harm = message.hearten();
  emit(BundBattleSign{});
}};

const Handles<msg::LeagueBattleRankResMsg> ranking{[](const msg::LeagueBattleRankResMsg& message) {
  std::vector<BundBattleKillVo>& kills = model<BundBattleModel>().kills;
  kills.clear();
  for (const msg::LeaguePlayerRes& player : message.ranklist())
    kills.push_back({player.userid(), player.name(), player.wintimes()});
  emit(BundBattleKill{});
}};

}  // namespace
