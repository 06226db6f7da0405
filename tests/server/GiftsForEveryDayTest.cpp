/*
 * Lets days go by on a clock that stands until a test moves it, and checks which gifts the server
 * then offers, pays and refuses. After a jump of the clock the server speaks unasked, so many
 * expectations read a message that no request called for. Where a setting has to change or the
 * player has to be away, the server is ended and opened again on the same data. The second fixture
 * runs the server as a separate process instead, because it has to die by signals and by a crash.
 */
#include "engine/platform/Time.h"
#include "proto/Activities.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/item.pb.h"
#include "proto/player.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "tests/server/Playing.h"
#include "tests/server/StandingClock.h"
#include "tests/subjects/SmallServer.h"

using testing::ElementsAre;

namespace {

// What each day brings the player, on a clock that the test moves.
class GiftsForEveryDay : protected StandingClock, public Playing {
 protected:
  // The clock is the first base, so it stands before the server of Playing starts and outlasts it.
  // From noon, adding one DAY crosses exactly one midnight.
  GiftsForEveryDay() : StandingClock(1'799'971'200'000 + DAY / 2) {}  // noon

  // Also clears away what the login sends, up to its last message. What a test hears afterwards is
  // then an answer or the news of a new day.
  void enter(const json& has) {
    play(has);
    while (tom.hear<msg::SignInfoResMsg>()->actionid() != SignNews::State) continue;
    ASSERT_TRUE(tom.hear<msg::NoticeResMsg>()) << "the last word of a login";
  }
  // Sends the wish and reads nothing. Tests that expect a refusal use this one, since sign() would
  // drop the refusal while it waits for a sign-in message.
  void want(int action) {
    msg::SignActionReqMsg wish;
    wish.set_actionid(action);
    wish.set_userid(10001);
    wish.set_param("");
    tom.send(wish);
  }
  std::vector<std::string> sign(int action) {
    want(action);
    return signTold();
  }
  // Three texts: the days signed, a mark that changes after the fifth signing, and the current day
  // of the period. An empty list stands for no message, so that the comparison fails in an orderly
  // way.
  std::vector<std::string> signTold() {
    const auto told = tom.hear<msg::SignInfoResMsg>();
    return told ? std::vector<std::string>(told->paraminfo().begin(), told->paraminfo().end())
                : std::vector<std::string>();
  }
  // Passes over news of other activities until the seven days are among them. The texts are the
  // days whose gifts are taken, an empty one, and the count of login days.
  std::vector<std::string> loginGifts() {
    while (const auto told = tom.hear<msg::ActiveInfoResMsg>())
      for (const msg::OneActive& activity : told->activeinfo())
        if (activity.activeid() == Activity::SevenDays)
          return {activity.param().begin(), activity.param().end()};
    return {};
  }
  // Each call uses a new order number and waits until the payment is answered.
  void order() {
    msg::PayReqMsg order;
    order.set_token("any");
    order.set_orderid(++orders);
    tom.send(order);
    EXPECT_TRUE(tom.hear<msg::PayResMsg>());
  }

  int64_t orders = 0;
};

}  // namespace

TEST_F(GiftsForEveryDay, aPeriodBeginsWithTheFirstSignInAndTheNextAfterItsEnd) {
  enter({{"purse", {{"gold", 1000}}}});
  EXPECT_THAT(sign(SignAction::Sign), ElementsAre("1", "", "1"));
  // Days 2 and 3 go by without him, which leaves two to make up for.
  now += 3 * DAY;
  EXPECT_THAT(signTold(), ElementsAre("1", "", "4"));
  EXPECT_THAT(sign(SignAction::Sign), ElementsAre("1,4", "", "4"));
  // The earliest missed day is filled first: 2, then 3. After that nothing is left to make up.
  EXPECT_THAT(sign(SignAction::MakeUp), ElementsAre("1,2,4", "", "4"));
  EXPECT_THAT(sign(SignAction::MakeUp), ElementsAre("1,2,3,4", "", "4"));
  want(SignAction::MakeUp);
  EXPECT_TRUE(refused()) << "none is missed";
  now += DAY;
  EXPECT_THAT(signTold(), ElementsAre("1,2,3,4", "", "5"));
  EXPECT_THAT(sign(SignAction::Sign), ElementsAre("1,2,3,4,5", "", "5"));
  // The fifth signing is told first, and the mark in the middle follows in a message of its own.
  EXPECT_THAT(signTold(), ElementsAre("1,2,3,4,5", "1", "5"));
  // Day 5 and 25 more make 30, the last day of the period. One day later the list is empty again.
  now += 25 * DAY;
  EXPECT_THAT(signTold(), ElementsAre("1,2,3,4,5", "1", "30"));
  now += DAY;
  EXPECT_THAT(signTold(), ElementsAre("", "", "1")) << "the next ones wait for him";
  // Still day 1: the new period doesn't run until he signs, so waiting costs him no day.
  now += DAY;
  EXPECT_THAT(signTold(), ElementsAre("", "", "1"));
  EXPECT_THAT(sign(SignAction::Sign), ElementsAre("1", "", "1"));
}

