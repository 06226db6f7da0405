/*
 * Hands server messages to the trial, merit, palace and world boss models and checks the state and
 * the events that come out, with no screen involved. A test names the events it cares about with
 * `note`, delivers a message with `handle`, and then reads `heard` and the model. The trial tests
 * begin from one shared message, `ladder()`, and change single fields of it. The world boss tests
 * run on a clock of their own, which moves only when `pass` is called.
 */
#include "engine/platform/Time.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/formation/FormationModel.h"
#include "game/player/UserModel.h"
#include "game/training/DiGongModel.h"
#include "game/training/GongxunModel.h"
#include "game/training/TrainingModel.h"
#include "game/training/WorldBossModel.h"
#include "game/ui/Badges.h"
#include "proto/Battle.h"
#include "proto/Palace.h"
#include "proto/campaign.pb.h"
#include "proto/contest.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class TrainingTest : public Playing {
 protected:
  TrainingModel& training = model<TrainingModel>();

  // The third level of five, at its second point.
  static msg::TrialResMsg ladder() {
    // Node ids count from 1, so node 2 is index 1. The one saved enemy has to be cleared by tests
    // that want an unfought level.
    msg::TrialResMsg state;
    state.set_level(30);
    state.set_chapterids("1,2,3,4,5");
    state.set_nowchapterid(3);
    state.set_nownodeid(2);
    state.set_bossnodeid(99);
    state.set_energy(7);
    msg::BatDataSaveResMsg& enemy = *state.add_batdata();
    enemy.set_heroid(1267);
    enemy.set_hp(40);
    enemy.set_position(9);
    return state;
  }

  std::vector<TrainingLvVo::State> states() const {
    std::vector<TrainingLvVo::State> all;
    for (const TrainingLvVo& level : training.lvVos()) all.push_back(level.state);
    return all;
  }
};

class WorldBossTest : public Playing {
 protected:
  // Wall clock and server time start at the same moment, so a countdown can be reckoned in exact
  // milliseconds.
  WorldBossTest() {
    driveWallClock([this] { return now; });
    setServerTime(now);
  }
  // The clock's function holds `this`; left in place, it would read a fixture that is gone.
  ~WorldBossTest() override { driveWallClock({}); }

  // The time must move before the event goes out, since listeners compare against the new time.
  void pass(int64_t ms) {
    now += ms;
    emit(TimeUpdate{});
  }

  int64_t now = 1'000'000;
  WorldBossModel& boss = model<WorldBossModel>();
};

}  // namespace

TEST_F(TrainingTest, theLadderIsClimbedLevelByLevel) {
  using State = TrainingLvVo::State;
  note<RefreshBadge, UpdateEnergy, UpdateLvs>();
  handle(ladder());
  EXPECT_THAT(heard, ElementsAre("RefreshBadge", "UpdateEnergy", "UpdateLvs"));
  EXPECT_THAT(states(), ElementsAre(State::Closed, State::Closed, State::Open, State::Locked, State::Locked));
  // From level 30 the fifth entry comes to 38, and its exp to 38 * 38 * 25 = 36100.
  EXPECT_EQ(training.lvVos()[4].level, 38);
  EXPECT_EQ(training.lvVos()[4].exp, 38 * 38 * 25);
  EXPECT_EQ(training.nowLvVo()->lvNum, 3);
  EXPECT_EQ(training.nowNodeIndex(3), 1);
  EXPECT_EQ(training.nowNodeIndex(1), -1);

  // No message follows, so the states are worked out from `nowNodeId` whenever they are read. At
  // the boss every level lies behind him.
  training.nowNodeId = training.bossNodeId;
  EXPECT_THAT(states(), Each(State::Closed));
}

TEST_F(TrainingTest, whoHasWonKeepsHisLosses) {
  constexpr int POINT = 1;  // 耒阳县吏 has two soldiers 1339
  // Starts the fight anew on each call and reads hit points by position; the map keeps the seats
  // in order for ElementsAre.
  const auto soldiers = [&] {
    training.battle(POINT, 30);
    std::map<int, int> soldiers;
    for (const FormationVo& enemy : model<FormationModel>().fight.enemies)
      soldiers[enemy.position] = enemy.hp;
    return soldiers;
  };
  msg::TrialResMsg state = ladder();
  state.clear_batdata();
  handle(state);
  const auto fresh = soldiers();
  EXPECT_THAT(fresh, ElementsAre(testing::Key(2), testing::Key(10), testing::Key(11)));
  // Saved seats are one lower than positions in the fight: 9 becomes 10 and 10 becomes 11. The
  // hero id is the same for both, so only the seat tells them apart. The enemy at position 2 is
  // not in the saved list and therefore counts as fallen.
  for (const auto& [seat, hp] : {std::pair(9, 40), std::pair(10, 200)}) {
    msg::BatDataSaveResMsg& enemy = *state.add_batdata();
    enemy.set_heroid(1339);
    enemy.set_position(seat);
    enemy.set_hp(hp);
  }
  handle(state);
  EXPECT_THAT(soldiers(), ElementsAre(Pair(10, 40), Pair(11, 200)));
  training.nowNodeId = training.bossNodeId;
  EXPECT_EQ(soldiers(), fresh) << "the boss is always fresh";
}

