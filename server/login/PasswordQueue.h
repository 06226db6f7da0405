#pragma once

#include <asio.hpp>
#include <cstdint>
#include <functional>
#include <map>
#include <mutex>
#include <string>
#include <utility>

// Each password takes a core for a tenth of a second, on purpose. So addresses take turns: who sends many
// waits for his own.
class PasswordQueue {
 public:
  PasswordQueue(size_t threads, ptrdiff_t most) : most_(most), threads_(threads) {}
  ~PasswordQueue();

  // False: too many from there wait already.
  bool add(const std::string& address, std::function<void()> task);

 private:
  struct Task {
    std::string address;
    std::function<void()> run;
  };
  void runNext();

  const ptrdiff_t most_;  // from an address
  std::mutex mutex_;
  uint64_t latest_ = 0;
  std::map<std::pair<ptrdiff_t, uint64_t>, Task> waiting_;  // by how many from there came before, and when
  asio::thread_pool threads_;
};
