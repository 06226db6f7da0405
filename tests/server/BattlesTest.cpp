/*
 * Follows battles from their beginning to their end as a player's client sees them. A begin is
 * checked against his progress and line-up and answered with the whole fight, already decided; the
 * report of the end then moves him on or tells him just that it is over. What a win has brought
 * can be told again after a broken line. The reports of a point list wins and hold the keys to
 * their replays.
 */
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/Souls.h"
#include "proto/campaign.pb.h"
#include "proto/formation.pb.h"
#include "tests/server/Fighting.h"

namespace {

using BattlesTest = Fighting;

}  // namespace

TEST_F(BattlesTest, aFightIsDecidedOnceHoweverOftenItIsAskedFor) {
  play(standingAt(20003, {20001, 20002, 20003, 20004, 20005}));
  begin(BattleType::Storyline, 20003);
  const auto first = battle();
  ASSERT_TRUE(first);
  const msg::OnceBattleRes& fight = first->list(0);
  EXPECT_EQ(fight.en(), "20003");
  EXPECT_EQ(fight.mn(), "刘备,m,1");
  EXPECT_EQ(fight.cl(), "0:0");
  ASSERT_EQ(fight.eh_size(), 2);
  for (const auto& [place, id] : {std::pair(0, 1009), std::pair(1, 1014)}) {
    EXPECT_EQ(fight.eh(place).id(), id);
    EXPECT_EQ(fight.eh(place).pos(), place + 1);
    EXPECT_EQ(fight.eh(place).hp(), 322);
  }
  // Nothing has ended the first battle, so the same wish gets it back byte for byte; a new draw
  // would let him ask until he liked the result.
  begin(BattleType::Storyline, 20003);
  EXPECT_EQ(battle()->SerializeAsString(), first->SerializeAsString());
}

