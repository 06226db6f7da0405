#pragma once

#include <gmock/gmock.h>

#include <thread>

#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/net/Login.h"
#include "proto/Codec.h"
#include "proto/Frame.h"
#include "proto/connection.pb.h"
#include "proto/player.pb.h"
#include "tests/net/Hex.h"
#include "tests/net/LoopbackServer.h"
#include "tests/ui/WithCommonParts.h"

// A screen as the player taps it, every message that goes out, and what the server answers.
class PlayedScreen : public WithCommonParts {
 protected:
  PlayedScreen() {
    readLanguage(readFile("config/language.xml").value_or(""));
    logIn({.host = "127.0.0.1", .port = server.port(), .loginName = "tom", .appCustom = "k1"});
    EXPECT_TRUE(soon([this] { return !server.heard().empty(); }));
    msg::PlayerInfoResMsg player;
    player.set_name("玄德");
    player.set_sex("m");
    player.set_zzcurrentlyids("");
    player.set_userid(1);
    player.set_servertime(1);
    server.say(::pack(Frame{0, idOf(player), encode(player)}));
    EXPECT_TRUE(soon([] { return send(msg::PingReqMsg()); }));
    sent();
  }
  ~PlayedScreen() override { forgetModels(); }

  template <class Condition>
  bool soon(Condition condition) {
    for (int i = 0; i < 3000; ++i) {
      stage.step();
      if (condition()) return true;
      std::this_thread::sleep_for(1ms);
    }
    return false;
  }

  // "12 08 01 …" for each message since the last call.
  std::vector<std::string> sent() {
    std::vector<std::string> messages;
    for (int i = 0; i < 30; ++i) {
      stage.step();
      requests_.add(server.heard());
      std::this_thread::sleep_for(1ms);
    }
    while (const auto frame = requests_.next())
      if (frame->id != idOf(msg::PingReqMsg()))
        messages.push_back(std::to_string(frame->id) + " " + hex(frame->body));
    return messages;
  }
  void answer(const ::Message& message) {
    server.say(::pack(Frame{0, idOf(message), encode(message)}));
    sent();
  }

  LoopbackServer server;

 private:
  FrameCutter requests_;
};
