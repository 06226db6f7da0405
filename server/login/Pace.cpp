/*
 * Keeps one moment per address, which each allowed call moves on by a pause; a call that would
 * move it more than atOnce_ pauses ahead is refused.
 */
#include "server/login/Pace.h"

#include <algorithm>

#include "engine/platform/Time.h"

bool Pace::allows(const std::string& address) {
  const std::lock_guard lock(mutex_);
  const int64_t now = wallClock(), longest = atOnce_ * pause_;
  // The clock may have been set back, too.
  std::erase_if(rested_, [&](const auto& each) { return each.second <= now || each.second > now + longest; });
  // With 3 at once and a pause of 5, calls at 100 give 105, 110 and 115; a fourth would give 120
  // and is refused.
  const int64_t rested = std::max(now, rested_.contains(address) ? rested_.at(address) : 0) + pause_;
  if (rested > now + longest) return false;
  rested_[address] = rested;
  return true;
}
