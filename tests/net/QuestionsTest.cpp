#include "game/net/Questions.h"

#include "proto/Ask.h"
#include "proto/home.pb.h"
#include "tests/net/Online.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct LightStar {
  int star;
  auto message() const { return request(Ask::LightStar, {star}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct Harvest {
  int building;
  auto message() const { return request(Ask::Harvest, {building}); }
  bool isAnswer(const msg::BuildingResMsg& state) const { return state.itemid() == building; }
};

struct ReadReport {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::BattleReport); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct ViewProfile {  // the answer doesn't say whose it is
  static constexpr bool REPEATABLE = true;
  int player;
  auto message() const { return request(Ask::BattleReport, {player}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct Dig {  // whatever comes next tells what was found
  auto message() const { return request(Ask::Dig, {1}); }
};

const char* nameOf(Ending how) {
  constexpr const char* NAMES[] = {" answered", " refused", " late", " lost"};
  return NAMES[static_cast<int>(how)];
}

class QuestionsTest : public Online {
 protected:
  void SetUp() override { play(); }

  template <class Question>
  void askAs(const std::string& asker, const Question& question) {
    ask(player, question, [this, asker](Ending how) { told.push_back(asker + nameOf(how)); });
  }

  void arrive(const Message& message) {
    server.say(frame(message));
    silence();
  }

  void ping() {
    msg::PingResMsg ping;
    ping.set_time(1);
    server.say(frame(ping));
    EXPECT_EQ(hear().size(), 8) << "is answered, and nothing else is said";
  }

  static msg::BuildingResMsg building(int id) {
    msg::BuildingResMsg building;
    building.set_itemid(id);
    building.set_producetime(0);
    return building;
  }

  Owner player;
  std::vector<std::string> told;
};

}  // namespace

TEST_F(QuestionsTest, EachHasItsOwnAnswer) {
  askAs("star", LightStar{3});
  askAs("mine", Harvest{1});
  askAs("farm", Harvest{2});
  arrive(building(2));
  EXPECT_THAT(told, ElementsAre("farm answered"));
  EXPECT_TRUE(waiting<Harvest>());
  arrive(building(1));
  EXPECT_THAT(told, ElementsAre("farm answered", "mine answered"));
  EXPECT_FALSE(waiting<Harvest>());
  EXPECT_TRUE(waiting<LightStar>());
}

TEST_F(QuestionsTest, TheSameOneGoesOutOnceAndAllWhoAskHear) {
  askAs("one", LightStar{3});
  askAs("another", LightStar{3});
  EXPECT_EQ(hear().size(), 12);
  arrive(msg::BookResMsg());
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("one answered", "another answered"));
  askAs("again", LightStar{3});
  EXPECT_EQ(hear().size(), 12) << "it has ended, and goes out again";
}

TEST_F(QuestionsTest, ARefusalEndsTheOldestOneOnly) {
  std::vector<std::string> words;
  on<Refused>(player, [&](const Refused& refused) { words.push_back(refused.text); });
  askAs("dig", Dig{});
  askAs("star", LightStar{3});
  arrive(msg::ErrorResMsg());
  EXPECT_THAT(told, ElementsAre("dig refused"));
  EXPECT_THAT(words, ElementsAre("")) << "told even without words";
  askAs("dig", Dig{});
  arrive(msg::ErrorResMsg());
  EXPECT_THAT(told, ElementsAre("dig refused", "star refused"));
}

TEST_F(QuestionsTest, EndAfterSixSecondsWhenTheyMayBeRepeated) {
  askAs("report", ReadReport{});
  stage.pass(5900ms);
  EXPECT_TRUE(waiting<ReadReport>());
  EXPECT_NEAR(model<Questions>().longestWait().value(), 5900, 20);
  stage.pass(200ms);
  EXPECT_THAT(told, ElementsAre("report late"));
  EXPECT_FALSE(waiting<ReadReport>());
  EXPECT_FALSE(model<Questions>().longestWait());
  arrive(msg::BookResMsg());
  EXPECT_EQ(told.size(), 1) << "whoever asked has heard of it";
}

TEST_F(QuestionsTest, AnAnswerThatComesTooLateIsNotTakenForTheNext) {
  askAs("Ann", ViewProfile{1});
  stage.pass(6100ms);
  askAs("Tom", ViewProfile{2});
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("Ann late"));
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("Ann late", "Tom answered"));
}

TEST_F(QuestionsTest, DeedsAreAskedForOnceHoweverSlowTheServerIs) {
  askAs("star", LightStar{3});
  hear();
  for (int i = 0; i < 2; ++i) {
    stage.pass(10s);
    askAs("again", LightStar{3});
    ping();
  }
  EXPECT_THAT(told, IsEmpty());
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("star answered", "again answered", "again answered"));
}

// Nobody can tell whether it was done: the next login does.
TEST_F(QuestionsTest, ADeedThatStaysUnansweredEndsTheConnection) {
  askAs("star", LightStar{3});
  hear();
  for (int i = 0; i < 2; ++i) {
    stage.pass(10s);
    ping();
  }
  EXPECT_THAT(told, IsEmpty());
  stage.pass(10s);
  EXPECT_THAT(told, ElementsAre("star lost"));
}

// A server that stands still gets no more of what the player taps meanwhile.
TEST_F(QuestionsTest, ASilentServerIsGivenUp) {
  int lost = 0;
  on<ConnectionLost>(player, [&](const auto&) { ++lost; });
  stage.pass(60s);
  EXPECT_EQ(lost, 0) << "nobody waits for it";
  askAs("star", LightStar{3});
  hear();
  for (int i = 0; i < 11; ++i) {
    stage.pass(1s);
    askAs("again", LightStar{3});
  }
  EXPECT_EQ(silence(), "");
  EXPECT_EQ(lost, 0);
  stage.pass(1s);
  EXPECT_EQ(lost, 1);
  EXPECT_EQ(told.size(), 12);
  askAs("later", LightStar{3});
  stage.step();
  EXPECT_EQ(told.back(), "later lost");
}

TEST_F(QuestionsTest, SomeAreAnsweredByWhateverComesNext) {
  askAs("dig", Dig{});
  msg::PingResMsg ping;
  ping.set_time(1);
  arrive(ping);
  EXPECT_THAT(told, IsEmpty()) << "a ping comes unasked";
  server.say(pack({0, 9999, ""}));
  silence();
  EXPECT_THAT(told, ElementsAre("dig answered")) << "also by what nobody here knows";
}

TEST_F(QuestionsTest, EndWithTheConnection) {
  askAs("star", LightStar{3});
  askAs("mine", Harvest{1});
  server.hangUp();
  EXPECT_TRUE(soon([&] { return told.size() == 2; }));
  EXPECT_THAT(told, ElementsAre("star lost", "mine lost"));

  askAs("star", LightStar{4});
  EXPECT_EQ(told.size(), 2) << "never inside the call";
  stage.step();
  EXPECT_THAT(told, ElementsAre("star lost", "mine lost", "star lost")) << "it never went out";
}

TEST_F(QuestionsTest, KeepWhatTheAskerHoldsUntilTheyEnd) {
  auto loading = std::make_shared<int>();
  const std::weak_ptr<int> held = loading;
  ask(player, LightStar{3}, [loading = std::move(loading)](Ending) {});
  EXPECT_FALSE(held.expired());
  arrive(msg::BookResMsg());
  EXPECT_TRUE(held.expired());
}
