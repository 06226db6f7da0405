#include "game/net/Notes.h"

#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "proto/home.pb.h"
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

// A server that doesn't say what it answers.
class NamelessNotesTest : public NotesTest {
 protected:
  void SetUp() override { play(0, false); }
};

struct LightStar {
  auto message() const { return request(Ask::LightStar, {3}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

}  // namespace

TEST_F(NotesTest, AreSaidAgainWhenTheLineMayHaveBrokenBefore) {
  leaveNote(request(Ask::StorySeen));
  EXPECT_THAT(hex(hear()), HasSubstr(SEEN));
  EXPECT_THAT(afterLogin(), AllOf(HasSubstr(SEEN), HasSubstr(UNASKED)));
  EXPECT_TRUE(isOnItsWay(request(Ask::StorySeen)));
}

// A line can break in one direction: that the server speaks proves nothing.
TEST_F(NotesTest, AreReadWhenTheServerNamesWhatCameLater) {
  leaveNote(request(Ask::StorySeen));
  hear();
  stage.pass(6s);
  msg::PingResMsg ping;
  ping.set_time(1);
  server.say(frame(ping, BY_ITSELF));
  hear();
  EXPECT_TRUE(isOnItsWay(request(Ask::StorySeen)));
  send(request(Ask::Arena));
  server.say(frame(ping));
  hear();
  EXPECT_FALSE(isOnItsWay(request(Ask::StorySeen)));
  EXPECT_THAT(afterLogin(), AllOf(Not(HasSubstr(SEEN)), HasSubstr(UNASKED)));
}

TEST_F(NamelessNotesTest, AreReadWhenALaterQuestionIsAnswered) {
  ask(LightStar());
  leaveNote(request(Ask::StorySeen));
  ask(LightStar());  // the same one
  server.say(frame(msg::BookResMsg()));
  silence();
  EXPECT_TRUE(isOnItsWay(request(Ask::StorySeen))) << "that was asked before";
  ask(LightStar());
  server.say(frame(msg::BookResMsg()));
  silence();
  EXPECT_FALSE(isOnItsWay(request(Ask::StorySeen)));
}
