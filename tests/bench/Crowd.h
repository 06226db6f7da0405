#pragma once

#include <array>
#include <asio.hpp>
#include <map>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "proto/Frame.h"
#include "proto/Messages.h"
#include "proto/contest.pb.h"
#include "proto/road.pb.h"
#include "server/Player.h"
#include "tests/bench/Waits.h"

// One of many who play at once, on a line of his own. He remembers what he has to name in his requests.
class Somebody {
 public:
  Somebody(asio::io_context& io, std::string account, std::string key, Player player, Waits& waits);

  void enter(uint16_t port);
  void play(std::chrono::milliseconds pause);  // between his requests, on average
  void rest() { timer_.cancel(); }
  bool isHere() const { return isHere_; }

  int any(int from, int to) { return std::uniform_int_distribution(from, to)(luck_); }
  template <class Things>
  auto anyOf(const Things& things) {
    return things[any(0, static_cast<int>(things.size()) - 1)];
  }

  const Player player;  // as he came
  msg::ArenaResMsg arena;
  msg::GoldMineListResMsg holes;
  msg::TransAllFoodResMsg carts;

 private:
  void ask(const std::string& what, const Message& message);
  std::string framed(const Message& message);
  void listen();
  void hear(const Frame& frame);

  const std::string account_, key_;
  Waits& waits_;
  asio::ip::tcp::socket socket_;
  asio::steady_timer timer_;
  std::mt19937 luck_;
  FrameCutter frames_;
  std::array<char, 65536> bytes_;
  int32_t count_ = 0;
  std::string asked_;  // empty: nothing
  std::chrono::steady_clock::time_point since_;
  bool isRefused_ = false;
  bool isHere_ = false;
};
