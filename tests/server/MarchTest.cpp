#include "tools/march/March.h"

#include <gmock/gmock.h>

#include "engine/platform/Files.h"

// Whoever changes enemies, heroes or what makes them stronger may run into this. tools/campaign-odds tells
// more.
TEST(March, theFirstMapsAreForThoseWhoThink) {
  readFilesFrom({PROJECT_ROOT "/assets"});
  constexpr int LU_BU = 20069, GENTLE = 20006, WALL = 20021, TRIES = 20;
  for (const Station& station : marchThroughStoryline(Habit::Diligent, 303, TRIES))
    EXPECT_GT(station.won, station.point == LU_BU ? 0.5 : 0.9) << station.point;
  bool isStopped = false;
  for (const Station& station : marchThroughStoryline(Habit::Careless, 301, TRIES)) {
    EXPECT_TRUE(station.point > GENTLE || station.won > 0.9) << station.point;
    if (station.point < WALL && station.won < 0.2) isStopped = true;
  }
  EXPECT_TRUE(isStopped) << "nobody gets far with a closed bag";
}
