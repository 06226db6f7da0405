/*
 * Plays the training ladder on a running server and checks what the client is told. A test writes
 * a player file with a chosen ladder, opens the server on it and comes back as tom; what he then
 * hears is kept in state, which names the node for the next fight. So a test must hear a new state
 * after a fight before it can fight on. The clock stands until a test moves it. The last test
 * needs no server and lets the lords climb by themselves.
 */
#include <atomic>
#include <map>

#include "engine/platform/Time.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/campaign.pb.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"
#include "proto/welfare.pb.h"
#include "server/Dice.h"
#include "server/Lords.h"
#include "server/training/Training.h"
#include "server/welfare/DailyQuests.h"
#include "tests/server/Fighting.h"
#include "tests/server/Prepared.h"
#include "tests/server/StandingClock.h"
#include "tools/march/Climb.h"

using namespace testing;

namespace {

constexpr int64_t NOON = 1'766'577'600'000;  // 24 December 2025 at Greenwich

class TrainingTest : protected StandingClock, public Fighting {
 protected:
  TrainingTest() : StandingClock(NOON) {}

  // A ladder with chapters gets the date of NOON, so the server goes on with it. Without chapters
  // the date is 0, and the player is dealt his first ladder.
  void playAs(const std::string& name, Training has = {}) {
    Player player = prepared(name);
    has.date = has.chapters.empty() ? 0 : 20251224;
    has.playerLevel = player.level;
    player.training = std::move(has);
    playWith(std::move(player));
  }
  // Playing::playAs runs for the first player only; later ones just replace him in the same file.
  // The server must be gone before the file is written, or it would still hold the former player,
  // and the id has to be the one in the file's name.
  void playWith(Player player) {
    if (!isKnown_) Playing::playAs(player);
    isKnown_ = true;
    player.id = 10001;
    server.reset();
    ASSERT_TRUE(writeWhole(folder / "players/10001.json", written(player)));
    open();
    comeBack();
  }
  // Three nodes make a chapter, and won counts nodes from the start: 0 stands at node 1 in chapter
  // 3, 3 at node 4 in chapter 4, 15 before the boss, and 16 is the whole ladder.
  static Training ladderOf(int level, int won = 0) {
    return {.level = level, .chapters = {3, 4, 5, 6, 7, 8}, .won = won};
  }
  void comeBack() {
    ASSERT_TRUE(tom.arriveAgain("tom"));
    hearState();
  }

  void hearState() {
    const auto told = tom.hear<msg::TrialResMsg>();
    ASSERT_TRUE(told);
    state = *told;
  }
  void fight() {
    begin(BattleType::Training, state.nownodeid());
    const auto fought = battle();
    ASSERT_TRUE(fought);
    course = fought->list(0);
  }

  static int timesTrained(const msg::DailyQuestResMsg& told) {
    for (const msg::DailyQuest& quest : told.quests())
      for (const msg::DailyAction& action : quest.actions())
        if (action.actionid() == DailyAction::Train) return action.nowcount();
    return -1;
  }

  msg::TrialResMsg state;
  msg::OnceBattleRes course;

 private:
  bool isKnown_ = false;
};

}  // namespace

TEST_F(TrainingTest, theFirstLadderBeginsAtThePlayersLevel) {
  playAs("besieger");
  EXPECT_EQ(state.level(), 12);
  EXPECT_EQ(state.energy(), 10);
  EXPECT_EQ(state.passed(), 0);
  const std::string first = state.chapterids();
  EXPECT_EQ(std::ranges::count(first, ','), 4);
  EXPECT_TRUE(first.starts_with(std::to_string(state.nowchapterid()) + ","));
  comeBack();
  EXPECT_EQ(state.chapterids(), first) << "it is the same all day";
}

