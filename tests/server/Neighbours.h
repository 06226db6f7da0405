#pragma once

#include <atomic>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/social.pb.h"
#include "tests/server/Hosted.h"
#include "tests/server/StandingClock.h"

// Players of one world who talk with each other, on a clock that stands until it is moved.
class Neighbours : protected StandingClock, public Hosted {
 protected:
  Neighbours() : StandingClock(1'799'971'200'000 + 12 * HOUR) {  // noon of 15 January 2027
    server.reset();
    std::filesystem::remove_all(folder / "shared");  // a test may begin in the morning
    settings.takesCommands = true;
  }

  static void say(Guest& guest, int channel, const std::string& words, int64_t receiver = 0,
                  int64_t sender = 0) {
    msg::ChatReqMsg line;
    line.set_channel(channel);
    line.set_sender(sender);
    line.set_receiver(receiver);
    line.set_content(words);
    guest.send(line);
  }
  // The next line there. Null: none comes.
  static std::unique_ptr<msg::ChatResMsg> heard(Guest& guest, int channel) {
    auto line = guest.hear<msg::ChatResMsg>();
    while (line && line->channel() != channel) line = guest.hear<msg::ChatResMsg>();
    return line;
  }

  static void act(Guest& guest, int action, int64_t other, const std::string& name = "",
                  const std::vector<int>& params = {}) {
    msg::FriendReqMsg wish;
    wish.set_act(action);
    wish.set_fuid(other);
    if (!name.empty()) wish.add_strparams(name);
    wish.mutable_params()->Add(params.begin(), params.end());
    guest.send(wish);
  }

  static void want(Guest& guest, int kind, int amount) {
    msg::IntReqMsg ask;
    ask.set_msgtype(Ask::Test);
    ask.add_params(kind);
    ask.add_params(amount);
    guest.send(ask);
    EXPECT_TRUE(guest.hear<msg::PropertiesResMsg>());
  }
  static void riseToLevel20(Guest& guest) { want(guest, AwardKind::Exp, 450'000); }
};
