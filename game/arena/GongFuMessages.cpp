#include <algorithm>

#include "game/arena/GongFuMatchModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "proto/contest.pb.h"

namespace {

using Side = google::protobuf::RepeatedPtrField<msg::TournamentOrder>;

const UserVo& user() { return model<UserModel>().userVo; }

std::vector<GongFuMatchHeroVo> heroesOf(const Side& side) {
  std::vector<GongFuMatchHeroVo> heroes;
  for (const msg::TournamentOrder& hero : side)
    heroes.push_back({hero.userid(), hero.name(), hero.sex(), hero.level(), hero.combatpower()});
  return heroes;
}

GongFuMatchRankVo rankOf(const msg::TournamentRank& message) {
  return {.userId = message.userid(),
          .userName = message.name(),
          .rank = message.rank(),
          .winNum = message.win(),
          .loseNum = message.lose(),
          .winStreak = message.winstreak(),
          .status = message.status()};
}

// Once for each time that he enters, but for every pairing of the first round.
void offerLineUp(int round) {
  GongFuMatchModel& match = model<GongFuMatchModel>();
  if (!match.isJoin || !match.enterScene) return;
  if (round != 1) match.enterScene = false;
  emit(GongFuShowHeroList{});
}

const Handles<msg::TournamentOrderResMsg> pairing{[](const msg::TournamentOrderResMsg& message) {
  GongFuMatchModel& match = model<GongFuMatchModel>();
  match.nextTime = static_cast<int>(message.nexttime() / 1000 - 1);

  const bool isInB = std::ranges::count(message.listb(), user().userId, &msg::TournamentOrder::userid);
  const int round = message.round();
  const auto& own = match.rightHash[round] = heroesOf(isInB ? message.listb() : message.lista());
  const auto& other = match.leftHash[round] = heroesOf(isInB ? message.lista() : message.listb());
  const auto me = std::ranges::find(own, user().userId, &GongFuMatchHeroVo::userId);
  match.mySeat = me == own.end() ? 1 : static_cast<int>(me - own.begin()) + 1;

  if (own.empty() && other.empty()) return emit(GongFuStopApply{});
  if (round == 1) emit(GongFuMatchCountDown{});
  offerLineUp(round);
  emit(GongFuRefreshTime{});
}};

const Handles<msg::TournamentRankResMsg> standings{[](const msg::TournamentRankResMsg& message) {
  GongFuMatchModel& match = model<GongFuMatchModel>();
  match.round = message.round();
  match.rankHash.clear();
  for (const msg::TournamentRank& rank : message.list()) match.rankHash.put(rank.userid(), rankOf(rank));
  // Whoever watches his fight sees them after it.
  if (!match.isNotBattleMsg && match.isJoin && match.round > 0) match.showRank();
}};

const Handles<msg::MyTournamentResMsg> own{[](const msg::MyTournamentResMsg& message) {
  constexpr int SIGNED_UP = 2;
  GongFuMatchModel& match = model<GongFuMatchModel>();
  match.isJoin = message.isjoin() == SIGNED_UP;
  match.hearten = message.hearten();
  match.round = message.round();
  if (message.has_myrank()) {
    match.myRankVo = rankOf(message.myrank());
    match.myRankVo.userName = user().name;
  }
  emit(GongFuGetUserInfo{});
  emit(GongFuHideApply{});
}};

const Handles<msg::TournamentAwardResMsg> result{[](const msg::TournamentAwardResMsg& message) {
  GongFuMatchModel& match = model<GongFuMatchModel>();
  match.rankAward = {.rank = message.rank(),
                     .winNum = message.win(),
                     .loseNum = message.lose(),
                     .winStreak = message.winstreak(),
                     .finals = message.finals(),
                     .award1 = message.award1(),
                     .award2 = message.award2(),
                     .award3 = message.award3(),
                     .award4 = message.award4(),
                     .award = message.award()};
  if (match.round == GongFuMatchModel::totalRound && !match.isBattle) match.showRankAward();
}};

const Handles<msg::SystemActiveResMsg> opened{[](const msg::SystemActiveResMsg& message) {
  constexpr int TOURNAMENT = 1, OPEN = 1;
  if (message.id() == TOURNAMENT) model<GongFuMatchModel>().setOpen(message.state() == OPEN);
}};

}  // namespace