TEST_F(TrainingTest, awardsComeWithTheFight) {
  playAs("champion", ladderOf(13));
  // These are 10, 40 and 50 per cent: 422.5 counts as 422, 1690 is even, and 4225 - 422 - 1690
  // leaves 2113 for the third.
  const int exp[] = {422, 1690, 2113};  // 4225 together, as the card says
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(state.nownodeid(), i + 1);
    fight();
    const auto quests = tom.hear<msg::DailyQuestResMsg>();
    EXPECT_EQ(timesTrained(*quests), i + 1);
    const auto award = tom.hear<msg::PropertiesResMsg>();
    ASSERT_TRUE(award) << "after the battle";
    EXPECT_EQ(award->type(), AwardShowType::Training);
    EXPECT_EQ(award->exp(), exp[i]);
    hearState();
    EXPECT_EQ(state.energy(), 9 - i);
  }
  EXPECT_EQ(state.nowchapterid(), 4);
  // A fight counts from its beginning, not from the client's word that it is over. Node 5 is next
  // before EndBattle is sent, and EndBattle moves him no further.
  fight();  // and the wire is cut while he watches
  comeBack();
  EXPECT_EQ(state.nownodeid(), 5);
  ask(Ask::EndBattle, {BattleType::Training, 4});
  EXPECT_TRUE(isOver());
  comeBack();
  EXPECT_EQ(state.nownodeid(), 5) << "it has counted";
  begin(BattleType::Training, 4);
  hearState();
  EXPECT_TRUE(refused()) << "he lies there";
}

TEST_F(TrainingTest, whoeverIsBackAtOnceReadsHowHisFightWent) {
  const auto reads = [this] {
    const auto notices = tom.hear<msg::NoticeResMsg>();
    return std::ranges::count(notices->list(), "演武战报：您胜了，奖励已到手。", &msg::NoticeInfo::content);
  };
  playAs("champion", ladderOf(13));
  fight();
  comeBack();
  EXPECT_EQ(reads(), 1);
  fight();
  now += 2 * MINUTE;
  comeBack();
  EXPECT_EQ(reads(), 0) << "he has seen it";
}

TEST_F(TrainingTest, whoHasWonKeepsHisLosses) {
  playAs("besieger", ladderOf(60));
  fight();
  hearState();
  EXPECT_EQ(state.nownodeid(), 1);
  EXPECT_EQ(state.energy(), 9);
  // Soldiers by position. Whole maps are compared, so a position that is missing on one side fails
  // as surely as a wrong number.
  std::map<int, int> left, told;
  for (const msg::Hero& enemy : course.ehre()) left[enemy.pos()] = enemy.hp();
  for (const msg::BatDataSaveResMsg& enemy : state.batdata()) told[enemy.position()] = enemy.hp();
  ASSERT_FALSE(left.empty());
  EXPECT_EQ(told, left);
  fight();
  std::map<int, int> begin;
  for (const msg::Hero& enemy : course.eh()) begin[enemy.pos()] = enemy.hp();
  EXPECT_EQ(begin, left);
}

TEST_F(TrainingTest, whoStandsWhereNobodyDoesAnyMoreIsBeaten) {
  Training before = ladderOf(13);
  before.soldiersLeft = {{15, 100}};
  playAs("champion", before);
  EXPECT_EQ(state.nownodeid(), 2);
  EXPECT_EQ(state.energy(), 10);
  EXPECT_EQ(tom.arriveAgain("tom")->exp(), prepared("champion").exp + 422);
}

TEST_F(TrainingTest, theBossIsFreshCostsNoEnergyAndBringsCoins) {
  Training atBoss = ladderOf(12, 15);
  atBoss.energy = 0;
  playAs("champion", atBoss);
  EXPECT_EQ(state.nownodeid(), state.bossnodeid());
  fight();
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 12'000);
  hearState();
  EXPECT_EQ(state.passed(), 1);

  // playAs took a copy, so atBoss still has 15 wins and no energy. At level 90 he loses, and an
  // empty batdata means that the boss keeps no losses, unlike the enemies of a common node.
  atBoss.level = 90;
  playAs("besieger", atBoss);
  fight();
  hearState();
  EXPECT_EQ(state.batdata_size(), 0);
  EXPECT_EQ(state.energy(), 0);
}

