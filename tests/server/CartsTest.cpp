/*
 * Sends escort carts down the road of a running server and checks what the connected players are
 * told. A Visitor logs in, sends a wish and reads the answers in the order they arrive, so an
 * answer left unread can be mistaken for that of a later wish. The tests move the shared clock,
 * now, by hand. Players and dice are set before open(), because the server starts with them.
 */
#include "proto/Battle.h"
#include "proto/Chat.h"
#include "proto/Escorts.h"
#include "proto/battle.pb.h"
#include "proto/road.pb.h"
#include "server/Dice.h"
#include "tests/server/Neighbours.h"
#include "tests/server/Prepared.h"

using namespace testing;

namespace {

constexpr auto TOM = "challenger", STRONG = "champion";

// Carts of players who are connected, at noon.
class CartsTest : public Neighbours {
 protected:
  CartsTest() {
    settings.players = PROJECT_ROOT "/server/prepared";
    dice().seed(1);
    open();
  }

  struct Visitor : Guest {
    Visitor(const Settings& server, const std::string& name) : Guest(server) {
      // The answer is used without a check, so the name has to belong to a prepared account.
      const auto player = arriveAgain(name, name);
      id = player->userid();
      coin = player->coin();
    }
    // An empty parameter is left out of the message altogether instead of being sent as an empty
    // string.
    void wish(int action, const std::string& param = "") {
      msg::TransFoodReqMsg wish;
      wish.set_msgtype(action);
      if (!param.empty()) wish.add_params(param);
      send(wish);
    }
    // What he is told after that wish.
    msg::TransInfoResMsg state(int action, const std::string& param = "") {
      // The answer is dereferenced at once, so this suits only wishes that bring a
      // TransInfoResMsg.
      wish(action, param);
      return *hear<msg::TransInfoResMsg>();
    }
    // The reason for a refusal comes in the same message type that confirms a wish, followed by an
    // error. Both are used up here. Confirmations of earlier wishes have to be read before, or
    // their action would be returned as the reason.
    int refusal() {
      const int words = hear<msg::TransActionResMsg>()->actionid();
      EXPECT_TRUE(hear<msg::ErrorResMsg>());
      return words;
    }
    void rob(int64_t owner) {
      msg::BattleReqMsg wish;
      wish.set_battletype(BattleType::Escort);
      wish.add_battleparams(1);
      wish.set_relateduid(owner);
      send(wish);
    }

    int64_t id = 0;
    // What he had at login; later gains don't change it.
    int coin = 0;
  };
  // The Visitor is built in place in the caller's variable, so it is never copied or moved along
  // with its connection.
  Visitor visitor(const std::string& name) const { return Visitor(server->settings(), name); }
};

}  // namespace

TEST_F(CartsTest, theRoadIsThereBeforeThePlayersOwnState) {
  Visitor tom = visitor(TOM);
  tom.wish(EscortAction::Enter);
  // This first list is thrown away. It only moves the reading past the log, so that the next one
  // holds exactly what follows.
  std::vector<std::string> told = tom.hearUntil<msg::TransAllLogResMsg>();
  told = tom.hearUntil<msg::TransInfoResMsg>();
  EXPECT_THAT(told, ElementsAre("msg.overTransAllResMsg", "msg.TransAllFoodResMsg", "msg.TransFoodRankResMsg",
                                "msg.TransInfoResMsg"));
  const msg::TransInfoResMsg own = tom.state(EscortAction::Enter);
  // The six carts pay 1, 1.2, 1.5, 2, 2.5 and 3 times the lowest value: 32500 * 1.5 = 48750, for
  // example.
  EXPECT_THAT(own.vehiclecoin(), ElementsAre(32500, 39000, 48750, 65000, 81250, 97500));
  EXPECT_EQ(own.transcount(), 3);
  EXPECT_EQ(own.robcount(), 3);
  EXPECT_GT(own.battlenum(), 0);
}

