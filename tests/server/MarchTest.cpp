/*
 * Lets simulated players march through the campaign and checks that it stays neither too hard nor
 * too easy, by wins, rounds, defeats, days and hoarded goods. Each march returns a road whose
 * storyline lists the stations in order. The fixture names the assets folder first, since marching
 * needs the game's tables.
 */
#include "tools/march/March.h"

#include <gmock/gmock.h>

#include <map>

#include "engine/platform/Files.h"

// Whoever changes enemies, heroes, prices or awards may run into this. tools/campaign-odds tells more.
class MarchTest : public testing::Test {
 protected:
  MarchTest() { readFilesFrom({PROJECT_ROOT "/assets"}); }
  static constexpr int TRIES = 20;
};

TEST_F(MarchTest, theFirstMapsAreForThoseWhoThink) {
  constexpr int LU_BU = 20069, GENTLE = 20006, WALL = 20021;
  constexpr int LORDS = 5;  // who have found different heroes
  std::map<int, double> won;
  for (uint32_t luck = 1; luck <= LORDS; ++luck)
    for (const Station& station : march({.lastMap = 303, .tries = TRIES, .luck = luck}).storyline)
      won[station.point] += station.won / LORDS;
  for (const auto& [point, share] : won) EXPECT_GT(share, point == LU_BU ? 0.3 : 0.9) << point;
  bool isStopped = false;
  for (const Station& station :
       march({.manner = Manner::Careless, .lastMap = 301, .tries = TRIES}).storyline) {
    // Up to GENTLE even a careless player has to win nearly always, but somewhere before WALL he
    // has to fail.
    EXPECT_TRUE(station.point > GENTLE || station.won > 0.9) << station.point;
    if (station.point < WALL && station.won < 0.2) isStopped = true;
  }
  EXPECT_TRUE(isStopped) << "nobody gets far with a closed bag";
}

TEST_F(MarchTest, theLastFightOfTheFirstMapIsRemembered) {
  const Road road = march({.lastMap = 301, .tries = TRIES});
  const Station& last = road.storyline.back();
  EXPECT_GT(last.rounds, 5);
  for (const Station& station : road.storyline) EXPECT_GE(station.soldiers, last.soldiers) << station.point;
}

TEST_F(MarchTest, aLostFightTellsWhatHelps) {
  int defeats = 0;
  for (const Station& station : march({.manner = Manner::Reminded, .lastMap = 301}).storyline) {
    // The last try at a station is the one that was won, so the others are defeats.
    defeats += station.tries - 1;
    EXPECT_EQ(station.day, 1) << station.point;
  }
  EXPECT_THAT(defeats, testing::AllOf(testing::Ge(1), testing::Le(3)));
}

TEST_F(MarchTest, diligenceLeadsToTheEnd) {
  constexpr uint32_t EVEN = 2;  // the luckiest digs up 3200 stones
  int stones = 0, pages = 0;
  const Road road = march({.lastMap = 328, .luck = EVEN, .onLevel = [&](const Lord& lord) {
                             // Keeps the most he ever held, since what is left at the end says
                             // nothing about a pile that was spent.
                             stones = std::max(stones, lord.player.purse.strengthenStone);
                             pages = std::max(pages, lord.player.purse.peach);
                           }});
  EXPECT_LT(stones, 2500) << "they pile up";  // 1300 to 2200, as luck has it
  EXPECT_LT(pages, 150) << "they pile up";
  ASSERT_EQ(road.storyline.size(), 560u);
  for (const Station& station : road.storyline) EXPECT_LE(station.tries, 12) << station.point;
  EXPECT_THAT(road.storyline.back().day, testing::AllOf(testing::Gt(30), testing::Lt(60)));
}
