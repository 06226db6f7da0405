#pragma once

#include <asio.hpp>
#include <chrono>
#include <cstdint>
#include <map>
#include <memory>
#include <mutex>
#include <string>

// Clients of both ports who have not said yet what they want. They have some seconds for it, and an address
// has so many of them: the next one takes the place of whoever has been silent longest, so silence keeps
// nobody out.
class Newcomers {
 public:
  explicit Newcomers(std::chrono::milliseconds patience) : patience_(patience) {}

  // He is one of them until the answer is let go.
  std::shared_ptr<void> add(const std::shared_ptr<asio::ip::tcp::socket>& client);

  void dismissLate();
  bool makeRoom();  // for a new one, whatever his address. False: nobody is left to dismiss

 private:
  struct Newcomer {
    std::string address;
    std::chrono::steady_clock::time_point since;
    asio::any_io_executor port;  // where he may be touched, and let go
    std::weak_ptr<asio::ip::tcp::socket> client;
  };
  using Place = std::map<uint64_t, Newcomer>::iterator;
  void dismiss(Place newcomer);

  const std::chrono::milliseconds patience_;
  std::mutex mutex_;  // each port has threads of its own
  uint64_t latest_ = 0;
  std::map<uint64_t, Newcomer> all_;  // in the order of their coming
};
