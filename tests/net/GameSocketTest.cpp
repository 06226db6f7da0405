/*
 * Drives the client's game connection against a fake server, from the login bytes to the loss of
 * the line. The tests act as the server through say(), read the client's bytes with hear(), and
 * let stage time pass to reach the timeouts. Message handlers write into one shared list, which is
 * emptied before each test, while counters follow the events for connecting and losing the
 * connection.
 */
#include "game/net/GameSocket.h"

#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/net/News.h"
#include "game/net/Questions.h"
#include "proto/Ask.h"
#include "tests/net/Online.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> handled;

// Handlers of subjects that are not here.
void handleAnswer(const msg::IntResMsg& message) {
  // Type 0 plays the handler that fails, so it leaves no entry in the list.
  if (message.msgtype() == 0) throw std::runtime_error("a fault in a handler");
  handled.push_back("answer " + std::to_string(message.msgtype()));
}
// These objects tie handleAnswer to four message types for as long as the program runs, which is
// why the list it fills lives outside the fixture.
const News fault(0, handleAnswer), one(1, handleAnswer), two(2, handleAnswer), seven(7, handleAnswer);

msg::IntResMsg answer(int type) {
  msg::IntResMsg answer;
  answer.set_msgtype(type);
  return answer;
}

msg::PingResMsg ping(int64_t time) {
  msg::PingResMsg ping;
  ping.set_time(time);
  return ping;
}

class GameSocketTest : public Online {
 protected:
  void SetUp() override {
    handled.clear();
    on<Connected>(listener, [this](const auto&) { ++connected; });
    on<ConnectionLost>(listener, [this](const auto&) { ++lost; });
  }

  Owner listener;
  int connected = 0, lost = 0;
};

}  // namespace

TEST_F(GameSocketTest, LogsInWithItsFirstBytes) {
  logIn(tom());
  // Length 0x1F is 8 + 23 bytes of body. The check 0x273 = 627 is the count 1 plus 626 from every
  // second body byte. The field 22 03 6B 31 2C shows that "k1" goes out with a comma behind it.
  EXPECT_EQ(hex(hear()),
            "00 1F 00 00 02 73 00 04 0A 03 74 6F 6D 12 03 71 7A 76 1A 01 30 22 03 6B 31 2C 2A 00 32 01 30");
}

TEST_F(GameSocketTest, GreetsTheGatewayFirst) {
  Ticket own = tom();
  own.gateway = true;
  logIn(own);
  EXPECT_EQ(hear(), "pxg_l7_forward\r\nHost: 127.0.0.1:" + std::to_string(server.port()) + "\r\n\r\n");
  // After the greeting the client has to wait for the gateway's word before it logs in.
  EXPECT_EQ(silence(), "");

  msg::PxgResMsg ready;
  ready.set_sid(1);
  server.say(frame(ready));
  // The check is the same as without a gateway, so the greeting hasn't moved the count. 26
  // characters are nine bytes.
  EXPECT_EQ(hex(hear()).substr(0, 26), "00 1F 00 00 02 73 00 04 0A");
}

TEST_F(GameSocketTest, SendsNothingElseBeforeThePlayerIsIn) {
  EXPECT_FALSE(send(request(Ask::Arena)));
  logIn(tom());
  ASSERT_TRUE(soon([&] { return connected == 1; }));
  // Being connected isn't enough: requests are turned away until the player's data has come.
  EXPECT_FALSE(send(request(Ask::Arena)));
  hear();
  server.say(frame(ping(5)));
  EXPECT_EQ(hex(hear()), "00 08 00 00 00 02 00 12") << "a ping is answered, and nothing dropped was counted";

  // The seed in this message replaces the count so far, so the next frame goes on from 1000 and
  // not from 2.
  server.say(playerInfo(1000));
  ASSERT_TRUE(soon([] { return send(request(Ask::Arena)); }));
  EXPECT_EQ(hex(hear()), "00 0A 00 00 03 F1 00 03 08 20") << "1000 + 1 + 8";
}

TEST_F(GameSocketTest, ServesWhatIsWholeAndWaitsForTheRest) {
  play();
  readLanguage(R"(<language id="zh"><text id="error_31">该CDK已被使用</text></language>)");
  std::vector<std::string> refusals;
  on<Refused>(listener, [&](const Refused& refused) { refusals.push_back(refused.text); });
  msg::ErrorResMsg error;
  error.set_errorcode(31);
  const std::string half = frame(error);

  // One write holds a whole ping, a message with an unknown number, which is skipped, and the
  // first five bytes of an error. The error may be told only when its rest arrives.
  server.say(frame(ping(1)) + pack({0, 9999, "?"}) + half.substr(0, 5));
  EXPECT_EQ(hear().size(), 8) << "one answer to one ping";
  EXPECT_EQ(silence(), "");
  EXPECT_TRUE(refusals.empty());

  server.say(half.substr(5));
  EXPECT_TRUE(soon([&] { return !refusals.empty(); }));
  EXPECT_THAT(refusals, ElementsAre("该CDK已被使用"));
}

