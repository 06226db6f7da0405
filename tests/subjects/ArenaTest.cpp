/*
 * Feeds server messages to handle and reads the arena, ranking and tournament models afterwards.
 * The fixture plays as user 7 and keeps references to the live models, so the effect of a message
 * shows there at once. Events asked for with note are collected in heard, which is how the tests
 * count announcements.
 */
#include "game/arena/ArenaModel.h"
#include "game/arena/GongFuMatchModel.h"
#include "game/arena/RankListModel.h"
#include "game/core/Settings.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "proto/contest.pb.h"
#include "proto/social.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class ArenaTest : public Playing {
 protected:
  ArenaTest() {
    user.userId = 7;
    user.name = "赵云";
  }
  // Noticed attacks are kept in a saved variable whose key ends in the player's name, and would
  // carry over into the next test. One key is enough, because nothing is noticed under the second
  // name.
  ~ArenaTest() override { saveVar("arenaViewed赵云", nullptr); }

  // The time follows from the report number, so report 2 gets 2000 and a higher report is also a
  // later one.
  static msg::ArenaLogResMsg attack(int64_t report, int type = ArenaLogVo::WAS_ATTACKED) {
    msg::ArenaLogResMsg log;
    log.set_reportid(report);
    log.set_type(type);
    log.set_createtime(report * 1000);
    return log;
  }

  UserVo& user = model<UserModel>().userVo;
  ArenaModel& arena = model<ArenaModel>();
};

}  // namespace

TEST_F(ArenaTest, awardsFollowTheRank) {
  const auto& awards = table<ArenaAwardInfo>();
  EXPECT_EQ(getArenaAward(1), &awards[0]);
  // An award with more than one rank number is looked up by its second number, which must still
  // belong to it.
  const auto range = std::ranges::find_if(awards, [](const auto& award) { return award.rank.size() > 1; });
  EXPECT_EQ(getArenaAward(range->rank[1]), &*range);
  EXPECT_EQ(getArenaAward(100'000'000), nullptr);
}

TEST_F(ArenaTest, newsWithoutRivalsLeaveThemWhereTheyAre) {
  note<RefreshBadge>();
  msg::ArenaResMsg state;
  // The list holds only the player himself, and his rank must reach the user model from it.
  state.add_ranklist()->set_userid(7);
  state.mutable_ranklist(0)->set_rank(12);
  state.set_isrefresh(1);
  state.mutable_latelyawards()->add_awards()->set_rank(12);
  handle(state);
  EXPECT_EQ(user.arenaRank, 12);
  EXPECT_FALSE(arena.refreshCD);
  EXPECT_FALSE(arena.isNotGetAllAward());
  EXPECT_THAT(heard, ElementsAre("RefreshBadge")) << "an award waits";

  msg::ArenaResMsg counters;
  // This message has no list and no refresh flag. The one entry known from before must survive it.
  counters.set_leavetimes(3);
  handle(counters);
  EXPECT_TRUE(arena.refreshCD);
  EXPECT_TRUE(arena.isRefresh) << "nobody has told the player yet";
  EXPECT_EQ(arena.arenaHash.size(), 1);
  EXPECT_EQ(arena.leaveTimes, 3);
}

TEST_F(ArenaTest, countsAttacksUntilTheyAreNoticed) {
  // Report 3 is of the other type and does not count, so two are unnoticed.
  for (const auto& log : {attack(1), attack(2), attack(3, ArenaLogVo::ATTACKED)}) handle(log);
  EXPECT_EQ(arena.unnoticedAttack(), 2);
  arena.noticeAttacks();
  EXPECT_EQ(arena.unnoticedAttack(), 0);
  handle(attack(4));
  EXPECT_EQ(arena.unnoticedAttack(), 1);
  // Under another name nothing is saved, so reports 1, 2 and 4 count again.
  user.name = "黄忠";
  EXPECT_EQ(arena.unnoticedAttack(), 3) << "he plays on this device too, and has seen none";
}