TEST_F(GiftsForEveryDay, signingInBringsShovelsForWhoeverHasNoneLeft) {
  enter({{"purse", {{"hoe", 0}}}});
  ask(Ask::Dig, {1});
  EXPECT_TRUE(refused());
  sign(SignAction::Sign);
  ask(Ask::Dig, {1});
  EXPECT_TRUE(tom.hear<msg::MiningResMsg>());
}

TEST_F(GiftsForEveryDay, sevenDaysOnWhichHeComesBringOneGiftEach) {
  // He came on two days before and took the gift of the first. Today's login makes it three, and
  // the gift of day 2 stays untaken.
  enter({{"activities", {{"loginDays", 2}, {"taken", {{Activity::SevenDays, {1}}}}}}});
  ask(Ask::Activities, {});
  EXPECT_THAT(loginGifts(), ElementsAre("1,", "", "3"));
  ask(Ask::TakeActivityAward, {Activity::SevenDays});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->prestige(), 100);
  // The request names no day. The server gives the gift of the current one, 3, and doesn't make up
  // for day 2.
  EXPECT_THAT(loginGifts(), ElementsAre("1,3,", "", "3"));
  now += DAY;
  EXPECT_THAT(loginGifts(), ElementsAre("1,3,", "", "4")) << "at midnight he hears of the next one";
  // Three days pass in one jump, yet the count rises from 4 to 5, since he is met only once after
  // it.
  now += 3 * DAY;
  EXPECT_THAT(loginGifts(), ElementsAre("1,3,", "", "5")) << "only days on which he was here count";
}

TEST_F(GiftsForEveryDay, afterTheSeventhDayThereIsNoLoginGift) {
  // Six days and today's login make the seventh. On the day after, the count is told as 0 and a
  // request for the gift is refused.
  enter({{"activities", {{"loginDays", 6}}}});
  ask(Ask::Activities, {});
  EXPECT_THAT(loginGifts(), ElementsAre("", "", "7"));
  now += DAY;
  EXPECT_THAT(loginGifts(), ElementsAre("", "", "0"));
  ask(Ask::TakeActivityAward, {Activity::SevenDays});
  EXPECT_TRUE(refused());
}

TEST_F(GiftsForEveryDay, atMidnightEveryKindOfGiftIsToldThatBeginsAnew) {
  enter({});
  now += DAY;
  // The kind is named with an empty list and not left out, so that the client hears that its old
  // marks are void.
  EXPECT_EQ(tom.hear<msg::GiftResMsg>()->list(), R"({"2":[]})");
}

TEST_F(GiftsForEveryDay, eachDayOnWhichHeBuysGoldBringsTheNextAward) {
  enter({});
  // The amount of a recharge is a setting of the server, so it is ended and opened anew with the
  // value that the orders below need.
  server.reset();
  settings.recharge = 300;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  ASSERT_TRUE(tom.hear<msg::NoticeResMsg>());
  ask(Ask::TakeGift, {GiftType::SevenDays, 1});
  EXPECT_TRUE(refused()) << "nothing was bought";
  // Two numbers: the gold bought today, and whether today's award is taken.
  const auto recharged = [this] {
    const auto told = tom.hear<msg::IntResMsg>();
    EXPECT_EQ(told->msgtype(), Told::SevenDayAward);
    return std::vector<int>(told->params().begin(), told->params().end());
  };
  order();
  ask(Ask::SevenDayAward, {});
  EXPECT_THAT(recharged(), ElementsAre(300, 0));
  ask(Ask::TakeGift, {GiftType::SevenDays, 1});
  const auto first = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(first->coin(), 50000);
  EXPECT_EQ(first->strengthenstone(), 50);
  EXPECT_THAT(recharged(), ElementsAre(300, 1));
  ask(Ask::TakeGift, {GiftType::SevenDays, 1});
  EXPECT_TRUE(refused()) << "once a day";
  now += DAY;
  EXPECT_THAT(recharged(), ElementsAre(0, 0));
  order();
  // The request is the same as on the first day, but the award is the second one: the server
  // counts the days itself.
  ask(Ask::TakeGift, {GiftType::SevenDays, 1});
  const auto second = tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(second->coin(), 80000);
  EXPECT_EQ(second->herosoul(), 60);
}

