#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "server/Server.h"
#include "tests/app/SlowLink.h"

// The small game server in this program, behind ways that can be bad. It may stop and come back: its clients
// know it by the same address.
class FarServer {
 public:
  explicit FarServer(std::filesystem::path folder, std::filesystem::path players = {},
                     SlowLink::Trouble trouble = {}, int lords = 0, int recharge = 0)
      : login(trouble),
        game(trouble),
        folder_(std::move(folder)),
        players_(std::move(players)),
        lords_(lords),
        recharge_(recharge) {
    start();
  }

  void start() {
    server_.emplace(Settings{.folder = folder_,
                             .players = players_,
                             .lords = lords_,
                             .loginPort = 0,
                             .gamePort = 0,
                             .gatewayPort = game.port(),
                             .recharge = recharge_});
    open();
  }
  void stop() { server_.reset(); }

  void open() {  // the ways to it
    login.leadTo(server_->settings().loginPort);
    game.leadTo(server_->settings().gamePort);
  }

  std::string address() const { return "127.0.0.1:" + std::to_string(login.port()); }

  SlowLink login, game;

 private:
  std::filesystem::path folder_, players_;
  int lords_, recharge_;
  std::optional<Server> server_;
};
