/*
 * Checks which seats getSkillScope() names on a grid of four by four, where the target is counted
 * from 0 but the seats from 1: target 6 is seat 7.
 */
#include "game/battle/SkillScope.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre, testing::ElementsAreArray, testing::IsEmpty, testing::SizeIs;

TEST(SkillScope, coversSeatsAroundItsTargetAndNoneBesideTheGrid) {
  EXPECT_THAT(getSkillScope(SkillScope::Single, 15), ElementsAre(16));
  EXPECT_THAT(getSkillScope(SkillScope::Cross, 0), ElementsAre(1, 2, 5));
  EXPECT_THAT(getSkillScope(SkillScope::Cross, 10), ElementsAre(7, 10, 11, 12, 15));
  EXPECT_THAT(getSkillScope(SkillScope::Row, 6), ElementsAre(5, 6, 7, 8));
  EXPECT_THAT(getSkillScope(SkillScope::Column, 6), ElementsAre(3, 7, 11, 15));
  EXPECT_THAT(getSkillScope(SkillScope::All, 7), SizeIs(16));
  // Seat 5 is at the edge, so seat 4, though next in number, is not beside it.
  EXPECT_THAT(getSkillScope(SkillScope::NineSquare, 4), ElementsAre(1, 2, 5, 6, 9, 10));
  EXPECT_THAT(getSkillScope(SkillScope::Through, 2), ElementsAre(3, 7));
  EXPECT_THAT(getSkillScope(SkillScope::Through, 13), ElementsAre(14));
  // The target comes first here, then the corners in rising order.
  EXPECT_THAT(getSkillScope(SkillScope::X, 5), ElementsAre(6, 1, 3, 9, 11));
  EXPECT_THAT(getSkillScope(SkillScope::X, 12), ElementsAre(13, 10));
  EXPECT_THAT(getSkillScope(SkillScope::AllOthers, 3), IsEmpty());
  EXPECT_THAT(getSkillScope(0, 3), IsEmpty());
  EXPECT_THAT(getSkillScope(11, 3), IsEmpty());
}

}  // namespace
