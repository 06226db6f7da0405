/*
 * Runs tasks on its own threads, ordered by how many from the same address were waiting when they
 * came: the first from one address goes before the second from another, even if it came later.
 */
#include "server/login/PasswordQueue.h"

#include <algorithm>

#include "engine/Owner.h"

PasswordQueue::~PasswordQueue() {
  threads_.stop();
  threads_.join();
}

bool PasswordQueue::add(const std::string& address, std::function<void()> task) {
  const std::lock_guard lock(mutex_);
  const auto before =
      std::ranges::count_if(waiting_, [&](const auto& other) { return other.second.address == address; });
  if (before >= most_) return false;
  waiting_[{before, ++latest_}] = {address, std::move(task)};
  asio::post(threads_, [this] { runNext(); });
  return true;
}

void PasswordQueue::runNext() {
  std::unique_lock lock(mutex_);
  // There is one, as each runNext is posted after one task was put in. It runs without the lock,
  // so others can be added meanwhile.
  const auto next = waiting_.extract(waiting_.begin());
  lock.unlock();
  guarded("password", next.mapped().run);
}
