#include "engine/platform/Time.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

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
  EXPECT_EQ(sinceEpoch(local), 1'000'000'000'000);

  driveWallClock(nullptr);
  EXPECT_GT(wallClock(), 1'600'000'000'000);
}

TEST_F(TimeTest, knowsMomentsBeforeTheEpoch) {
  driveWallClock(nullptr, 0min);
  EXPECT_EQ(localTime(-1).second, 59);
  EXPECT_EQ(localTime(-1).year, 1969);
}

// In Havana the clocks are changed at midnight: one day has none, and another one has two.
TEST_F(TimeTest, countsAsTheSystemDoes) {
  const char* former = std::getenv("TZ");
  const std::string zone = former ? former : "";
  setenv("TZ", "America/Havana", 1);
  tzset();
  for (int hour = 0; hour < 366 * 24; ++hour) {
    std::tm fields{.tm_hour = hour % 24, .tm_mday = 1 + hour / 24, .tm_year = 126, .tm_isdst = -1};
    const int64_t time =
        sinceEpoch({.year = 2026, .month = 1, .day = fields.tm_mday, .hour = fields.tm_hour});
    EXPECT_EQ(time, std::mktime(&fields) * 1000) << hour;
  }
  former ? setenv("TZ", zone.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST_F(TimeTest, findsTheDevicesOwnZoneAgain) {
  LocalTime noon{.year = 2026, .month = 7, .day = 1, .hour = 12};
  EXPECT_EQ(localTime(sinceEpoch(noon)).hour, 12);
}
