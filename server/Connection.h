#pragma once

#include <asio.hpp>
#include <deque>
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "proto/Frame.h"
#include "proto/connection.pb.h"
#include "server/Newcomers.h"
#include "server/Session.h"
#include "server/Turn.h"
#include "server/login/Accounts.h"

// One client of the game port, from its first byte to its last. What goes wrong here ends this connection
// and nothing else.
class Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(asio::ip::tcp::socket socket, const Accounts& accounts, World& world);

  asio::awaitable<void> listen(Newcomers& newcomers);
  asio::awaitable<void> ping(std::chrono::milliseconds every);

  void send(const Message& message);
  void write();                  // all that may go
  void release(uint64_t group);  // what was said in the deed that has just ended: it is in this group
  void forget();                 // or it has failed
  void close();

 private:
  asio::awaitable<void> passGateway();
  void take(const Frame& frame);
  void logIn(const Message& message);
  void enter(Player& player);

  static constexpr uint64_t UNDECIDED = std::numeric_limits<uint64_t>::max();
  struct Outgoing {
    std::string frame;
    uint64_t group = 0;  // of the log, that must be on disk before
  };

  asio::ip::tcp::socket socket_;
  asio::steady_timer timer_;
  const Accounts& accounts_;
  World& world_;
  FrameCutter frames_;
  Turn turn_;
  int32_t answered_ = 0;              // the client's frame that has its answer now; 0: none
  std::shared_ptr<void> isNewcomer_;  // until the login
  std::optional<Session> session_;    // from then on
  std::deque<Outgoing> outgoing_;
  size_t waiting_ = 0;  // bytes of them
  bool isWriting_ = false;
  int pings_ = 0;  // that nobody has answered
};
