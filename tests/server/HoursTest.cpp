/*
 * Checks on both sides of midnight and of each beginning that nextOf() and lastOf() find the
 * neighbouring boss hours.
 */
#include "server/Hours.h"

#include <gtest/gtest.h>

#include "engine/platform/Time.h"

using namespace Hours;

TEST(HoursTest, reachIntoTheDaysAround) {
  constexpr int64_t MIDNIGHT_OF_NEW_YEAR = 1'798'761'600'000;
  // Without an offset the days begin at midnight UTC, which the constant above is. The call at the
  // end undoes this for other tests.
  driveWallClock(nullptr, 0min);
  const struct {
    int now, next, last;  // minutes since that midnight
  } cases[] = {
      {0, 750, -300},                       // 12:30, and 19:00 of the old year
      {749, 750, -300},  {750, 1140, 750},  // it begins just now
      {1139, 1140, 750}, {1140, 1440 + 750, 1140}, {1439, 1440 + 750, 1140},
  };
  for (const auto& [now, next, last] : cases) {
    const auto since = [](int64_t time) { return (time - MIDNIGHT_OF_NEW_YEAR) / MINUTE; };
    EXPECT_EQ(since(nextOf(BOSS, MIDNIGHT_OF_NEW_YEAR + now * MINUTE)), next) << now;
    EXPECT_EQ(since(lastOf(BOSS, MIDNIGHT_OF_NEW_YEAR + now * MINUTE)), last) << now;
  }
  driveWallClock(nullptr);
}
