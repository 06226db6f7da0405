/*
 * Hands league messages to handle() and checks what the models make of them: ranks, log texts,
 * battle rounds and duels, along with two plain helpers for day counts and wheel awards. league()
 * is the common starting message, which also makes league 3 the player's own, and round() pairs
 * two leagues for a battle. today() has to run before getOnTime() is asked, because the answer
 * depends on the current day.
 */
#include "engine/platform/Time.h"
#include "game/core/ServerTime.h"
#include "game/league/BundBattleModel.h"
#include "game/league/BundModel.h"
#include "game/player/UserModel.h"
#include "proto/league.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class LeagueTest : public Playing {
 protected:
  // The duels test finds the player's own fights by this name.
  LeagueTest() { model<UserModel>().userVo.name = "赵云"; }
  // An empty function replaces the one that today() installed, so a pinned clock doesn't reach the
  // next test.
  ~LeagueTest() override { driveWallClock({}); }

  // Somebody's clock on that day.
  int64_t at(int year, int month, int day, int hour = 12) { return sinceEpoch({year, month, day, hour}); }
  // One in the morning, on both clocks: 23:00 of the day before is then two hours ago and still
  // counts as yesterday.
  void today(int year, int month, int day) {
    const int64_t now = at(year, month, day, 1);
    driveWallClock([now] { return now; });
    setServerTime(now);
  }

  // The first id in master is the leader and 9 a vice leader, while watering makes 15 a JiaoGuan.
  // The empty piece in devotemembers has to be skipped, so two entries remain.
  static msg::LeagueInfoResMsg league() {
    msg::LeagueInfoResMsg league;
    league.set_leagueid(3);
    league.set_master("5,7,9");
    league.set_watering("12,15");
    league.set_devotemembers("12|2,,15|3");
    league.set_condition("100,20");
    return league;
  }

  BundModel& bund = model<BundModel>();
};

msg::LeagueRoundRes round(int number, int leagueA, int leagueB) {
  msg::LeagueRoundRes round;
  round.set_round(number);
  round.mutable_leaguea()->set_leagueid(leagueA);
  round.mutable_leagueb()->set_leagueid(leagueB);
  return round;
}

}  // namespace

TEST_F(LeagueTest, lastSeenCountsCalendarDays) {
  const struct {
    int64_t seen;
    const char* text;
  } cases[] = {
      {at(2013, 3, 1, 0), "bund_ccc11"},  {at(2013, 2, 28, 23), "bund_ccc12"},
      {at(2013, 2, 27), "bund_ccc13"},    {at(2013, 2, 26), "bund_ccc14"},
      {at(2013, 2, 1), "bund_ccc14"},     {at(2012, 3, 1), "bund_ccc14"},
      {at(2013, 3, 1, 23), "bund_ccc11"},
  };
  today(2013, 3, 1);
  for (const auto& [seen, text] : cases) EXPECT_EQ(getOnTime(seen), lang(text)) << seen;
  // In 2012 the 29th of February lies between, so the 28th is two days back, as the 27th was in
  // 2013.
  today(2012, 3, 1);
  EXPECT_EQ(getOnTime(at(2012, 2, 28)), lang("bund_ccc13")) << "a leap year";
}

TEST_F(LeagueTest, knowsWhoIsWho) {
  handle(league());
  EXPECT_EQ(bund.getPlace(5), BundModel::Leader);
  EXPECT_EQ(bund.getPlace(9), BundModel::ViceLeader);
  EXPECT_EQ(bund.getPlace(12), BundModel::Member);
  EXPECT_TRUE(bund.isJiaoGuan(15));
  EXPECT_FALSE(bund.isJiaoGuan(5));
  ASSERT_EQ(bund.bundInfo.devoteMembers.size(), 2);
  EXPECT_EQ(bund.bundInfo.devoteMembers[1].tier, 3);
  EXPECT_THAT(bund.bundInfo.condition, ElementsAre(100, 20));
}

