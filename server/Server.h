#pragma once

#include <asio.hpp>
#include <future>
#include <thread>

#include "game/core/Table.h"
#include "server/FolderLock.h"
#include "server/Happenings.h"
#include "server/Newcomers.h"
#include "server/Settings.h"
#include "server/World.h"
#include "server/login/Accounts.h"
#include "server/login/LoginServer.h"

// The login server and one game server. Both serve from the constructor to the destructor, which keeps
// everything that the players did.
class Server {
 public:
  explicit Server(Settings settings);
  ~Server();

  const Settings& settings() const { return settings_; }  // with the ports it found

 private:
  void startClock();
  void settleLords();
  void settlePlayers();
  void take(asio::ip::tcp::socket client);
  asio::awaitable<void> everySecond();
  asio::awaitable<void> saveAgain();

  Settings settings_;
  std::future<TableFaults> tableFaults_;  // they are read while the players are
  FolderLock lock_;
  Accounts accounts_;
  Newcomers newcomers_;
  asio::io_context io_;  // outlives the world, whose log reports there
  World world_;
  Course course_{world_};
  asio::ip::tcp::acceptor port_;
  std::optional<LoginServer> login_;
  std::thread thread_;  // of the game: the players take turns
};
