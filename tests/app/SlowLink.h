#pragma once

#include <asio.hpp>
#include <atomic>
#include <chrono>
#include <cstdint>
#include <deque>
#include <functional>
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

  explicit SlowLink(Trouble trouble) : delay_(trouble.delay.count()), atOnce_(trouble.atOnce) {
    asio::co_spawn(io_, accept(), asio::detached);
    thread_ = std::thread([this] { io_.run(); });
  }
  ~SlowLink() {
    io_.stop();
    thread_.join();
  }

  void leadTo(uint16_t server) { server_ = server; }  // 0: nowhere, whoever comes is sent away
  void hold(bool held) { held_ = held; }              // whatever is on its way waits
  // Each way, for what is sent from now on. With 0, all that is on its way arrives as well.
  void delay(std::chrono::milliseconds delay) { delay_ = delay.count(); }
  // What clients hear of what the server says; said before anybody comes.
  void retell(std::function<std::string(const std::string&)> retold) { retold_ = std::move(retold); }
  // In milliseconds; said before anybody comes.
  void goBy(std::function<int64_t()> clock) { clock_ = std::move(clock); }
  void cut() {  // nobody is told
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
      for (const bool listens : {true, false}) {
        const auto way = std::make_shared<Way>(listens ? client : server, listens ? server : client,
                                               asio::steady_timer(io_));
        asio::co_spawn(io_, take(way, listens), asio::detached);
        asio::co_spawn(io_, bring(way), asio::detached);
      }
    }
  }

  // What has set out, and when it is to arrive: things that are sent one after the other travel together.
  struct Way {
    std::shared_ptr<Socket> from, to;
    asio::steady_timer next;  // until there is something to look at
    std::deque<std::pair<int64_t, std::string>> pieces = {};
    bool isOver = false;
  };

  asio::awaitable<void> take(std::shared_ptr<Way> way, bool listens) {
    std::string bytes(atOnce_, '\0');
    std::error_code over;
    while (!over) {
      const size_t count = co_await way->from->async_read_some(
          asio::buffer(bytes), asio::redirect_error(asio::use_awaitable, over));
      if (listens) {
        std::lock_guard lock(mutex_);
        heard_.append(bytes, 0, count);
      }
      std::string piece = bytes.substr(0, count);
      if (!listens) piece = retold_(piece);
      if (!piece.empty()) way->pieces.emplace_back(clock_() + delay_, std::move(piece));
      way->isOver = bool(over);
      way->next.cancel();
    }
  }

  asio::awaitable<void> bring(std::shared_ptr<Way> way) {
    std::error_code over;
    while (!over && (!way->isOver || !way->pieces.empty())) {
      const bool isEmpty = way->pieces.empty();
      if (isEmpty || held_ || (delay_ && way->pieces.front().first > clock_())) {
        std::error_code woken;
        way->next.expires_after(isEmpty ? std::chrono::hours(1) : std::chrono::milliseconds(1));
        co_await way->next.async_wait(asio::redirect_error(asio::use_awaitable, woken));
        continue;
      }
      const std::string piece = std::move(way->pieces.front().second);
      way->pieces.pop_front();
      co_await asio::async_write(*way->to, asio::buffer(piece),
                                 asio::redirect_error(asio::use_awaitable, over));
    }
    std::error_code ignored;  // one side has gone, and takes the other along
    way->to->close(ignored);
    way->from->close(ignored);
  }

  static int64_t wallTime() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
  }

  std::atomic<uint16_t> server_{0};
  std::atomic<bool> held_ = false;
  std::vector<std::weak_ptr<Socket>> open_;  // both ends of each connection
  mutable std::mutex mutex_;
  std::string heard_;
  std::atomic<int64_t> delay_;
  size_t atOnce_;
  std::function<int64_t()> clock_ = wallTime;
  std::function<std::string(const std::string&)> retold_ = [](const std::string& said) { return said; };
  asio::io_context io_;
  asio::ip::tcp::acceptor acceptor_{io_, here(0)};
  std::thread thread_;
};