TEST_F(TrainingTest, withoutEnergyNobodyFights) {
  Training tired = ladderOf(12);
  tired.energy = 0;
  playAs("besieger", tired);
  begin(BattleType::Training, state.nownodeid());
  EXPECT_TRUE(refused());
}

TEST_F(TrainingTest, energyComesTwiceADay) {
  playAs("besieger");
  now = NOON + 2 * HOUR;
  hearState();
  EXPECT_EQ(state.energy(), 20);
  now += 15 * HOUR;  // past midnight, and five
  // The jump from 14:00 to 05:00 crosses midnight as well, so a state with another energy may come
  // first; the loop hears on until it is 20.
  hearState();
  while (state.energy() != 20) hearState();
  server.reset();
  now += 9 * HOUR;
  open();
  comeBack();
  EXPECT_EQ(state.energy(), 20) << "there is no more room";
}

TEST_F(TrainingTest, energyIsForSale) {
  playAs("besieger");
  ask(Ask::BuyTrainingEnergy, {});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -20);
  hearState();
  EXPECT_EQ(state.energy(), 20);
  ask(Ask::BuyTrainingEnergy, {});
  EXPECT_TRUE(refused()) << "he has enough";
}

TEST_F(TrainingTest, aLevelIsPassedAtOnce) {
  playAs("champion", ladderOf(20, 1));
  ask(Ask::PassTraining, {3});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->exp(), 9000);  // but for the tenth of the first
  hearState();
  // One node of chapter 3 was won before, and passing the other two takes 3. All of chapter 4
  // takes 4, so 10 - 3 - 4 leaves 3.
  EXPECT_EQ(state.energy(), 7);
  EXPECT_EQ(state.nownodeid(), 4);
  ask(Ask::PassTraining, {3});
  EXPECT_TRUE(refused()) << "the second tap";
  ask(Ask::PassTraining, {4});
  hearState();
  EXPECT_EQ(state.energy(), 3);
  ask(Ask::PassTraining, {5});
  EXPECT_TRUE(refused()) << "it would take four";

  playAs("challenger", ladderOf(20));
  ask(Ask::PassTraining, {3});
  EXPECT_TRUE(refused()) << "VIP 1";
}

TEST_F(TrainingTest, midnightBringsAnotherLadder) {
  struct Case {
    int level, playerLevel, won, next;
  };
  // No win keeps the level, all 16 raise it by one, and 4 lower it by one, though not below 1.
  // Levels that the player has gained come on top: from 10 to 12 makes 12 + 1 + 2 = 15. For a
  // player of level 12 a ladder of 21 rises no further.
  constexpr Case CASES[] = {{12, 12, 0, 12},  {12, 12, 16, 13}, {12, 12, 4, 11},
                            {12, 10, 16, 15}, {1, 12, 4, 1},    {21, 12, 16, 21}};
  for (const Case& each : CASES) {
    Player player = prepared("besieger");
    player.training = ladderOf(each.level, each.won);
    player.training.date = 20251223;
    player.training.playerLevel = each.playerLevel;
    playWith(std::move(player));
    EXPECT_EQ(state.level(), each.next) << each.level << " won " << each.won;
    EXPECT_EQ(state.passed(), 0);
  }
}

TEST_F(TrainingTest, lordsPassTheirFirstLadder) {
  constexpr int TRIES = 4, OF_A_DAY = 20;
  server.reset();  // which has a world of its own
  SilentClient client;
  dice().seed(1);
  int passed = 0, ladders = 0;
  for (const Player& lord : lords(1000)) {
    if (lord.level < 30 || lord.level % 10) continue;
    for (int i = 0; i < TRIES; ++i, ++ladders) {
      client.player = lord;
      beginDay(client.player);
      // Set after beginDay, so that the climb has these 20 whatever the new day gave.
      client.player.training = {.energy = OF_A_DAY};
      for (int fights = 0; fights < 2 * OF_A_DAY && climb(client); ++fights) {
      }
      passed += !nextStep(client.player).point;
    }
  }
  // Without this, a list in which no lord fits would pass with 0 of 0.
  EXPECT_GT(ladders, 100);
  EXPECT_GE(passed, ladders * 95 / 100);
}
