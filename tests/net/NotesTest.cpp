#include "game/net/Notes.h"

#include "proto/Ask.h"
#include "tests/net/Online.h"

using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

namespace {

constexpr auto SEEN = "00 03 08 0A", UNASKED = "00 03 08 1F 10 00 10 07";

class NotesTest : public Online {
 protected:
  void SetUp() override { play(); }

  // What the client says first of all when its line has broken and it is in again.
  std::string afterLogin() {
    server.hangUp();
    EXPECT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
    leaveNote(request(Ask::AskBeforeSpending, {0, 7}));
    logInAgain();
    EXPECT_NE(hear(), "");
    server.say(playerInfo(0));
    return hex(hear());
  }
};

}  // namespace

TEST_F(NotesTest, AreSaidAgainWhenTheLineMayHaveBrokenBefore) {
  leaveNote(request(Ask::StorySeen));
  EXPECT_THAT(hex(hear()), HasSubstr(SEEN));
  EXPECT_THAT(afterLogin(), AllOf(HasSubstr(SEEN), HasSubstr(UNASKED)));
  EXPECT_TRUE(isOnItsWay(request(Ask::StorySeen)));
}

TEST_F(NotesTest, AreReadWhenTheServerGoesOnSpeaking) {
  leaveNote(request(Ask::StorySeen));
  hear();
  stage.pass(6s);
  msg::PingResMsg ping;
  ping.set_time(1);
  server.say(frame(ping));
  hear();
  EXPECT_FALSE(isOnItsWay(request(Ask::StorySeen)));
  EXPECT_THAT(afterLogin(), AllOf(Not(HasSubstr(SEEN)), HasSubstr(UNASKED)));
}