TEST_F(CartsTest, noDrawBringsALesserCart) {
  Visitor tom = visitor(TOM);
  int cart = tom.state(EscortAction::DrawCart).vehicleid();  // the first is free
  EXPECT_EQ(tom.hear<msg::TransActionResMsg>()->actionid(), EscortAction::DrawCart);
  // Chance decides how many draws it takes, so the loop runs until cart 5, the best that can be
  // drawn. Each paid draw answers with the price, the cart and the confirmation, and all three are
  // read so that refusal() below doesn't meet an old confirmation.
  while (cart < 5) {
    tom.wish(EscortAction::DrawCart);
    ASSERT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -20);
    const int next = tom.hear<msg::TransInfoResMsg>()->vehicleid();
    EXPECT_GE(next, cart);
    cart = next;
    EXPECT_TRUE(tom.hear<msg::TransActionResMsg>());
  }
  tom.wish(EscortAction::DrawCart);
  EXPECT_EQ(tom.refusal(), EscortRefusal::BestDrawn);
  tom.wish(EscortAction::BuyTopCart);
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->yuanbao(), -150);
  // Cart 6 can't be drawn, as the refusal at 5 shows; it is only bought.
  EXPECT_EQ(tom.hear<msg::TransInfoResMsg>()->vehicleid(), 6);
}

TEST_F(CartsTest, aCartComesHomeOnceWhileThereIsNoServer) {
  // It is 13:50 when the cart leaves and 14:30 when the server opens again. The road closes at
  // 14:00, so this also shows that a cart under way still arrives after that.
  now += 110 * MINUTE;
  // The visitor lives only inside the lambda, so he is gone before the server is.
  const int before = [&] {
    Visitor tom = visitor(TOM);
    EXPECT_EQ(tom.state(EscortAction::Start).transcount(), 2);
    tom.wish(EscortAction::Start);
    // The comma first reads the confirmation of the start; the refusal belongs to the second wish.
    EXPECT_EQ((tom.hear<msg::TransActionResMsg>(), tom.refusal()), EscortRefusal::IsUnderWay);
    return tom.coin;
  }();
  server.reset();
  now += 40 * MINUTE;
  open();
  Visitor tom = visitor(TOM);
  // The login already counts the 32500, so the cart was paid before he asks for the road.
  EXPECT_EQ(tom.coin, before + 32500);
  tom.wish(EscortAction::Enter);
  const auto home = tom.hear<msg::overTransAllResMsg>();
  ASSERT_EQ(home->overlist_size(), 1);
  EXPECT_EQ(home->overlist(0).coin(), 32500);
  EXPECT_EQ(tom.hear<msg::TransFoodRankResMsg>()->ranklist(0).coin(), 32500);
  EXPECT_EQ(tom.hear<msg::TransInfoResMsg>()->transcd(), 0);
  // The report has to be acknowledged by its number before the list of arrivals is empty again.
  tom.wish(EscortAction::ResultSeen, std::to_string(home->overlist(0).transid()));
  tom.wish(EscortAction::Enter);
  EXPECT_EQ(tom.hear<msg::overTransAllResMsg>()->overlist_size(), 0);
}

TEST_F(CartsTest, nothingLeavesWhenTheRoadCloses) {
  // One tick before 14:00 a cart may still leave, at 14:00 sharp none may. It takes two players,
  // since the first has a cart under way and would be refused for that.
  now += 2 * HOUR - 1;
  Visitor tom = visitor(TOM), strong = visitor(STRONG);
  EXPECT_EQ(strong.state(EscortAction::Start).transcount(), 2);
  ++now;
  tom.wish(EscortAction::Start);
  EXPECT_EQ(tom.refusal(), EscortRefusal::NotOpen);
}

TEST_F(CartsTest, everybodyHearsWhenTheRoadOpens) {
  constexpr int ROAD_OPENS = 28;  // a row of the chat's texts
  now += 5 * HOUR - SECOND;
  Visitor tom = visitor(TOM);
  now += SECOND;
  // Other system lines may come first. If the right one never does, line ends up null and the
  // check below fails.
  auto line = heard(tom, ChatChannel::System);
  while (line && line->code() != ROAD_OPENS) line = heard(tom, ChatChannel::System);
  EXPECT_TRUE(line);
}

