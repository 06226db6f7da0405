#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/platform/Network.h"
#include "game/core/Model.h"
#include "proto/Frame.h"
#include "proto/Messages.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"

struct Connected {};         // the login can begin
struct ConnectionLost {      // or never came about
  bool isLoginOver = false;  // the key opens nothing any more: only a new login leads back
};

// The one connection to the game server. Between the connection and the player's data only the login is
// heard there, so nothing else goes out until then.
class GameSocket : public Model {
 public:
  GameSocket();

  void connect(const std::string& host, uint16_t port);         // does nothing while one is open
  void lose(const std::string& why, ConnectionLost lost = {});  // gives it up, as if the server had

  bool send(const Message& message);                     // false when it did not go out
  int32_t latest() const { return latest_; }             // the number of the last message, pings aside
  void expectWord();                                     // gives up when none comes for long
  bool namesAnswered() const { return namesAnswered_; }  // the server, with each frame
  void sendUnframed(std::string greeting);               // for the gateway before the server

 private:
  enum class State { Offline, LoggingIn, Playing };

  void opened();
  void closed(ConnectionLost lost = {});
  void receive(std::string_view bytes);
  void take(const Frame& frame);
  void letIn(const msg::PlayerInfoResMsg& player);

  TcpClient tcp_;
  FrameCutter frames_;
  State state_ = State::Offline;
  uint32_t sent_ = 0;  // frames since the seed, and the seed
  int32_t latest_ = 0;
  bool namesAnswered_ = false;
  std::string address_;
};

// Sends to the game server. False when there is no way there now.
bool send(const Message& message);

// Whether the server is one of ours. Others keep to what was agreed: what only ours promises, takes or prices
// so is neither asked for nor told there.
bool hasOurRules();

// The generic request: send(request(Ask::GuideStepDone, {step}))
msg::IntReqMsg request(int ask, const std::vector<int>& params = {},
                       const std::vector<std::string>& texts = {});
