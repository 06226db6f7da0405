/*
 * Checks how questions to the server find their answers and how they end: answered, refused, late
 * or lost. A question type says what it sends, which message answers it, and whether it may be
 * repeated; one that may not is a deed. The tests ask under a name, let the server reply with the
 * number of the message it answers, and compare the order in which the askers were told. A second
 * fixture has a server that gives no such numbers, where matching goes by type, content and age,
 * and other time limits hold.
 */
#include "game/net/Questions.h"

#include <map>

#include "proto/Ask.h"
#include "proto/home.pb.h"
#include "proto/social.pb.h"
#include "tests/net/Online.h"

using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// Without REPEATABLE this is a deed: asking again while it waits sends nothing.
struct LightStar {
  int star;
  auto message() const { return request(Ask::LightStar, {star}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct Harvest {
  int building;
  auto message() const { return request(Ask::Harvest, {building}); }
  // The type alone isn't enough here, since a message about another building may come in between.
  bool isAnswer(const msg::BuildingResMsg& state) const { return state.itemid() == building; }
};

struct ReadReport {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::BattleReport); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

struct Enter {
  static constexpr bool REPEATABLE = true;
  auto message() const { return request(Ask::EnterTournament); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

// Repeatable, but with a value in it, so the order in which different values reach the server
// matters. It sends the same message as LightStar.
struct WriteNotice {
  static constexpr bool REPEATABLE = true;
  int words;
  auto message() const { return request(Ask::LightStar, {words}); }
  bool isAnswer(const msg::BookResMsg&) const { return true; }
};

// Has no isAnswer, so there is no particular message type to wait for.
struct Dig {  // whatever comes next tells what was found
  auto message() const { return request(Ask::Dig, {1}); }
};

const char* nameOf(Ending how) {
  // Indexed by the value of Ending, so the words have to stay in the order of its members.
  constexpr const char* NAMES[] = {" answered", " refused", " late", " lost"};
  return NAMES[static_cast<int>(how)];
}

class QuestionsTest : public Online {
 protected:
  void SetUp() override { play(); }

  // The number that its answer will carry.
  template <class Question>
  int32_t askAs(const std::string& asker, const Question& question) {
    // The map makes an Owner at the first use of a name, and the same name later means the same
    // asker.
    ask(askers[asker], question, [this, asker](Ending how) { told.push_back(asker + nameOf(how)); });
    // If nothing went out, this is still the number of the message before. The tests use that to
    // see whether a question was sent again.
    return model<GameSocket>().latest();
  }

  void arrive(const Message& message, int32_t answered) {
    server.say(frame(message, answered));
    silence();
  }

  void ping() {
    msg::PingResMsg ping;
    ping.set_time(1);
    server.say(frame(ping));
    // Eight bytes are a bare head, the reply to the ping. Anything more would mean that a question
    // went out as well.
    EXPECT_EQ(hear().size(), 8) << "is answered, and nothing else is said";
  }

  static msg::BuildingResMsg building(int id) {
    msg::BuildingResMsg building;
    building.set_itemid(id);
    building.set_producetime(0);
    return building;
  }

  Owner player;
  std::map<std::string, Owner> askers;
  std::vector<std::string> told;
};

// A server that doesn't say which question it answers.
class NamelessTest : public QuestionsTest {
 protected:
  void SetUp() override { play(0, false); }
  // The count starts at 0 and stays far below 7919 here, so the number can't lead to a question.
  void arrive(const Message& message) { QuestionsTest::arrive(message, 7919); }
};

}  // namespace

TEST_F(QuestionsTest, EachHasItsOwnAnswer) {
  const int32_t star = askAs("star", LightStar{3}), another = askAs("another", LightStar{4});
  const int32_t farm = askAs("farm", Harvest{2});
  EXPECT_THAT(onTheirWay<LightStar>(), ElementsAre(Field(&LightStar::star, 3), Field(&LightStar::star, 4)));
  arrive(msg::BookResMsg(), another);
  EXPECT_THAT(told, ElementsAre("another answered"));
  // The number is the farm's, but a book isn't what Harvest accepts, so the question goes on
  // waiting.
  arrive(msg::BookResMsg(), farm);
  arrive(msg::BookResMsg(), BY_ITSELF);
  EXPECT_THAT(told, ElementsAre("another answered")) << "it came by itself, or only with the answer";
  arrive(building(2), farm);
  EXPECT_THAT(told, ElementsAre("another answered", "farm answered"));
  EXPECT_FALSE(waiting<Harvest>());
  EXPECT_TRUE(waiting<LightStar>());
  arrive(msg::BookResMsg(), star);
  EXPECT_EQ(told.back(), "star answered");
}

TEST_F(QuestionsTest, TheSameOneGoesOutOnceAndAllWhoAskHearOnce) {
  const int32_t star = askAs("one", LightStar{3});
  askAs("another", LightStar{3});
  askAs("one", LightStar{3});
  // Three calls make one frame: eight bytes of head and four of body.
  EXPECT_EQ(hear().size(), 12);
  int ended = 0;
  // Counts only if the question is no longer waiting when its end is announced, so a listener may
  // ask it again at once.
  on<Ended<LightStar>>(player, [&](auto&) { ended += !waiting<LightStar>(); });
  arrive(msg::BookResMsg(), star);
  // The number has been dealt with, and the second answer finds nobody. The one who asked twice
  // was told once.
  arrive(msg::BookResMsg(), star);
  EXPECT_THAT(told, ElementsAre("one answered", "another answered"));
  EXPECT_EQ(ended, 1);
  askAs("again", LightStar{3});
  EXPECT_EQ(hear().size(), 12) << "it has ended, and goes out again";
}

TEST_F(QuestionsTest, ARefusalEndsWhatItRefuses) {
  std::vector<std::string> words;
  on<Refused>(player, [&](const Refused& refused) { words.push_back(refused.text); });
  const int32_t dig = askAs("dig", Dig{}), star = askAs("star", LightStar{3});
  // Sent without asking, so its refusal ends no question, though the listener for refusals still
  // hears of it.
  send(request(Ask::StorySeen));
  arrive(msg::ErrorResMsg(), model<GameSocket>().latest());
  EXPECT_THAT(told, IsEmpty()) << "nobody waits for that";
  arrive(msg::ErrorResMsg(), star);
  EXPECT_THAT(told, ElementsAre("star refused"));
  EXPECT_THAT(words, ElementsAre("", "")) << "told even without words";
  // Even a question that takes whatever comes next is refused by an error, not answered by it.
  arrive(msg::ErrorResMsg(), dig);
  EXPECT_THAT(told, ElementsAre("star refused", "dig refused"));
}

// What went out since may have changed the answer: he has left, and wants to be in again.
TEST_F(QuestionsTest, WhatMayBeRepeatedIsAskedAnewBehindADeed) {
  const int32_t first = askAs("one", Enter{});
  EXPECT_EQ(askAs("another", Enter{}), first);
  hear();
  // The client's reply to this ping goes out in between, but it is no deed, so the third asker
  // still joins the first question.
  ping();
  EXPECT_EQ(askAs("a third", Enter{}), first);
  send(request(Ask::LeaveTournament));
  const int32_t second = askAs("later", Enter{});
  EXPECT_NE(second, first);
  // Only those who asked before the leaving are served, for this answer tells of the state before
  // it.
  arrive(msg::BookResMsg(), first);
  EXPECT_THAT(told, ElementsAre("one answered", "another answered", "a third answered"));
  arrive(msg::BookResMsg(), second);
  EXPECT_EQ(told.back(), "later answered");
}

// An impatient finger comes back to the first star, and pays for it once. Who changes his mind and back again
// has the last word.
TEST_F(QuestionsTest, OnlyWhatMayBeRepeatedIsAskedAnewBehindItsLike) {
  askAs("one", LightStar{3});
  const int32_t other = askAs("one", LightStar{4});
  // The latest number is still that of star 4, so star 3 wasn't sent a second time.
  EXPECT_EQ(askAs("one", LightStar{3}), other) << "nothing went out";
  askAs("leader", WriteNotice{3});
  const int32_t second = askAs("leader", WriteNotice{4});
  // Here the same words do go out again, because 4 went out after them and would otherwise be the
  // server's last word.
  EXPECT_GT(askAs("leader", WriteNotice{3}), second);
  EXPECT_THAT(onTheirWay<WriteNotice>(), SizeIs(3));
}

TEST_F(QuestionsTest, EndAfterTwentySecondsWhenTheyMayBeRepeated) {
  const int32_t report = askAs("report", ReadReport{});
  hear();
  stage.pass(10s);
  // Keeps the server from counting as silent, which would end the connection before the question
  // gets late.
  ping();
  stage.pass(9800ms);
  EXPECT_TRUE(waiting<ReadReport>());
  // 10 s + 9.8 s in milliseconds, with some room for the steps in between.
  EXPECT_NEAR(model<Questions>().longestWait().value(), 19800, 100);
  stage.pass(200ms);
  EXPECT_THAT(told, ElementsAre("report late"));
  EXPECT_FALSE(waiting<ReadReport>());
  EXPECT_FALSE(model<Questions>().longestWait());

  askAs("again", ReadReport{});
  EXPECT_EQ(hear().size(), 10) << "the server may know more by now";
  stage.pass(5000ms);
  EXPECT_EQ(told.size(), 1);
  // Carries the number of the question that was given up, yet ends the new one of the same kind.
  arrive(msg::BookResMsg(), report);
  EXPECT_THAT(told, ElementsAre("report late", "again answered")) << "the late answer serves, too";
}

TEST_F(QuestionsTest, DeedsAreAskedForOnceHoweverSlowTheServerIs) {
  const int32_t star = askAs("star", LightStar{3});
  hear();
  for (int i = 0; i < 2; ++i) {
    stage.pass(10s);
    // Joins the deed that is waiting. The ping after it would hear more than eight bytes if it had
    // been sent again.
    askAs("again", LightStar{3});
    ping();
  }
  EXPECT_THAT(told, IsEmpty());
  arrive(msg::BookResMsg(), star);
  EXPECT_THAT(told, ElementsAre("star answered", "again answered"));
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
  // 30 seconds in all. The last ping was 10 seconds ago, which is still allowed, so it is the
  // unanswered deed that ends the connection and not the silence.
  stage.pass(10s);
  EXPECT_THAT(told, ElementsAre("star lost"));
}

// The next line counts its messages anew: a question there isn't one of before.
TEST_F(QuestionsTest, PatienceEndsWithTheConnection) {
  const int32_t star = askAs("star", LightStar{3});
  hear();
  stage.pass(10s);
  server.hangUp();
  ASSERT_TRUE(soon([&] { return told.size() == 1; }));
  logInAgain();
  hear();
  server.say(playerInfo(0));
  ASSERT_TRUE(soon([] { return send(msg::PingReqMsg()); }));
  // The count has started anew, so the new question has the very number of the lost one and must
  // not inherit its age.
  ASSERT_EQ(askAs("again", LightStar{3}), star);
  hear();
  for (int i = 0; i < 2; ++i) {
    // 21 seconds on the new line are within the limit. With the 10 from before they would be 31,
    // and the deed would count as lost.
    stage.pass(10500ms);
    ping();
  }
  EXPECT_THAT(told, ElementsAre("star lost"));
}

// A server that stands still gets no more of what the player taps meanwhile.
TEST_F(QuestionsTest, ASilentServerIsGivenUp) {
  int lost = 0;
  on<ConnectionLost>(player, [&](const auto&) { ++lost; });
  // Silence alone does no harm while no question is open.
  stage.pass(60s);
  EXPECT_EQ(lost, 0) << "nobody waits for it";
  askAs("star", LightStar{3});
  hear();
  // Asking again neither sends anything nor starts the wait anew: the connection lasts 11 seconds
  // and ends with the twelfth.
  for (int i = 0; i < 11; ++i) {
    stage.pass(1s);
    askAs("again", LightStar{3});
  }
  EXPECT_EQ(silence(), "");
  EXPECT_EQ(lost, 0);
  stage.pass(1s);
  EXPECT_EQ(lost, 1);
  EXPECT_THAT(told, ElementsAre("star lost", "again lost"));
  // With the connection gone the question can't go out, and its asker hears so in the next step.
  askAs("later", LightStar{3});
  stage.step();
  EXPECT_EQ(told.back(), "later lost");
}

TEST_F(QuestionsTest, SomeAreAnsweredByWhateverComesNext) {
  const int32_t dig = askAs("dig", Dig{});
  // Carries the right number, but a notice to all must not pass for what was dug up.
  arrive(msg::NoticeResMsg(), dig);
  EXPECT_THAT(told, IsEmpty()) << "that is for everybody";
  // Packed by hand, since frame() needs a message that the program knows.
  server.say(pack({dig, 9999, ""}));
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
  // The moved pointer makes the callback the sole holder. The object has to live while the
  // question waits and go as soon as it has ended.
  ask(player, LightStar{3}, [loading = std::move(loading)](Ending) {});
  EXPECT_FALSE(held.expired());
  arrive(msg::BookResMsg(), model<GameSocket>().latest());
  EXPECT_TRUE(held.expired());
}

TEST_F(NamelessTest, TheOldestThatFitsHasTheAnswer) {
  for (const int star : {3, 4}) askAs("star " + std::to_string(star), LightStar{star});
  askAs("farm", Harvest{2});
  arrive(building(1));
  EXPECT_THAT(told, IsEmpty()) << "nobody asked for that one";
  // The farm and both stars are waiting, but a book fits the stars only, and star 3 was asked
  // first.
  arrive(msg::BookResMsg());
  arrive(building(2));
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("star 3 answered", "farm answered", "star 4 answered"));
}

TEST_F(NamelessTest, ARefusalIsOfADeed) {
  askAs("report", ReadReport{});
  askAs("star", LightStar{3});
  // Both errors look alike. The first goes to the deed although the report is older, the second to
  // what is left.
  for (int i = 0; i < 2; ++i) arrive(msg::ErrorResMsg());
  EXPECT_THAT(told, ElementsAre("star refused", "report refused"));
}

TEST_F(NamelessTest, ADeedEndsAfterSixSecondsAndMayBeAskedAgain) {
  askAs("star", LightStar{3});
  hear();
  stage.pass(5900ms);
  // Asked again after 5.9 seconds, the deed isn't sent and doesn't get more time: 0.2 seconds
  // later it is late.
  askAs("star", LightStar{3});
  EXPECT_EQ(silence(), "");
  stage.pass(200ms);
  EXPECT_THAT(told, ElementsAre("star late"));

  askAs("another", LightStar{4});
  askAs("star", LightStar{3});
  // Two frames of twelve bytes. A deed that has become late no longer holds back the same one.
  EXPECT_EQ(hear().size(), 24) << "both go out";
  arrive(msg::BookResMsg());
  // The one book ends a single question, so besides the late star there is one more entry.
  EXPECT_EQ(told.size(), 2);
}

TEST_F(NamelessTest, WhatWasGivenUpHasTheLastAnswer) {
  askAs("star", LightStar{3});
  stage.pass(6100ms);
  askAs("another", LightStar{4});
  // Star 3 is older but already late, so the question that still waits comes first.
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("star late", "another answered"));
  // Nobody else waits for a book now, so the asker who was told "late" hears of the answer after
  // all.
  arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("star late", "another answered", "star answered")) << "whenever it comes";
}

TEST_F(NamelessTest, WhoeverAsksForADeedAgainHearsOfItOnce) {
  askAs("star", LightStar{3});
  stage.pass(6100ms);
  askAs("star", LightStar{3});
  // The first book answers the new question. The second fits the late one, but its asker already
  // knows and isn't told again.
  for (int i = 0; i < 2; ++i) arrive(msg::BookResMsg());
  EXPECT_THAT(told, ElementsAre("star late", "star answered"));
}

TEST_F(NamelessTest, WhatIsLateEndsQuietlyWithTheConnection) {
  askAs("star", LightStar{3});
  stage.pass(6100ms);
  server.hangUp();
  EXPECT_TRUE(soon([] { return !send(msg::PingReqMsg()); }));
  // The asker has heard "late" already, and no "lost" may follow it.
  EXPECT_THAT(told, ElementsAre("star late"));
}

TEST_F(NamelessTest, OnlyAMinuteOfSilenceEndsTheConnection) {
  askAs("star", LightStar{3});
  hear();
  // The deed is late after six seconds, but the line outlives the 50 seconds, unlike with a server
  // that names what it answers.
  stage.pass(50s);
  EXPECT_EQ(silence(), "");
  ping();
  stage.pass(70s);
  EXPECT_THAT(told, ElementsAre("star late")) << "nobody waits for anything";
  askAs("again", LightStar{3});
  hear();
  // The minute runs from the new question and not from the server's last word, which is already 70
  // seconds old: at 59 seconds the line still stands, at 61 it is gone.
  stage.pass(59s);
  EXPECT_TRUE(send(msg::PingReqMsg()));
  stage.pass(2s);
  EXPECT_FALSE(send(msg::PingReqMsg()));
}
