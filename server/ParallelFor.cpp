#include "server/ParallelFor.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <vector>

void parallelFor(size_t count, const std::function<void(size_t)>& work, size_t threads) {
  std::atomic<size_t> next = 0;
  const auto goOn = [&] {
    for (size_t i = next++; i < count; i = next++) work(i);
  };
  std::vector<std::future<void>> others;
  while (others.size() + 1 < std::min(count, threads)) others.push_back(std::async(std::launch::async, goOn));
  goOn();
  for (auto& other : others) other.get();
}
