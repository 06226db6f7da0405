#pragma once

#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// A bad way to a server: everything arrives late, or a byte at a time.
class SlowLink {
 public:
  struct Trouble {
    std::chrono::milliseconds delay{0};
    size_t atOnce = 65536;  // bytes
  };

  explicit SlowLink(Trouble trouble) : trouble_(trouble) {
    asio::co_spawn(io_, accept(), asio::detached);
    thread_ = std::thread([this] { io_.run(); });
  }
  ~SlowLink() {
    io_.stop();
    thread_.join();
  }

  void leadTo(uint16_t server) { server_ = server; }  // 0: nowhere, whoever comes is sent away
  void hold(bool held) { held_ = held; }              // whatever is on its way waits
  void cut() {                                        // nobody is told
    asio::post(io_, [this] {
      std::error_code ignored;
      for (const auto& end : std::exchange(open_, {}))
        if (const auto socket = end.lock()) socket->close(ignored);
    });
  }
  std::string heard() const {  // all that clients have said
    std::lock_guard lock(mutex_);
    return heard_;
  }
  uint16_t port() const { return acceptor_.local_endpoint().port(); }

 private:
  using Socket = asio::ip::tcp::socket;
  static asio::ip::tcp::endpoint here(uint16_t port) { return {asio::ip::address_v4::loopback(), port}; }

  asio::awaitable<void> accept() {
    for (;;) {
      auto client = std::make_shared<Socket>(co_await acceptor_.async_accept(asio::use_awaitable));
      auto server = std::make_shared<Socket>(io_);
      std::error_code nobody;
      co_await server->async_connect(here(server_), asio::redirect_error(asio::use_awaitable, nobody));
      if (nobody) continue;
      open_.insert(open_.end(), {client, server});
      asio::co_spawn(io_, carry(client, server, true), asio::detached);
      asio::co_spawn(io_, carry(server, client, false), asio::detached);
    }
  }

  asio::awaitable<void> carry(std::shared_ptr<Socket> from, std::shared_ptr<Socket> to, bool listens) {
    std::string bytes(trouble_.atOnce, '\0');
    try {
      for (;;) {
        size_t count = co_await from->async_read_some(asio::buffer(bytes), asio::use_awaitable);
        if (listens) {
          std::lock_guard lock(mutex_);
          heard_.append(bytes, 0, count);
        }
        if (trouble_.delay.count())
          co_await asio::steady_timer(io_, trouble_.delay).async_wait(asio::use_awaitable);
        while (held_)
          co_await asio::steady_timer(io_, std::chrono::milliseconds(1)).async_wait(asio::use_awaitable);
        co_await asio::async_write(*to, asio::buffer(bytes, count), asio::use_awaitable);
      }
    } catch (const std::system_error&) {  // one side has gone, and takes the other along
      std::error_code ignored;
      to->close(ignored);
      from->close(ignored);
    }
  }

  std::atomic<uint16_t> server_{0};
  std::atomic<bool> held_ = false;
  std::vector<std::weak_ptr<Socket>> open_;  // both ends of each connection
  mutable std::mutex mutex_;
  std::string heard_;
  Trouble trouble_;
  asio::io_context io_;
  asio::ip::tcp::acceptor acceptor_{io_, here(0)};
  std::thread thread_;
};
