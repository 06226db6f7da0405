#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <optional>

using std::chrono::milliseconds;
using namespace std::chrono_literals;

inline constexpr int64_t SECOND = 1000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;  // in ms

// The wall clock, in milliseconds since 1970: the device's, unless this program has set its own. For what
// moves on screen use a Clock.
int64_t wallClock();
void setWallClock(int64_t now);  // it runs on from there

// As long as it lives, the wall clock of this thread stands at that time.
class TimeStands {
 public:
  explicit TimeStands(int64_t at);
  ~TimeStands();
  TimeStands(const TimeStands&) = delete;
  TimeStands& operator=(const TimeStands&) = delete;

 private:
  std::optional<int64_t> former_;
};

struct LocalTime {
  int year, month, day;  // month and day from 1
  int hour, minute, second;
  int weekday;  // 0 is Sunday
};

// In the device's time zone.
LocalTime localTime(int64_t sinceEpoch);
int64_t sinceEpoch(const LocalTime& local);

// For tests: a clock and a time zone of their own, until given nothing again. What was set before is
// forgotten.
void driveWallClock(std::function<int64_t()> clock, std::optional<std::chrono::minutes> eastOfGreenwich = {});
