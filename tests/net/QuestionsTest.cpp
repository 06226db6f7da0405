#include "game/net/Questions.h"

#include "proto/Ask.h"
#include "tests/net/Online.h"

namespace {

struct LightStar {
  int star;
  auto message() const { return request(Ask::LightStar, {star}); }
};

struct Harvest {
  int building;
  auto message() const { return request(Ask::Harvest, {building}); }
};

class QuestionsTest : public Online {
 protected:
  void SetUp() override { play(); }

  void arrive(const Message& message) {
    server.say(frame(message));
    silence();
  }
};

}  // namespace

TEST_F(QuestionsTest, AreGivenBackInTheirOrder) {
  ask(LightStar{3});
  ask(Harvest{1});
  ask(LightStar{4});
  EXPECT_TRUE(waiting<LightStar>());
  EXPECT_EQ(answered<LightStar>()->star, 3);
  EXPECT_EQ(answered<LightStar>()->star, 4);
  EXPECT_FALSE(answered<LightStar>());
  EXPECT_FALSE(waiting<LightStar>());
  EXPECT_TRUE(waiting<Harvest>());
}

TEST_F(QuestionsTest, OpenTheGateAfterSixSecondsAndAreStillKnown) {
  ask(LightStar{3});
  stage.pass(5900ms);
  EXPECT_TRUE(waiting<LightStar>());
  EXPECT_NEAR(model<Questions>().longestWait().value(), 5900, 20);
  stage.pass(200ms);
  EXPECT_FALSE(waiting<LightStar>());
  EXPECT_FALSE(model<Questions>().longestWait());
  EXPECT_EQ(answered<LightStar>()->star, 3);
}

TEST_F(QuestionsTest, AnErrorAnswersTheOldest) {
  ask(LightStar{3});
  ask(Harvest{1});
  arrive(msg::ErrorResMsg());
  EXPECT_FALSE(waiting<LightStar>());
  EXPECT_TRUE(waiting<Harvest>());

  answered<Harvest>();
  ask(Harvest{1}, AnsweredBy::AnyMessage);
  ask(LightStar{4});
  arrive(msg::ErrorResMsg());
  EXPECT_FALSE(waiting<Harvest>());
  EXPECT_TRUE(waiting<LightStar>()) << "one error is one answer";
}

TEST_F(QuestionsTest, SomeAreAnsweredByWhateverComesNext) {
  ask(LightStar{3});
  ask(Harvest{1}, AnsweredBy::AnyMessage);
  msg::PingResMsg ping;
  ping.set_time(1);
  arrive(ping);
  EXPECT_TRUE(waiting<Harvest>()) << "a ping comes unasked";
  server.say(pack({0, 9999, ""}));
  silence();
  EXPECT_FALSE(waiting<Harvest>());
  EXPECT_TRUE(waiting<LightStar>());
}

TEST_F(QuestionsTest, EndWithTheConnection) {
  ask(LightStar{3});
  server.hangUp();
  EXPECT_TRUE(soon([] { return !waiting<LightStar>(); }));
  EXPECT_FALSE(answered<LightStar>());
  ask(LightStar{4});
  EXPECT_FALSE(waiting<LightStar>()) << "it never went out";
}
