#pragma once

#include <gmock/gmock.h>

#include <thread>

#include "game/net/GameSocket.h"
#include "game/net/Login.h"
#include "proto/Codec.h"
#include "proto/player.pb.h"
#include "tests/engine/OnStage.h"
#include "tests/net/Hex.h"
#include "tests/net/LoopbackServer.h"

// A client and the server it talks with.
class Online : public OnStage {
 protected:
  void TearDown() override { forgetModels(); }

  Ticket tom() const {
    return {.host = "127.0.0.1", .port = server.port(), .loginName = "tom", .appCustom = "k1"};
  }

  // Steps until it is so. Messages take their time, also on one machine.
  template <class Condition>
  bool soon(Condition condition) {
    for (int i = 0; i < 10'000; ++i) {
      stage.step();
      if (condition()) return true;
      std::this_thread::sleep_for(1ms);
    }
    return false;
  }

  // What the client says next, all of it.
  std::string hear() {
    std::string heard;
    soon([&] { return !(heard += server.heard()).empty(); });
    return heard;
  }

  // Long enough for anything that is on its way.
  std::string silence() {
    std::string heard;
    for (int i = 0; i < 30; ++i) {
      stage.step();
      heard += server.heard();
      std::this_thread::sleep_for(1ms);
    }
    return heard;
  }

  static constexpr int32_t LATEST = 0, BY_ITSELF = -1;
  // Answers what the client has said last when it is on its way, or the message of that number.
  static std::string frame(const Message& message, int32_t answered = LATEST) {
    return pack({answered, idOf(message), encode(message)});
  }

  static std::string playerInfo(int seed, bool namesAnswered = true) {
    msg::PlayerInfoResMsg player;
    player.set_name("tom");
    player.set_sex("m");
    player.set_zzcurrentlyids("");
    player.set_userid(1);
    player.set_servertime(1);
    player.set_msgcheckcode(seed);
    if (namesAnswered) player.set_namesanswered(true);
    player.set_bluesoul(0);
    return frame(player);
  }

  // Connected and logged in, with one ping sent since.
  void play(int seed = 0, bool namesAnswered = true) {
    logIn(tom());
    ASSERT_NE(hear(), "");
    server.say(playerInfo(seed, namesAnswered));
    ASSERT_TRUE(soon([] { return send(msg::PingReqMsg()); }));
    ASSERT_NE(hear(), "");
  }

  // Names in each frame the message that it answers.
  struct AnsweringServer : LoopbackServer {
    void say(std::string bytes) {
      constexpr size_t CHECK = 2, HEAD = 8;
      for (size_t at = 0; at + HEAD <= bytes.size();) {
        if (bytes.compare(at + CHECK, 4, std::string(4, '\0')) == 0) {
          const std::string latest = pack(Frame{model<GameSocket>().latest()});
          bytes.replace(at + CHECK, 4, latest, CHECK, 4);
        }
        const size_t length =
            static_cast<unsigned char>(bytes[at]) << 8 | static_cast<unsigned char>(bytes[at + 1]);
        if (length < HEAD) break;
        at += length;
      }
      LoopbackServer::say(bytes);
    }
  };
  AnsweringServer server;
};
