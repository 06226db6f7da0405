/*
 * Spreads numbered work over threads that draw the next number from one shared counter.
 */
#include "server/ParallelFor.h"

#include <algorithm>
#include <atomic>
#include <system_error>
#include <vector>

std::future<void> onItsOwnThread(const std::function<void()>& work) {
  try {
    return std::async(std::launch::async, work);
  } catch (const std::system_error&) {
    return {};
  }
}

void parallelFor(size_t count, const std::function<void(size_t)>& work, size_t threads) {
  std::atomic<size_t> next = 0;
  const auto goOn = [&] {
    for (size_t i = next++; i < count; i = next++) work(i);
  };
  std::vector<std::future<void>> others;
  // The caller is one of the threads: 3 pieces and 8 threads start 2 others.
  while (others.size() + 1 < std::min(count, threads)) {
    std::future<void> another = onItsOwnThread(goOn);
    if (!another.valid()) break;
    others.push_back(std::move(another));
  }
  // Should this throw, the futures' destructors still wait, so next outlives its users.
  goOn();
  for (auto& other : others) other.get();
}
