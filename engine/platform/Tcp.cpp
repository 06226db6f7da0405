#include <array>
#include <asio.hpp>
#include <deque>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/platform/Network.h"

using asio::ip::tcp;

namespace {

// Never destroyed: a host's name that is still looked up must not hold up the end of the program.
asio::io_context& io() {
  static auto& context = *new asio::io_context;
  return context;
}

// What happened since the last delivery. The client hears of it from here and not from within Asio:
// a server that refuses at once, or never stops sending, must not keep a step from ending.
std::vector<std::function<void()>> arrived;

// Takes the function as a copy, because what it calls may destroy the client that owns it.
template <class... Args>
void call(std::function<void(Args...)> notice, const std::type_identity_t<Args>&... args) {
  if (notice) guarded("connection", [&] { notice(args...); });
}

}  // namespace

struct TcpClient::Connection : std::enable_shared_from_this<Connection> {
  explicit Connection(TcpClient& owner) : client(&owner) {}

  void open(const std::string& host, uint16_t port, milliseconds patience) {
    patienceEnds.expires_after(patience);
    patienceEnds.async_wait([self = shared_from_this()](auto error) {
      if (!error && !self->connected) self->fail("no answer in time");
    });
    resolver.async_resolve(host, std::to_string(port), [self = shared_from_this()](auto error, auto found) {
      if (error) return self->fail(error.message());
      asio::async_connect(self->socket, found, [self](auto error, const auto&) {
        error ? self->fail(error.message()) : self->opened();
      });
    });
  }

  void opened() {
    connected = true;
    patienceEnds.cancel();
    asio::error_code closed;  // the reading will tell
    socket.non_blocking(true, closed);
    socket.set_option(tcp::no_delay(true), closed);
    tell([this] {
      listen();
      call(client->onConnected);
    });
  }

  // One portion a step; the next waits in the system.
  void listen() {
    socket.async_read_some(asio::buffer(portion), [self = shared_from_this()](auto error, size_t size) {
      error ? self->lose() : self->receive(size);
    });
  }

  void receive(size_t size) {
    tell([this, size] {
      call(client->onReceived, std::string_view(portion.data(), size));
      if (client) listen();
    });
  }

  void lose() {
    tell([this] { call(leave().onClosed); });
  }

  void fail(const std::string& why) {
    tell([this, why] { call(leave().onFailed, why); });
  }

  void tell(std::function<void()> what) {
    arrived.push_back([self = shared_from_this(), what = std::move(what)] {
      if (self->client) what();
    });
  }

  // What the system takes leaves at once, so that a last word before closing arrives.
  void send(std::string bytes) {
    asio::error_code full;
    if (outgoing.empty()) bytes.erase(0, socket.write_some(asio::buffer(bytes), full));
    if (bytes.empty()) return;
    outgoing.push_back(std::move(bytes));
    if (outgoing.size() == 1) write();
  }

  // A lost connection shows in the reading.
  void write() {
    asio::async_write(socket, asio::buffer(outgoing.front()),
                      [self = shared_from_this()](auto error, size_t) {
                        if (error) return;
                        self->outgoing.pop_front();
                        if (!self->outgoing.empty()) self->write();
                      });
  }

  TcpClient& leave() {
    TcpClient& left = *std::exchange(client, nullptr);
    left.connection_.reset();
    resolver.cancel();
    patienceEnds.cancel();
    asio::error_code unimportant;
    socket.close(unimportant);
    return left;
  }

  TcpClient* client;  // null from the end on
  bool connected = false;
  tcp::resolver resolver{io()};
  tcp::socket socket{io()};
  asio::steady_timer patienceEnds{io()};
  std::array<char, 1 << 16> portion;
  std::deque<std::string> outgoing;
};

TcpClient::TcpClient() = default;
TcpClient::~TcpClient() { close(); }

void TcpClient::connect(const std::string& host, uint16_t port, milliseconds patience) {
  close();
  connection_ = std::make_shared<Connection>(*this);
  connection_->open(host, port, patience);
}

void TcpClient::send(std::string bytes) {
  if (connected()) connection_->send(std::move(bytes));
}

void TcpClient::close() {
  if (auto ending = connection_) ending->leave();
}

bool TcpClient::connected() const { return connection_ && connection_->connected; }

void deliverTcp() {
  io().restart();
  io().poll();
  for (auto& happened : std::exchange(arrived, {})) happened();
}
