/*
 * Checks that sums, differences and products of Bounded stop at the ends of its number type
 * instead of overflowing.
 */
#include "game/core/Bounded.h"

#include <gtest/gtest.h>

#include <cstdint>

TEST(Bounded, StaysAtTheEndsOfItsRange) {
  constexpr int LEAST = std::numeric_limits<int>::min(), MOST = std::numeric_limits<int>::max();
  constexpr int64_t FAR = std::numeric_limits<int64_t>::max();
  EXPECT_EQ(Bounded(5) + 3 - 2, 6);
  EXPECT_EQ(Bounded(5) * -3, -15);
  EXPECT_EQ(Bounded(MOST) + 1, MOST);
  EXPECT_EQ(Bounded(LEAST) + -1, LEAST);
  EXPECT_EQ(Bounded(LEAST) - 1, LEAST);
  // The true result is 2147483648, one more than MOST, so subtracting can't be done by negating
  // the operand first.
  EXPECT_EQ(Bounded(0) - LEAST, MOST);
  EXPECT_EQ(Bounded(MOST) * MOST * 25, MOST);
  EXPECT_EQ(Bounded(LEAST) * 2, LEAST);
  EXPECT_EQ(Bounded(LEAST) * LEAST, MOST);
  EXPECT_EQ(Bounded(-7) + FAR, MOST) << "what is added can be larger than it can ever be";
  EXPECT_EQ(Bounded(FAR) + 1, FAR);
}
