/*
 * A small TCP server for tests, on a loopback port that the system picks. Nothing blocks: the test
 * polls heard(), which also accepts a waiting client, then answers with say() and ends the
 * connection with hangUp().
 */
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <stdexcept>
#include <string>
#include <string_view>

// The other end of the wire: one client at a time, and every byte under the test's control.
class LoopbackServer {
 public:
  LoopbackServer() : listener_(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0)) {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    if (bind(listener_, plain, size) || listen(listener_, 8))
      throw std::runtime_error("no port for the test");
    // Port 0 asked for any free port, and the real one is known only after bind.
    getsockname(listener_, plain, &size);
    port_ = ntohs(address.sin_port);
  }
  ~LoopbackServer() {
    hangUp();
    close(listener_);
  }
  LoopbackServer(const LoopbackServer&) = delete;
  LoopbackServer& operator=(const LoopbackServer&) = delete;

  uint16_t port() const { return port_; }
  bool hasGuest() const { return client_ >= 0; }

  // Everything that the client has sent since it was last asked.
  std::string heard() {
    if (client_ < 0) client_ = accept4(listener_, nullptr, nullptr, SOCK_NONBLOCK);
    std::string text;
    char bytes[4096];
    // Ends when nothing is waiting (-1) as well as when the client has closed (0).
    for (ssize_t count; client_ >= 0 && (count = read(client_, bytes, sizeof bytes)) > 0;)
      text.append(bytes, count);
    return text;
  }

  void say(std::string_view bytes) {
    // Needs a client that heard() has already accepted. Without one the write fails and this
    // throws.
    if (write(client_, bytes.data(), bytes.size()) != static_cast<ssize_t>(bytes.size()))
      throw std::runtime_error("the client does not listen");
  }

  void hangUp() {
    if (client_ >= 0) close(client_);
    client_ = -1;
  }

 private:
  int listener_, client_ = -1;
  uint16_t port_;
};
