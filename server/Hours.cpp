/*
 * Finds the nearest of some daily hours on either side of a moment, by trying each on that day and
 * on the neighbouring one.
 */
#include "server/Hours.h"

#include <algorithm>
#include <limits>

#include "engine/platform/Time.h"

namespace {

// On the day that begins or has begun so many days later.
int64_t timeOf(Hours::Hour hour, LocalTime day, int later) {
  day.day += later;
  day.hour = static_cast<int>(hour.count() / 60);
  day.minute = static_cast<int>(hour.count() % 60);
  day.second = 0;
  return sinceEpoch(day);
}

}  // namespace

// Strictly after: with 12:30 and 19:00, asking at 19:00 gives 12:30 tomorrow. Without hours it is
// the largest int64_t.
int64_t Hours::nextOf(std::span<const Hour> hours, int64_t after) {
  const LocalTime day = localTime(after);
  int64_t next = std::numeric_limits<int64_t>::max();
  for (const Hour hour : hours)
    for (const int later : {0, 1})
      if (const int64_t time = timeOf(hour, day, later); time > after) next = std::min(next, time);
  return next;
}

// The moment itself counts here; without hours it is 0.
int64_t Hours::lastOf(std::span<const Hour> hours, int64_t until) {
  const LocalTime day = localTime(until);
  int64_t last = 0;
  for (const Hour hour : hours)
    for (const int later : {0, -1})
      if (const int64_t time = timeOf(hour, day, later); time <= until) last = std::max(last, time);
  return last;
}