TEST_F(TrainingTest, aPassedLadderHasNoNextFight) {
  // The message still names chapter 3 and node 2, but `passed` outweighs them.
  msg::TrialResMsg passed = ladder();
  passed.set_passed(1);
  handle(passed);
  EXPECT_EQ(training.nowNodeId, 0);
}

TEST_F(TrainingTest, theMeritFieldReadsItsPlaces) {
  msg::SkyGodResMsg field;
  field.set_level(10);
  // Zero, empty and unreadable entries are skipped but still take up a position: 12 stands third
  // and 7 sixth. Only three places are set, yet five come out, with the center last.
  field.set_lefttop("0,0,12,,x,7");
  field.set_leftdown("0,0,0");
  field.set_center("5");
  handle(field);
  const auto& places = model<GongxunModel>().pointInfos;
  ASSERT_EQ(places.size(), 5);
  ASSERT_EQ(places[0].enemies.size(), 2);
  EXPECT_EQ(places[0].enemies[0].position, 3);
  EXPECT_EQ(places[0].enemies[1].position, 6);
  EXPECT_THAT(places[1].enemies, IsEmpty());
  EXPECT_TRUE(places[4].isBoss);
  EXPECT_EQ(places[4].pointLevel, 15);
}

TEST_F(TrainingTest, palaceBoxesKeepTheirState) {
  DiGongModel& palace = model<DiGongModel>();
  msg::TempleResMsg state;
  state.set_passlevel(21);
  // States are read both as numbers and as strings. The broken text that follows must leave these
  // boxes as they are.
  state.set_boxes(R"({"10":1,"20":"0"})");
  handle(state);
  state.set_boxes("{");
  handle(state);
  EXPECT_EQ(palace.canBoxState(10), PalaceBox::Opened);
  EXPECT_EQ(palace.canBoxState(20), PalaceBox::CanOpen);
  EXPECT_EQ(palace.canBoxState(21), PalaceBox::OutOfReach);
}

TEST_F(WorldBossTest, comesBackWhenItsTimeHasCome) {
  note<WorldBossUpdate, BossHpRes, Reborn>();
  msg::WorldBossHpResMsg beaten;
  beaten.set_bossmaxhp(1000);
  beaten.set_next(now + MINUTE);
  handle(beaten);
  EXPECT_EQ(boss.getBossRebornLastTime(), MINUTE);
  // One second short of the minute nothing happens; the next 1000 ms reach it exactly.
  pass(59'000);
  EXPECT_THAT(heard, ElementsAre("WorldBossUpdate", "BossHpRes"));
  pass(1000);
  EXPECT_THAT(heard, ElementsAre("WorldBossUpdate", "BossHpRes", "Reborn"));
  EXPECT_EQ(boss.rebornBuffTime, 0);

  heard.clear();
  // `next` now equals the present time, so the rebirth is told while the message is still being
  // handled, before the other two events.
  handle(beaten);
  EXPECT_THAT(heard, ElementsAre("Reborn", "WorldBossUpdate", "BossHpRes")) << "that time is past";
}

TEST_F(WorldBossTest, ranksByDamage) {
  model<UserModel>().userVo.name = "赵云";
  msg::WorldBossRankResMsg ranking;
  // Sent in the wrong order on purpose: the list must come out by id. The user is given only a
  // name here, and by it his rank is found.
  for (const auto& [id, name] : {std::pair{2, "赵云"}, {1, "关羽"}}) {
    ranking.add_players()->set_id(id);
    ranking.mutable_players()->rbegin()->set_name(name);
  }
  handle(ranking);
  EXPECT_EQ(boss.userRank, 2);
  EXPECT_EQ(boss.rankVos[0].name, "关羽");
  handle(msg::WorldBossRankResMsg());
  EXPECT_EQ(boss.userRank, 0);
  EXPECT_TRUE(boss.rankVos.empty()) << "he has come anew";
}

TEST_F(WorldBossTest, everyLevelHasABoss) {
  // Even a level this high must yield one enemy with seats open to him, and his hit points come
  // from `bossMaxHp`.
  boss.bossLv = 1'000'000;
  boss.bossMaxHp = 500;
  boss.battle();
  const Fight& fight = model<FormationModel>().fight;
  EXPECT_EQ(fight.type, BattleType::WorldBoss);
  ASSERT_EQ(fight.enemies.size(), 1);
  EXPECT_EQ(fight.enemies[0].hp, 500);
  EXPECT_NE(fight.enemyLineUp().openSeats(), 0);
}
