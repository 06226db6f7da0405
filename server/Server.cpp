#include "server/Server.h"

#include <stdexcept>

#include "engine/Owner.h"
#include "engine/platform/Log.h"
#include "game/content/Tables.h"
#include "server/Connection.h"
#include "server/Welcome.h"

using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

Server::Server(Settings settings)
    : settings_(std::move(settings)),
      lock_(settings_.folder),
      accounts_(settings_.folder / "accounts"),
      world_(settings_.folder / "players"),
      acceptor_(io_, tcp::endpoint(asio::ip::make_address(settings_.address), settings_.gamePort)) {
  if (std::string faults = checkTables(); !faults.empty()) throw std::runtime_error(faults);
  settings_.gamePort = acceptor_.local_endpoint().port();
  login_.emplace(accounts_, settings_);
  settings_.loginPort = login_->port();
  asio::co_spawn(io_, accept(), asio::detached);
  asio::co_spawn(io_, everySecond(), asio::detached);
  thread_ = std::thread([this] { io_.run(); });
}

Server::~Server() {
  login_.reset();
  io_.stop();
  thread_.join();
}

asio::awaitable<void> Server::accept() {
  asio::steady_timer pause(io_);
  while (true) {
    tcp::socket socket(io_);
    asio::error_code full;
    co_await acceptor_.async_accept(socket, asio::redirect_error(use_awaitable, full));
    if (full) {
      trace("no room for another client: " + full.message());
      pause.expires_after(1s);
      co_await pause.async_wait(use_awaitable);
      continue;
    }
    auto connection = std::make_shared<Connection>(std::move(socket), accounts_, world_);
    asio::co_spawn(
        io_, [connection] { return connection->listen(); }, asio::detached);
    asio::co_spawn(
        io_, [connection, this] { return connection->ping(settings_.pingEvery); }, asio::detached);
  }
}

asio::awaitable<void> Server::everySecond() {
  asio::steady_timer second(io_);
  while (true) {
    second.expires_after(1s);
    co_await second.async_wait(use_awaitable);
    for (Session* session : world_.everybodyHere()) {
      guarded("new day", [&] { followDay(*session); });
      guarded("escort", [&] { followEscort(*session); });
    }
    guarded("save", [&] { world_.save(); });
  }
}