TEST_F(BattlesTest, whoMayNotFightThereIsRefused) {
  json player = standingAt(20003, {20001, 20002, 20003, 20004, 20005});
  player["morale"] = {{"points", 0}, {"since", INT64_MAX / 2}};
  play(player);
  begin(BattleType::Storyline, 20005);
  EXPECT_TRUE(refused()) << "one after the other";
  begin(BattleType::Storyline, 20030);
  EXPECT_TRUE(refused()) << "the next map";
  begin(BattleType::Challenge, 1);
  EXPECT_TRUE(refused()) << "before challenges open";
  begin(BattleType::Arena, 1);
  EXPECT_TRUE(refused());
  // The line-up has sixteen places: 900 is the player himself, other positive numbers are heroes
  // and 0 leaves a place empty.
  begin(BattleType::Storyline, 20003, "-1,12,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
  EXPECT_TRUE(refused()) << "hero 12 is somebody else's";
  begin(BattleType::Storyline, 20003, "-1,0,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
  EXPECT_TRUE(refused()) << "without himself";
  begin(BattleType::Storyline, 20003, "-1,900,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
  EXPECT_EQ(battle()->list(0).mh(0).pos(), 1) << "the line-up that comes along fights";
  // The line-up sent with the fight had 900 at index 1. The saved one still has him at index 5, so
  // the other served for that fight alone.
  tom.send(msg::ZhenfaReqMsg());
  EXPECT_EQ(tom.hear<msg::ZhenfaResMsg>()->list(0).position(),
            "-1,0,0,-1,-1,900,0,-1,-1,0,-1,-1,-1,-1,-1,-1");
}

// Whoever watches would take 900 for himself.
TEST_F(BattlesTest, everybodyFightsInTheFigureOfHisLeadSkill) {
  json player = standingAt(20003, {20001, 20002, 20003, 20004, 20005});
  player.update({{"star", 200}, {"roleSkill", 1906}, {"roleHero", 904}});
  play(player);
  begin(BattleType::Storyline, 20003);
  EXPECT_EQ(battle()->list(0).mh(0).id(), 904);
  // The battle with 904 was never ended, yet this begin gets a new one, since it asks for another
  // line-up and skill.
  begin(BattleType::Storyline, 20003,
        "-1,900,0,-1,-1,0,0,-1,-1,0,-1,-1,-1,-1,-1,-1");  // with the first skill
  EXPECT_EQ(battle()->list(0).mh(0).id(), 901);
}

TEST_F(BattlesTest, aWinLeadsOnOnceAndIsKept) {
  play(standingAt(20002, {20001, 20002}));
  begin(BattleType::Storyline, 20002);
  ASSERT_TRUE(battle());
  ask(Ask::EndBattle, {BattleType::Storyline, 20002});
  const auto progress = tom.hear<msg::NextNodesResMsg>();
  ASSERT_TRUE(progress);
  EXPECT_EQ(progress->nodeid(), 20003);
  EXPECT_EQ(progress->currentlyids(), "20003,20004,20005");
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->type(), AwardShowType::Campaign);
  ask(Ask::EndBattle, {BattleType::Storyline, 20002});
  EXPECT_TRUE(isOver()) << "a second report";

  begin(BattleType::Storyline, 20002);
  ASSERT_TRUE(battle());
  ask(Ask::EndBattle, {BattleType::Storyline, 20002});
  EXPECT_TRUE(isOver()) << "an older point";

  ask(Ask::PointReports, {BattleType::Storyline, 20002});
  const auto reports = tom.hear<msg::PveRecordResMsg>();
  ASSERT_EQ(reports->latest_size(), 1) << "one of each player";
  // Both wins are his, so the list has just one of them, while the fastest is the other. Field 3
  // is the key under which a replay is asked for.
  const json first = json::parse(reports->fastest()), latest = json::parse(reports->latest(0));
  EXPECT_EQ(first["0"], "刘备");
  EXPECT_NE(first["3"], latest["3"]);
  msg::IntReqMsg wish;
  wish.set_msgtype(Ask::BattleReport);
  wish.add_strparams(first["3"]);
  tom.send(wish);
  const json report = json::parse(tom.hear<msg::BatReportResMsg>()->json());
  EXPECT_EQ(report["eN"], "20002");
  EXPECT_EQ(report["eHRe"], json::array());
  EXPECT_EQ(report["mH"][0]["str"], 80);
  EXPECT_GT(report["mH"][0]["h"], 0.9);
  wish.set_strparams(0, "1,20002,77");
  tom.send(wish);
  EXPECT_TRUE(refused());
}

TEST_F(BattlesTest, whatAWinHasBroughtIsToldAgainToWhoDidNotHearIt) {
  play(standingAt(20002, {20001, 20002}));
  begin(BattleType::Storyline, 20002);
  ask(Ask::EndBattle, {BattleType::Storyline, 20002});
  const auto brought = tom.hear<msg::PropertiesResMsg>();
  ASSERT_TRUE(brought);
  ask(Ask::EndBattle, {BattleType::Storyline, 20002});
  EXPECT_FALSE(tom.hear<msg::BattleOverResMsg>()->has_brought()) << "he has heard it";
  for (int i = 0; i < 2; ++i) {  // his line may break again
    const auto login = tom.comeBack("tom");
    // A new connection counts as not having heard, so what was won is told again, equal byte for
    // byte, but paid only once: the coins at the next login are the same.
    ask(Ask::EndBattle, {BattleType::Storyline, 20002});
    EXPECT_EQ(tom.hear<msg::BattleOverResMsg>()->brought().SerializeAsString(), brought->SerializeAsString());
    tom.leave();
    EXPECT_EQ(tom.comeBack("tom")->coin(), login->coin()) << "he has it once";
  }
}

// A spell on his souls leaves him few soldiers, who are afraid.
TEST_F(BattlesTest, aLostFightIsOverAndTheNextOneGoesAnotherWay) {
  json player = standingAt(20002, {20001, 20002});
  player["warSouls"] = json::array({{WarSoul::Troops, {{"level", -5}}}, {WarSoul::Attack, {{"level", -9}}}});
  play(player);
  std::set<std::string> fights;
  // Ended or given up, a lost fight is put aside, so the next begin draws a new one and all three
  // differ.
  for (const int end : {Ask::EndBattle, Ask::GiveUpBattle, Ask::EndBattle}) {
    begin(BattleType::Storyline, 20002);
    const auto lost = battle();
    EXPECT_THAT(lost->list(0).mhre(), testing::IsEmpty());
    fights.insert(lost->SerializeAsString());
    ask(end, {BattleType::Storyline, 20002});
    EXPECT_TRUE(isOver());
  }
  EXPECT_EQ(fights.size(), 3u);
  // A loss leaves no report, so after three of them this point still has nothing to watch.
  ask(Ask::PointReports, {BattleType::Storyline, 20002});
  EXPECT_EQ(tom.hear<msg::PveRecordResMsg>()->latest_size(), 0);
}
