/*
 * Opens the port for game clients and accepts them there in an endless coroutine. acceptAll()
 * passes on whom it keeps to `take`; past half of the descriptors it asks Newcomers for room
 * first, and failing that it drops the client and waits.
 */
#include "server/Port.h"

#include <poll.h>
#include <sys/resource.h>

#include <stdexcept>

#include "engine/platform/Log.h"

using asio::use_awaitable;
using asio::ip::tcp;
using namespace std::chrono_literals;

namespace {

// Clients take half of the descriptors at most, however idle they are: to save opens a file for each player.
// A new one has the lowest number that is free.
bool isCrowded(tcp::socket& newest) {
  rlimit files{};
  // Of 1024 descriptors, number 512 still passes and 513 is crowded. An unreadable limit crowds
  // nobody out.
  return getrlimit(RLIMIT_NOFILE, &files) == 0 &&
         static_cast<rlim_t>(newest.native_handle()) > files.rlim_cur / 2;
}

}  // namespace

tcp::acceptor openPort(asio::any_io_executor executor, const std::string& address, uint16_t port) try {
  asio::error_code fault;
  const auto number = asio::ip::make_address(address, fault);
  if (fault || number.is_unspecified())  // clients are sent there
    throw std::runtime_error(address +
                             " is not an address at which others reach this machine, such as 192.168.1.5");
  return {executor, tcp::endpoint(number, port)};
} catch (const std::system_error& fault) {
  throw std::runtime_error("port " + std::to_string(port) + " cannot be opened: " + fault.what());
}

bool hasHungUp(tcp::socket& client) {
  if (!client.is_open()) return true;
  // Errors and a full hang-up are reported unasked; POLLRDHUP adds a peer who has only ended its
  // sending. The timeout of 0 never blocks.
  pollfd line{client.native_handle(), POLLRDHUP, 0};
  return ::poll(&line, 1, 0) > 0;
}

asio::awaitable<void> acceptAll(tcp::acceptor& port, Newcomers& newcomers,
                                std::function<void(tcp::socket)> take) {
  asio::steady_timer pause(port.get_executor());
  while (true) {
    tcp::socket client(port.get_executor());
    asio::error_code full;
    co_await port.async_accept(client, asio::redirect_error(use_awaitable, full));
    if (!full && (!isCrowded(client) || newcomers.makeRoom())) {
      take(std::move(client));
      continue;
    }
    trace("no room for another client" + (full ? ": " + full.message() : ""));
    // Without free descriptors the next accept would fail at once and the loop would spin. A
    // refused client is closed when this round ends.
    pause.expires_after(1s);
    co_await pause.async_wait(use_awaitable);
  }
}