TEST_F(GiftsForEveryDay, whoeverWasAwayForLongIsWelcomedBackOnce) {
  // The title of the gift that waits, or nothing when the message says that it is closed.
  const auto waiting = [this] {
    const msg::OneCompen told = tom.hear<msg::CompenInfoResMsg>()->compeninfo(0);
    return told.isclose() ? std::string() : told.title();
  };
  enter({});
  // Ended before the clock moves, so that the days pass while he is away and not while he is
  // connected.
  server.reset();
  now += 4 * DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_EQ(waiting(), "");
  server.reset();
  now += 7 * DAY;
  open();
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_EQ(waiting(), "久别重逢");
  ASSERT_TRUE(tom.comeBack("tom"));
  EXPECT_EQ(waiting(), "久别重逢") << "he has not taken it yet";
  // This gift goes by the number -1. The one for a crash, further down, is 1.
  ask(Ask::TakeCompensation, {-1});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), 50000);
  EXPECT_EQ(waiting(), "");
  ask(Ask::TakeCompensation, {-1});
  EXPECT_TRUE(refused());
}

namespace {

// The server as a program of its own, which can end in any way.
class CompensationTest : public testing::Test {
 protected:
  void begin() {
    // Ended first, because both use the same folder. The assignment alone would start the new
    // server while the old one still runs.
    server.reset();
    server = std::make_unique<SmallServer>(folder);
    // A new guest for the port of the new server. He has no key yet, so he has to log in with his
    // password.
    tom = std::make_unique<Guest>(Settings{.loginPort = server->loginPort()});
  }
  // The number of the gift that waits for the player; 0: none.
  int comeAgain() {
    EXPECT_TRUE(tom->arriveAgain("tom"));
    const auto told = tom->hear<msg::CompenInfoResMsg>();
    return told && !told->compeninfo(0).isclose() ? told->compeninfo(0).compenid() : 0;
  }
  // The caller names the answer that he expects: the properties when the gift is paid, an error
  // when it is refused.
  template <class Answer>
  std::unique_ptr<Answer> take(int gift) {
    msg::IntReqMsg ask;
    ask.set_msgtype(Ask::TakeCompensation);
    ask.add_params(gift);
    tom->send(ask);
    return tom->hear<Answer>();
  }

  // Declared first and so destroyed last, after the guest and the server that works in it. It also
  // outlives each begin(), which is how the player is still known to the next server.
  const Folder folder;
  std::unique_ptr<SmallServer> server;
  std::unique_ptr<Guest> tom;
};

}  // namespace

TEST_F(CompensationTest, aHardEndIsMadeUpForOnceAndNoOther) {
  begin();
  ASSERT_TRUE(tom->arrive("tom"));
  msg::ChooseSexReqMsg role;
  role.set_name("林破虏");
  role.set_sex("m");
  tom->send(role);
  ASSERT_TRUE(tom->hear<msg::ChooseSexResMsg>());

  // These three ask the server to end, and an orderly end owes the players nothing.
  for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
    server->end(signal);
    begin();
    EXPECT_EQ(comeAgain(), 0) << strsignal(signal);
  }
  server->crash();
  begin();
  EXPECT_EQ(comeAgain(), 1);
  const auto gift = take<msg::PropertiesResMsg>(1);
  EXPECT_EQ(gift->coin(), 20000);
  EXPECT_EQ(gift->anima(), 200);
  EXPECT_EQ(gift->strengthenstone(), 20);
  EXPECT_TRUE(tom->hear<msg::CompenInfoResMsg>()->compeninfo(0).isclose());
  EXPECT_TRUE(take<msg::ErrorResMsg>(1)) << "once";
  // He comes again to the same server, and the gift that he took isn't offered a second time.
  EXPECT_EQ(comeAgain(), 0);
}
