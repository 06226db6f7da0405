#include "server/Port.h"

#include <stdexcept>

#include "engine/platform/Log.h"

using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

tcp::acceptor openPort(asio::any_io_executor executor, const std::string& address, uint16_t port) try {
  return {executor, tcp::endpoint(asio::ip::make_address(address), port)};
} catch (const std::system_error& fault) {
  throw std::runtime_error("port " + std::to_string(port) + " cannot be opened: " + fault.what());
}

asio::awaitable<void> acceptAll(tcp::acceptor& port, std::function<void(tcp::socket)> take) {
  asio::steady_timer pause(port.get_executor());
  while (true) {
    tcp::socket client(port.get_executor());
    asio::error_code full;
    co_await port.async_accept(client, asio::redirect_error(use_awaitable, full));
    if (!full) {
      take(std::move(client));
      continue;
    }
    trace("no room for another client: " + full.message());
    pause.expires_after(1s);
    co_await pause.async_wait(use_awaitable);
  }
}
