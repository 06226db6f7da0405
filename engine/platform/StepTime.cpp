/*
 * Measures steps by the processor time of the calling thread, so waiting does not count, and keeps
 * the longest until asked.
 */
#include "engine/platform/StepTime.h"

#include <time.h>

#include <algorithm>
#include <utility>

namespace {

double began = 0, longest = 0;

}  // namespace

double workedMs() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

void nextStep() {
  const double now = workedMs();
  // One step's end begins the next: from 10 to 14 counts 4, and `began` becomes 14.
  longest = std::max(longest, now - std::exchange(began, now));
}

StepTimer::StepTimer() { began = workedMs(); }
StepTimer::~StepTimer() { nextStep(); }

double takeLongestStep() { return std::exchange(longest, 0); }