TEST_F(CartsTest, aFriendGoesAlongOnceADay) {
  Visitor tom = visitor(TOM), strong = visitor(STRONG), veteran = visitor("veteran");
  // Friendship takes a request from both sides. The notice is awaited because the partner can be
  // chosen only once the server has made them friends.
  for (Visitor* each : {&tom, &veteran}) {
    act(*each, FriendAction::Add, strong.id);
    act(strong, FriendAction::Add, each->id);
    while (!heard(*each, ChatChannel::Notice)->inputmsg().ends_with("成了您的好友。")) continue;
  }
  EXPECT_EQ(tom.state(EscortAction::Start, std::to_string(strong.id)).friendid(), strong.id);
  // The veteran is told at once, without asking, that their common friend is taken; his next Enter
  // repeats it.
  EXPECT_EQ(veteran.hear<msg::TransFriendFilterResMsg>()->friends(), std::to_string(strong.id));
  EXPECT_EQ(veteran.state(EscortAction::Enter).friends(), std::to_string(strong.id));
  veteran.wish(EscortAction::Start, std::to_string(strong.id));
  EXPECT_EQ(veteran.refusal(), EscortRefusal::PartnerIsTired);
  // Whoever goes along with a cart can't rob it, though he is free to ask.
  strong.rob(tom.id);
  EXPECT_EQ(strong.refusal(), EscortRefusal::Accompanies);
}

TEST_F(CartsTest, aRobberTakesAQuarterTwice) {
  Visitor tom = visitor(TOM), robber = visitor(STRONG);
  robber.state(EscortAction::Enter);  // he is there before the cart
  tom.state(EscortAction::Start);
  // The robber hears of the new cart without asking, and reading that here keeps it out of the
  // list below.
  ASSERT_TRUE(robber.hear<msg::OneTransResMsg>());
  robber.rob(tom.id);
  EXPECT_THAT(robber.hearUntil<msg::OneTransResMsg>(),
              ElementsAre("msg.BattleResMsg", "msg.PropertiesResMsg", "msg.TransLogResMsg",
                          "msg.TransInfoResMsg", "msg.OneTransResMsg"));
  const auto log = tom.hear<msg::TransLogResMsg>();
  ASSERT_TRUE(log);
  EXPECT_EQ(log->type(), 2);
  EXPECT_EQ(log->result(), 1);
  EXPECT_EQ(log->relatedname(), prepared(STRONG).name);
  // A quarter of 32500.
  EXPECT_EQ(log->robcoin(), 8125);

  robber.rob(tom.id);
  EXPECT_EQ(robber.refusal(), EscortRefusal::JustRobbed);
  // The cart may be robbed again by now, but the robber himself still has to pause. Paying 4 gold
  // ends his pause, not the cart's.
  now += 4 * MINUTE - 1;
  robber.rob(tom.id);
  EXPECT_EQ(robber.refusal(), EscortRefusal::HasToRest);
  robber.wish(EscortAction::ClearRobberyPause);
  EXPECT_EQ(robber.hear<msg::PropertiesResMsg>()->yuanbao(), -4);
  robber.rob(tom.id);
  const auto cart = robber.hear<msg::OneTransResMsg>();
  ASSERT_TRUE(cart);
  // Two robberies of 8125 leave 16250, which is 50 percent. A third finds nothing that may be
  // taken.
  EXPECT_EQ(cart->coin(), 16250);
  EXPECT_EQ(cart->rate(), 50);
  now += 6 * MINUTE;
  robber.rob(tom.id);
  EXPECT_EQ(robber.refusal(), EscortRefusal::NothingLeft);

  msg::IntReqMsg look;
  look.set_msgtype(Ask::BattleReport);
  look.add_params(BattleType::Escort);
  // The log carries the number of the battle report. Asking for it also marks that log as seen,
  // which is why just one of the two is left below.
  look.add_strparams(std::to_string(log->reportid()));
  tom.send(look);
  EXPECT_THAT(tom.hear<msg::BatReportResMsg>()->json(), HasSubstr(prepared(STRONG).name));
  tom.wish(EscortAction::Enter);
  EXPECT_EQ(tom.hear<msg::TransAllLogResMsg>()->loglist_size(), 1) << "he has seen the other one";
  // Almost 31 minutes after the start the cart is home, with what the two robberies left.
  now += 21 * MINUTE;
  EXPECT_EQ(tom.hear<msg::overTransResMsg>()->coin(), 16250);

  // The same account logs in on a second connection while the first still exists, and the last
  // notice has to repeat what he won.
  Visitor back = visitor(STRONG);
  EXPECT_THAT(back.hear<msg::NoticeResMsg>()->list().rbegin()->content(), HasSubstr("获得8125钱币"))
      << "his line broke before he saw it";
}