TEST_F(LeagueTest, theLogIsToldInWords) {
  ASSERT_TRUE(readLanguage(
      R"(<language id="x"><text id="bund_code3">{u}给了{0}{0}，{1}个</text><text id="a">苹果</text></language>)"));
  msg::LeagueInfoResMsg info = league();
  // Three entries parted by "|": the broken "{" is dropped. In the first, "a" is looked up and
  // becomes 苹果, while "5" has no text and stays. Just the first {0} is filled. The last has no "d"
  // and keeps its template whole.
  info.set_logs(R"({"u":"张飞","t":"5","c":3,"d":["a","5"]}|{|{"u":"","t":5,"c":3})");
  handle(info);
  const auto log = bund.getIncidentArr();
  ASSERT_EQ(log.size(), 2);
  EXPECT_EQ(log[0].name, "张飞");
  EXPECT_EQ(log[0].content, "给了苹果{0}，5个");
  EXPECT_EQ(log[1].content, "{u}给了{0}{0}，{1}个");
}

TEST_F(LeagueTest, theWheelPaysByTheLeaguesLevel) {
  const std::vector<std::vector<int>> byLevel = {
      {50, 20, 4, 25, 100}, {60, 22, 5, 30, 120}, {70, 22, 5, 35, 140}};
  for (int level = 1; level <= 3; ++level) {
    std::vector<int> amounts;
    for (const int slot : {2, 3, 5, 6, 8}) amounts.push_back(getBundAwardNum(slot, level));
    EXPECT_EQ(amounts, byLevel[level - 1]);
  }
  // A slot without an amount pays 0.
  EXPECT_EQ(getBundAwardNum(9, 1), 0);
}

TEST_F(LeagueTest, aNewBattleBeginsWithItsFirstRound) {
  note<BundBattleDataCome>();
  handle(league());
  BundBattleModel& battle = model<BundBattleModel>();
  msg::LeagueBattleResMsg rounds;
  *rounds.add_result() = round(1, 8, 3);
  *rounds.add_result() = round(2, 3, 8);
  handle(rounds);
  // Round 2 alone is merged into what is known, so two rounds remain. A message with round 1
  // starts afresh, and an empty one changes nothing but is still announced.
  rounds.mutable_result()->DeleteSubrange(0, 1);
  handle(rounds);
  EXPECT_EQ(battle.rounds.size(), 2);
  *rounds.mutable_result(0) = round(1, 3, 9);
  handle(rounds);
  EXPECT_EQ(battle.rounds.size(), 1);
  handle(msg::LeagueBattleResMsg());
  EXPECT_EQ(battle.rounds.size(), 1);
  EXPECT_EQ(heard.size(), 4);
}

TEST_F(LeagueTest, thePlayersOwnDuelsStandApart) {
  handle(league());
  msg::LeagueBattleResMsg rounds;
  msg::LeagueRoundRes& first = *rounds.add_result() = round(1, 8, 3);
  for (const auto& [a, b] : {std::pair{"赵云", "曹操"}, {"关羽", "许褚"}, {"张辽", "赵云"}}) {
    msg::LeagueDetailRes& duel = *first.add_details();
    duel.set_namea(a);
    duel.set_nameb(b);
    duel.set_winner(a);
  }
  // Side A is league 8, the opponent, as league() made 3 the player's own.
  first.mutable_leaguea()->set_isout(1);
  handle(rounds);
  const BundBattleFruitVo& fought = *model<BundBattleModel>().rounds.find(1);
  const auto own = fought.ownDuels();
  ASSERT_EQ(own.size(), 2);
  EXPECT_EQ(own[0].thName, "曹操");
  EXPECT_TRUE(own[0].isWin);
  EXPECT_FALSE(own[1].isWin);
  EXPECT_TRUE(fought.isFlag()) << "the other league is out";
}
