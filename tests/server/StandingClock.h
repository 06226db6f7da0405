#pragma once

#include <atomic>

#include "engine/platform/Time.h"

// The clock of a test and of its server, at Greenwich: it stands until it is moved. It comes first among the
// test's bases, since no world goes back behind what it has seen.
class StandingClock {
 protected:
  explicit StandingClock(int64_t start) : now(start) {
    driveWallClock([this] { return now.load(); }, std::chrono::minutes(0));
  }
  ~StandingClock() { driveWallClock(nullptr); }

  std::atomic<int64_t> now;
};
