#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/Owner.h"
#include "engine/platform/Time.h"

// Whatever arrives waits here and is delivered on the program's one thread, at its place in the step.
void deliverNetwork();

// A TCP connection to a server. It never answers inside the call that asks.
class TcpClient {
 public:
  TcpClient();
  ~TcpClient();  // closes; nobody hears of it
  TcpClient(const TcpClient&) = delete;
  TcpClient& operator=(const TcpClient&) = delete;

  std::function<void()> onConnected;
  std::function<void(std::string_view bytes)> onReceived;
  std::function<void()> onClosed;                        // by the server or the way to it, never by close()
  std::function<void(const std::string& why)> onFailed;  // no connection came about

  void connect(const std::string& host, uint16_t port, milliseconds patience = 10s);
  void send(std::string bytes);  // dropped while not connected
  void close();
  bool connected() const;

 private:
  struct Connection;
  std::shared_ptr<Connection> connection_;
};

struct HttpAnswer {
  int status = 0;  // 0: no answer came, and `failure` says why
  std::string body;
  std::string failure;
  bool good() const { return status >= 200 && status < 300; }
};

struct HttpLimits {
  milliseconds time = 15s;
  size_t size = 8 << 20;
};

using HttpDone = std::function<void(const HttpAnswer&)>;

// Certificates are checked. An owner that ends takes its request with it.
void httpGet(const Owner& owner, const std::string& url, HttpDone done, HttpLimits limits = {});
void httpPost(const Owner& owner, const std::string& url, const std::map<std::string, std::string>& form,
              HttpDone done, HttpLimits limits = {});
