/*
 * Keeps the wall time in memory that stays common to both programs after a fork, and moves it on
 * by what the stage's steady clock gains from frame to frame.
 */
#include "tests/monkey/SharedClock.h"

#include <sys/mman.h>

#include <cmath>
#include <new>
#include <stdexcept>
#include <utility>

#include "engine/platform/Time.h"

namespace {

using Time = std::atomic<int64_t>;

Time& sharedTime(int64_t start) {
  void* memory = mmap(nullptr, sizeof(Time), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::runtime_error("there is no memory for a clock");
  return *new (memory) Time(start);
}

}  // namespace

SharedClock::SharedClock(int64_t start) : now_(sharedTime(start)) {
  driveWallClock([&now = now_] { return now.load(); });
}

void SharedClock::goWith(Stage& stage) {
  stage.steadyClock().onFrame(stage, [this, &clock = stage.steadyClock()] {
    // Totals are rounded, not steps, so fractions don't get lost: 16.7 and then 33.3 give 17 and
    // 16. passed_ moves on even while the clock stands, or it would leap afterwards.
    const int64_t passed = std::llround(clock.now()), step = passed - std::exchange(passed_, passed);
    if (!stands_) now_ += step;
  });
}
