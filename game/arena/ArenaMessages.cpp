/*
 * Writes what the server tells of the arena into ArenaModel. One handler takes the state, which
 * may hold just a part of it, one a single fight and one the list of evenings, and they share the
 * functions that store each part. All of them store first, then refresh the badge and send their
 * events, if they have one, because the listeners read the model at once.
 */
#include "game/arena/ArenaModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "proto/contest.pb.h"

namespace {

ArenaVo rivalOf(const msg::RankObject& message) {
  return {.userId = message.userid(),
          .rank = message.rank(),
          .userName = message.name(),
          .sex = message.sex(),
          .lv = message.level(),
          .atkValue = message.combatpower(),
          .argValue = message.firstvalue()};
}

void putRivals(const msg::ArenaResMsg& message) {
  ArenaModel& arena = model<ArenaModel>();
  UserVo& user = model<UserModel>().userVo;
  arena.arenaHash.clear();
  for (const msg::RankObject& rival : message.ranklist()) {
    arena.arenaHash.put(rival.rank(), rivalOf(rival));
    // The player stays in the hash like his rivals. His entry is also copied to myArenaVo, which
    // the alert compares with, and his rank goes to his user data.
    if (rival.userid() != user.userId) continue;
    arena.myArenaVo = rivalOf(rival);
    user.arenaRank = rival.rank();
  }
}

void putLog(const msg::ArenaLogResMsg& message) {
  // The time is the key, so a fight that is told twice takes the same place again. It also keeps
  // the fights from oldest to latest, which the records and lastChallengeOf() count on.
  model<ArenaModel>().logHash[message.createtime()] = {.reportID = message.reportid(),
                                                       .relatedName = message.relatedname(),
                                                       .type = message.type(),
                                                       .result = message.result(),
                                                       .rankChange = message.rankchange(),
                                                       .createTime = message.createtime()};
}

void putAwards(const msg::LatelyAwardsMsg& message) {
  std::vector<LateLyAwardVo>& awards = model<ArenaModel>().latelyAwardsArr;
  awards.clear();
  // Keeps the order of the message, as the first entry is taken for today's.
  for (const msg::LateLyAward& award : message.awards()) awards.push_back({award.rank(), award.date()});
}

const Handles<msg::ArenaResMsg> state{[](const msg::ArenaResMsg& message) {
  ArenaModel& arena = model<ArenaModel>();
  arena.leaveTimes = message.leavetimes();
  arena.cd = message.cd();
  arena.prestige = message.prestige();
  arena.coin = message.coin();
  // Set here but not cleared: the main view does that once the player knows, so later news without
  // the flag don't swallow the change.
  if (message.isrefresh() > 0) arena.isRefresh = true;
  arena.refreshCD = !message.ranklist_size() && !message.logs_size() && !message.has_latelyawards();

  if (message.has_latelyawards()) putAwards(message.latelyawards());
  // An empty list means that the ranks were not told this time, so the old ones are kept.
  if (message.ranklist_size()) putRivals(message);
  for (const msg::ArenaLogResMsg& log : message.logs()) putLog(log);
  if (message.has_firstone()) arena.firstOne = rivalOf(message.firstone());
  refreshBadge(ARENA);
  if (message.has_latelyawards()) emit(ArenaRefreshAward{});
  emit(EnterArena{});
}};

const Handles<msg::ArenaLogResMsg> fought{[](const msg::ArenaLogResMsg& message) {
  putLog(message);
  refreshBadge(ARENA);
}};

const Handles<msg::LatelyAwardsMsg> awards{[](const msg::LatelyAwardsMsg& message) {
  putAwards(message);
  refreshBadge(ARENA);
  emit(ArenaRefreshAward{});
}};

}  // namespace
