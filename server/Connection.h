#pragma once

#include <asio.hpp>
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "proto/Frame.h"
#include "proto/connection.pb.h"
#include "server/Accounts.h"
#include "server/Session.h"
#include "server/Turn.h"

// One client of the game port, from its first byte to its last. What goes wrong here ends this connection
// and nothing else.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(asio::ip::tcp::socket socket, const Accounts& accounts, World& world);

  asio::awaitable<void> listen();
  asio::awaitable<void> ping(std::chrono::milliseconds every);

  void send(const Message& message);
  void close();

 private:
  asio::awaitable<void> passGateway();
  void take(const Frame& frame);
  void logIn(const Message& message);
  void enter(Player& player);
  void write();

  asio::ip::tcp::socket socket_;
  asio::steady_timer timer_;
  const Accounts& accounts_;
  World& world_;
  FrameCutter frames_;
  Turn turn_;
  std::optional<Session> session_;  // from the login on
  std::deque<std::string> outgoing_;
  size_t waiting_ = 0;  // bytes of them
  int pings_ = 0;       // that nobody has answered
};