TEST_F(ArenaTest, inANewWorldNoAttackIsNoticedYet) {
  handle(attack(1));
  arena.noticeAttacks();
  arena.logHash.clear();
  msg::ArenaLogResMsg first = attack(1);
  // The same report number comes with a later time, 5000000 instead of 1000; the number alone must
  // not make it a noticed one.
  first.set_createtime(5'000'000);
  handle(first);
  EXPECT_EQ(arena.unnoticedAttack(), 1);
}

TEST_F(ArenaTest, remembersHoweverManyAttacksThePlayerHasNoticed) {
  for (int report = 1; report <= 300; ++report) handle(attack(report));
  arena.noticeAttacks();
  EXPECT_EQ(arena.unnoticedAttack(), 0);
}

TEST_F(ArenaTest, theRankingIsSorted) {
  note<RankListDataChange>();
  msg::RankingListResMsg ranking;
  for (const int rank : {3, 1, 2}) ranking.add_list()->set_rank(rank);
  handle(ranking);
  std::vector<int> ranks;
  for (const RankListVo& player : model<RankListModel>().rankList) ranks.push_back(player.rank);
  EXPECT_THAT(ranks, ElementsAre(1, 2, 3));
  EXPECT_THAT(heard, ElementsAre("RankListDataChange"));
}

// Pairs are on the same seat of both sides.
TEST_F(ArenaTest, thePlayersSideOfATournamentIsOnTheRight) {
  const GongFuMatchModel& match = model<GongFuMatchModel>();
  msg::TournamentOrderResMsg pairing;
  pairing.set_round(3);
  pairing.set_nexttime(61'000);
  // User 7 is second in list B, so index 1 pairs 6 with 7, while mySeat counts from 1 and is 2.
  for (const int64_t id : {5, 6}) pairing.add_lista()->set_userid(id);
  for (const int64_t id : {8, 7}) pairing.add_listb()->set_userid(id);
  handle(pairing);
  EXPECT_EQ(match.rightHash.at(3)[1].userId, 7);
  EXPECT_EQ(match.leftHash.at(3)[1].userId, 6);
  EXPECT_EQ(match.mySeat, 2);
  EXPECT_EQ(match.nextRound, 60'000) << "a second early, by a clock that nobody has set";
}

TEST_F(ArenaTest, theNextTournamentIsNoticedOnceWhateverTellsOfItFirst) {
  GongFuMatchModel& match = model<GongFuMatchModel>();
  msg::TournamentOrderResMsg pairing;
  pairing.set_round(1);
  msg::TournamentRankResMsg standings;
  standings.set_round(1);
  standings.add_list()->set_userid(5);
  msg::MyTournamentResMsg own;
  own.set_round(1);
  note<GongFuMatchOpened>();
  std::vector<const ::Message*> told = {&own, &pairing, &standings};
  // next_permutation stops after the highest order, so only a sorted start leads through all six
  // orders of the three messages.
  std::ranges::sort(told);
  do {
    // The model lives on between passes, so it is put back into the last round with no pairings.
    match.isJoin = true;
    match.round = GongFuMatchModel::totalRound;
    match.rightHash.clear();
    heard.clear();
    for (const ::Message* each : told) handle(*each);
    EXPECT_THAT(heard, SizeIs(1));
    EXPECT_EQ(match.rightHash.size(), 1);
    EXPECT_EQ(match.rankHash.size(), 1);
    EXPECT_TRUE(match.isStopApply);
  } while (std::ranges::next_permutation(told).found);
}

TEST_F(ArenaTest, theServerOpensAndClosesTheTournament) {
  msg::SystemActiveResMsg active;
  active.set_id(1);
  // Opening comes first, so that closing has something to change.
  for (const bool isOpen : {true, false}) {
    active.set_state(isOpen);
    handle(active);
    EXPECT_EQ(model<GongFuMatchModel>().isOpen, isOpen);
  }
}
