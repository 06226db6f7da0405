#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <optional>

using std::chrono::milliseconds;
using namespace std::chrono_literals;

// The wall clock of the device, in milliseconds since 1970. For what moves on screen use a Clock.
int64_t wallClock();

struct LocalTime {
  int year, month, day;  // month and day from 1
  int hour, minute, second;
  int weekday;  // 0 is Sunday
};

// In the device's time zone.
LocalTime localTime(int64_t sinceEpoch);
int64_t sinceEpoch(const LocalTime& local);

// For tests: a clock and a time zone of their own, until given nothing again.
void driveWallClock(std::function<int64_t()> clock, std::optional<std::chrono::minutes> eastOfGreenwich = {});
