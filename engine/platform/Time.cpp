#include "engine/platform/Time.h"

#include <atomic>
#include <cstdlib>
#include <ctime>
#include <utility>

namespace {

std::function<int64_t()> drivenClock;
std::atomic<int64_t> ahead = 0;  // of the device's clock
thread_local std::optional<int64_t> standsAt;
std::optional<std::chrono::minutes> drivenZone;

// As the device has it. Where nobody has set the zone, std::mktime() asks the disk each time whether the
// device has moved, which takes ten times as long as all the rest.
[[maybe_unused]] const int zoneIsSet = setenv("TZ", ":/etc/localtime", false);

std::tm calendar(std::time_t time) {
  std::tm fields{};
  if (drivenZone) {
    time += std::chrono::seconds(*drivenZone).count();
    gmtime_r(&time, &fields);
  } else {
    localtime_r(&time, &fields);
  }
  return fields;
}

int64_t deviceClock() {
  if (drivenClock) return drivenClock();
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<milliseconds>(now).count();
}

}  // namespace

int64_t wallClock() { return standsAt ? *standsAt : deviceClock() + ahead; }

void setWallClock(int64_t now) { ahead = now - deviceClock(); }

TimeStands::TimeStands(int64_t at) : former_(std::exchange(standsAt, at)) {}

TimeStands::~TimeStands() { standsAt = former_; }

LocalTime localTime(int64_t sinceEpoch) {
  std::tm fields = calendar(std::chrono::floor<std::chrono::seconds>(milliseconds(sinceEpoch)).count());
  return {.year = fields.tm_year + 1900,
          .month = fields.tm_mon + 1,
          .day = fields.tm_mday,
          .hour = fields.tm_hour,
          .minute = fields.tm_min,
          .second = fields.tm_sec,
          .weekday = fields.tm_wday};
}

int64_t sinceEpoch(const LocalTime& local) {
  std::tm fields{};
  fields.tm_year = local.year - 1900;
  fields.tm_mon = local.month - 1;
  fields.tm_mday = local.day;
  fields.tm_hour = local.hour;
  fields.tm_min = local.minute;
  fields.tm_sec = local.second;
  fields.tm_isdst = -1;  // the zone knows whether it is summer time
  const std::time_t time =
      drivenZone ? timegm(&fields) - std::chrono::seconds(*drivenZone).count() : std::mktime(&fields);
  return int64_t{time} * 1000;
}

void driveWallClock(std::function<int64_t()> clock, std::optional<std::chrono::minutes> eastOfGreenwich) {
  drivenClock = std::move(clock);
  drivenZone = eastOfGreenwich;
  ahead = 0;
}
