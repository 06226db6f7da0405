/*
 * Tests the gold mines in two ways. The fixture holds a world without a server and a Course on it:
 * its tests settle players or lords, send mine requests through ask, move now forward and let goOn
 * bring the world up to that time. The Digging tests go without the fixture and let one lord dig
 * for sixty days, to see that he neither fails nor succeeds too often.
 */
#include "proto/Ask.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/escort/Mines.h"
#include "server/league/League.h"
#include "tests/server/OwnWorld.h"
#include "tests/server/Prepared.h"
#include "tools/march/Digger.h"

using namespace testing;

namespace {

constexpr int64_t PLAYER = 10001;

class MinesWorldTest : public OwnWorld {
 protected:
  MinesWorldTest() {
    dice().seed(1);
    // Their fights in the arena would take long.
    world->shared.at("ladder")->read(R"({"hasAllLords": true})");
  }

  void settlePlayer(int64_t id, int league) {
    Player player = prepared("challenger");
    player.id = id;
    player.name += std::to_string(id);
    player.allegiance.league = league;
    world->settle(std::move(player));
  }
  void ask(int64_t id, const std::vector<int>& params) {
    msg::IntReqMsg ask;
    ask.set_msgtype(Ask::GoldMine);
    ask.mutable_params()->Add(params.begin(), params.end());
    ASSERT_TRUE(world->act("test", [&] { answer(world->session(id), ask); }));
  }
  int coinsOf(int64_t id) const { return world->known(id)->purse.coin; }

  Course course{*world};
};

// Somebody who is as strong as the lords of his level.
void spendSixtyDays(int level, int mine) {
  constexpr int ALL = 1000, DAYS = 60;
  // No fixture has named the folders here, and lords() comes right after.
  readFilesFrom({PROJECT_ROOT "/assets", PROJECT_ROOT "/build/art"});
  std::vector<Player> equals = lords(ALL);
  std::erase_if(equals, [=](const Player& lord) { return lord.level != level; });
  dice().seed(1);
  const Digging digging = dig(equals[equals.size() / 2], mine, DAYS);
  EXPECT_THAT(100.0 * digging.won / digging.fights, AllOf(Ge(45), Le(90)));
  EXPECT_THAT(100.0 * digging.kept / digging.taken, AllOf(Ge(65), Le(95)));
}

}  // namespace

TEST_F(MinesWorldTest, theLeagueThatHoldsItsMineHarvestsMoreEverywhere) {
  constexpr int64_t FELLOW = PLAYER + 1, STRANGER = PLAYER + 2;
  constexpr int LEAGUE = 7;
  settlePlayer(PLAYER, LEAGUE);
  settlePlayer(FELLOW, LEAGUE);
  settlePlayer(STRANGER, 0);
  world->act("test", [&] {
    changeLeagues(*world).all[LEAGUE] = {.number = LEAGUE, .name = "龙虎", .officers = {PLAYER}};
  });
  course.goOn();
  // One reading serves for both: Fellow and Stranger are copies of the same prepared player and
  // have spent nothing yet.
  const int before = coinsOf(FELLOW);
  ask(PLAYER, {MineAction::Occupy, LEAGUE_MINE, 0});
  ask(FELLOW, {MineAction::Occupy, 2, 0});
  ask(STRANGER, {MineAction::Occupy, 2, 1});
  EXPECT_EQ(ownerOfLeagueMine(*world)->name, "龙虎");
  now += 9 * HOUR;  // they have been full for a while
  ask(FELLOW, {MineAction::Harvest, 2});
  ask(STRANGER, {MineAction::Harvest, 2});
  // Both dug in a mine of level 2 for the same time. The league's tenth makes the difference:
  // 40,000 + 4,000.
  EXPECT_EQ(coinsOf(FELLOW), before + 44'000);
  EXPECT_EQ(coinsOf(STRANGER), before + 40'000);
  world->act("test", [&] { world->session(PLAYER).player.allegiance = {}; });
  EXPECT_FALSE(ownerOfLeagueMine(*world)) << "it goes with him";
}

TEST_F(MinesWorldTest, lordsDigWhereTheyBelong) {
  settleLords(1000);
  course.goOn();  // a day is behind them
  std::map<int, int> held;
  for (int hour = 0; hour < 24; ++hour) {
    now += HOUR;
    course.goOn();
    // A new set for each hour, since a lord may well move to another hole later, but may not hold
    // two at once.
    std::set<int64_t> holders;
    for (const MinePlace place : allHoles(*world)) {
      const Player* holder = holderOf(*world, place);
      if (!holder) continue;
      ++held[place.level];
      EXPECT_TRUE(holders.insert(holder->id).second) << "he has two";
      if (place.level == LEAGUE_MINE) {
        EXPECT_GT(holder->level, 70);
      } else {
        // A mine of level 2 thus takes lords from level 14 to 26.
        EXPECT_LE(std::abs(holder->level - 10 * place.level), 6);
      }
    }
  }
  for (const auto& [level, count] : held) {
    // With 5 holes there are 24 * 5 = 120 hours to hold, and 72 of them must have been held.
    const int holes = table<GoldOreInfo>().find(level)->count;
    EXPECT_THAT(100.0 * count / (24 * holes), Ge(60)) << level;
  }
}

TEST(Digging, isWorthTwoVisitsADayAtLevel24) { spendSixtyDays(24, 2); }
TEST(Digging, isWorthThemAtLevel53) { spendSixtyDays(53, 5); }
