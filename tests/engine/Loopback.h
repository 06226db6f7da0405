#pragma once

#include <gtest/gtest.h>

#include <asio.hpp>
#include <chrono>
#include <functional>
#include <string>
#include <thread>

#include "engine/platform/Network.h"

// Delivers what arrives until the condition holds, or too much time has passed.
inline bool deliverUntil(const std::function<bool()>& condition) {
  for (auto end = std::chrono::steady_clock::now() + 10s; std::chrono::steady_clock::now() < end;) {
    deliverNetwork();
    if (condition()) return true;
    std::this_thread::sleep_for(1ms);
  }
  return false;
}

// The other end of a connection, on a free port of this machine. It waits for its client, which
// needs no thread of its own: the system completes a connection before anybody accepts it.
class Loopback {
 public:
  using tcp = asio::ip::tcp;

  uint16_t port() const { return listening_.local_endpoint().port(); }
  std::string host() const { return "127.0.0.1"; }
  std::string url(const std::string& path) const {
    return "http://" + host() + ":" + std::to_string(port()) + path;
  }

  void accept() {
    listening_.non_blocking(true);
    EXPECT_TRUE(deliverUntil([this] {
      asio::error_code nobody;
      listening_.accept(peer_, nobody);
      return !nobody;
    }));
  }
  void write(const std::string& bytes) { asio::write(peer_, asio::buffer(bytes)); }
  std::string read(size_t size) {
    std::string bytes(size, '\0');
    asio::read(peer_, asio::buffer(bytes));
    return bytes;
  }
  void hangUp() { peer_.close(); }

  tcp::acceptor& listening() { return listening_; }
  tcp::socket& peer() { return peer_; }

 private:
  asio::io_context io_;
  tcp::acceptor listening_{io_, {asio::ip::address_v4::loopback(), 0}};
  tcp::socket peer_{io_};
};