TEST_F(GameSocketTest, GoesOnAfterABadMessageAndAFailingHandler) {
  play();
  // The first message sets a field twice and can't be decoded, the second makes its handler throw.
  // Neither may cost the connection or the message behind them.
  server.say(pack({0, idOf(answer(1)), bytes("08 02 08 03")}) + frame(answer(0)) + frame(answer(7)));
  EXPECT_TRUE(soon([] { return !handled.empty(); }));
  EXPECT_THAT(handled, ElementsAre("answer 7"));
  EXPECT_EQ(lost, 0);
}

TEST_F(GameSocketTest, GivesUpAtALengthThatNoFrameHas) {
  play();
  // A length of 7 is less than the head, so nobody can tell where the next frame begins. What came
  // before still counts, what follows is dropped.
  server.say(frame(answer(1)) + bytes("00 07 00 00 00 00 00 00") + frame(answer(2)));
  EXPECT_TRUE(soon([&] { return lost == 1; }));
  EXPECT_THAT(handled, ElementsAre("answer 1"));
}

TEST_F(GameSocketTest, ComesBackAfterALostConnection) {
  play(500);
  // Six bytes don't even fill a head. Left in the buffer, they would spoil the first frame of the
  // next connection.
  server.say(frame(answer(1)).substr(0, 6));
  silence();
  server.hangUp();
  ASSERT_TRUE(soon([&] { return lost == 1; }));

  logInAgain();
  EXPECT_EQ(hex(hear()).substr(0, 23), "00 1F 00 00 02 73 00 04") << "counts from the start";
  server.say(playerInfo(0) + frame(answer(2)));
  EXPECT_TRUE(soon([] { return !handled.empty(); }));
  EXPECT_THAT(handled, ElementsAre("answer 2")) << "half a frame of the old connection is forgotten";
}

TEST_F(GameSocketTest, TellsWhenNobodyIsThere) {
  Ticket nowhere = tom();
  nowhere.port = 1;
  logIn(nowhere);
  // The failure is told in a later step, so a caller can finish its own work before it hears of
  // it.
  EXPECT_EQ(lost, 0) << "never inside the call";
  EXPECT_TRUE(soon([&] { return lost == 1; }));
}

TEST_F(GameSocketTest, DoesNotWaitForeverForTheLogin) {
  logIn(tom());
  ASSERT_NE(hear(), "");
  // The server has accepted but says nothing. The limit lies between 19 and 21 seconds of stage
  // time.
  stage.pass(19s);
  EXPECT_EQ(lost, 0);
  stage.pass(2s);
  EXPECT_EQ(lost, 1);
}

TEST_F(GameSocketTest, ClosesWhenTheServerWantsANewLogin) {
  play();
  // Both messages arrive together, yet the second may not reach its handler once the first has
  // closed the connection.
  server.say(frame(msg::ReLoginResMsg()) + frame(answer(1)));
  EXPECT_TRUE(soon([&] { return lost == 1; }));
  EXPECT_TRUE(handled.empty());
}

TEST_F(GameSocketTest, FollowsTheServersClock) {
  EXPECT_EQ(serverTime(), 0);
  int64_t now = 100'000;
  driveWallClock([&] { return now; });
  play();
  server.say(frame(ping(5'000'000)));
  ASSERT_EQ(hear().size(), 8);
  // The ping set the server's time to 5,000,000 at this moment, and the local clock carries it on
  // by 1500 ms.
  now += 1500;
  EXPECT_EQ(serverTime(), 5'001'500);
  driveWallClock({});
}

TEST_F(GameSocketTest, PingsOnceWhenTheServerFallsSilent) {
  play();
  server.say(frame(ping(1)));
  // Takes the reply to the server's ping out of the way, so that what is heard later is the
  // client's own.
  hear();
  stage.pass(29s);
  EXPECT_EQ(silence(), "");
  // 89 seconds of silence bring one ping of eight bytes, not one for each interval.
  stage.pass(60s);
  EXPECT_EQ(hear().size(), 8);
  EXPECT_EQ(silence(), "");
}
