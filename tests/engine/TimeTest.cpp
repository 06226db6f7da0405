/*
 * Checks the wall clock and the conversion between moments in milliseconds and local calendar
 * time, with a driven clock, fixed offsets and a zone that has summer time. The driven clock
 * outlives a test, so the fixture resets it after each.
 */
#include "engine/platform/Time.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>
#include <string>

namespace {

class TimeTest : public testing::Test {
 protected:
  void TearDown() override { driveWallClock(nullptr); }
};

}  // namespace

TEST_F(TimeTest, canBeDriven) {
  driveWallClock([] { return int64_t{1'000'000'000'123}; }, 8h);
  EXPECT_EQ(wallClock(), 1'000'000'000'123);
  LocalTime local = localTime(wallClock());
  EXPECT_EQ(local.year, 2001);
  EXPECT_EQ(local.month, 9);
  EXPECT_EQ(local.day, 9);
  EXPECT_EQ(local.hour, 9);  // 01:46:40 in Greenwich
  EXPECT_EQ(local.minute, 46);
  EXPECT_EQ(local.second, 40);
  EXPECT_EQ(local.weekday, 0);
  // LocalTime goes down to seconds, so the 123 milliseconds are lost on the way back.
  EXPECT_EQ(sinceEpoch(local), 1'000'000'000'000);

  driveWallClock(nullptr);
  EXPECT_GT(wallClock(), 1'600'000'000'000);
}

TEST_F(TimeTest, knowsMomentsBeforeTheEpoch) {
  driveWallClock(nullptr, 0min);
  // Division must round down here: rounding towards zero would make -1 the epoch itself.
  EXPECT_EQ(localTime(-1).second, 59);
  EXPECT_EQ(localTime(-1).year, 1969);
}

// In Havana the clocks are changed at midnight: in 2026 the 8th of March has none, and the 1st of November
// has two.
TEST_F(TimeTest, knowsSummerTime) {
  const std::string former = std::getenv("TZ");
  setenv("TZ", "America/Havana", true);
  const auto hours = [](int month, int day, int hour) {
    const int64_t midnight = sinceEpoch({.year = 2026, .month = month, .day = day});
    return (sinceEpoch({.year = 2026, .month = month, .day = day, .hour = hour}) - midnight) / HOUR;
  };
  EXPECT_EQ(sinceEpoch({.year = 2026, .month = 1, .day = 1}), 1'767'243'600'000);
  EXPECT_EQ(hours(3, 7, 24), 24);
  EXPECT_EQ(hours(3, 7, 25), 24) << "one o'clock is the first hour of that day";
  EXPECT_EQ(hours(7, 1, 24), 24);
  // Hour 48 is midnight of the 2nd of November: 24 hours of October and 25 of the long day.
  EXPECT_EQ(hours(10, 31, 48), 49);
  setenv("TZ", former.c_str(), true);
  tzset();
}

TEST_F(TimeTest, findsTheDevicesOwnZoneAgain) {
  LocalTime noon{.year = 2026, .month = 7, .day = 1, .hour = 12};
  EXPECT_EQ(localTime(sinceEpoch(noon)).hour, 12);
}
