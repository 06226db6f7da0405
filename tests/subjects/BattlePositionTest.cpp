/*
 * Checks that on all 16 seats both camps stand within the base screen, camp 1 to the right of and
 * below camp 2, and pins one position exactly.
 */
#include "game/battle/BattlePosition.h"

#include <gtest/gtest.h>

#include "engine/scene/Stage.h"
#include "tests/TestFolder.h"

namespace {

TEST(BattlePosition, theCampsFaceEachOtherOnTheScreen) {
  TestFolder folder;
  const Rect screen{0, 0, Stage::BASE_WIDTH, Stage::BASE_HEIGHT};
  for (int seat = 1; seat <= 16; ++seat) {
    Point ours = battlePosition(1, seat), theirs = battlePosition(2, seat);
    EXPECT_TRUE(screen.contains(ours) && screen.contains(theirs)) << seat;
    EXPECT_GT(ours.x, theirs.x) << seat;
    EXPECT_GT(ours.y, theirs.y) << seat;
  }
  EXPECT_EQ(battlePosition(1, 16), (Point{581, 399}));
}

}  // namespace
