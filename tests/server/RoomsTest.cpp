/*
 * Requests of many kinds go to a server, first from a player without functions and then from one
 * with all of them, and only the names of the messages that come back are looked at. A request
 * counts as refused if an ErrorResMsg is among them. Since silence cannot be heard, each request
 * is followed by a second one whose answer marks the end.
 */
#include "proto/Ask.h"
#include "proto/league.pb.h"
#include "proto/road.pb.h"
#include "proto/welfare.pb.h"
#include "tests/server/Playing.h"

using testing::Contains;
using testing::Not;

namespace {

class RoomsTest : public Playing {
 protected:
  // What he hears until a later question is answered.
  std::vector<std::string> answersTo(const Message& request) {
    tom.send(request);
    msg::ChooseSexReqMsg role;
    role.set_name("张飞");
    role.set_sex("m");
    tom.send(role);
    // Whatever the request brought is heard before this reply, as long as requests are answered in
    // the order they were sent.
    return tom.hearUntil<msg::ChooseSexResMsg>();
  }

  static msg::IntReqMsg asking(int what, const std::vector<int>& params = {}) {
    msg::IntReqMsg ask;
    ask.set_msgtype(what);
    ask.mutable_params()->Add(params.begin(), params.end());
    return ask;
  }
};

constexpr const char* REFUSAL = "msg.ErrorResMsg";

}  // namespace

TEST_F(RoomsTest, onlyWhoeverHasTheirButtonIsAnswered) {
  msg::LeagueReqMsg league;
  league.set_action(LeagueAction::Open);
  msg::SignActionReqMsg sign;
  sign.set_actionid(SignAction::Sign);
  sign.set_userid(0);
  sign.set_param("");
  msg::TransFoodReqMsg cart;
  cart.set_msgtype(EscortAction::DrawCart);
  const msg::IntReqMsg asks[] = {asking(Ask::SearchHeroes, {1, 1}),
                                 asking(Ask::ExchangeMoneyTree, {1}),
                                 asking(Ask::PrivilegeGifts),
                                 asking(Ask::OfferToAdviser, {1}),
                                 asking(Ask::Dig, {1}),
                                 asking(Ask::MysticalGoods),
                                 asking(Ask::Arena),
                                 asking(Ask::Ranking),
                                 asking(Ask::CollectMerit),
                                 asking(Ask::GoldMine, {MineAction::Overview}),
                                 asking(Ask::EnterWorldBoss),
                                 asking(Ask::BoardGame, {BoardAction::Enter, 1}),
                                 asking(Ask::Treasury),
                                 asking(Ask::EnterTournament)};
  std::vector<const Message*> questions = {&league, &sign, &cart};
  // The list keeps pointers, so the loop must run by reference: a copy would be gone after each
  // turn. The messages have to outlive both rounds of questions.
  for (const msg::IntReqMsg& ask : asks) questions.push_back(&ask);

  play({{"functions", json::array()}});
  for (const Message* question : questions)
    EXPECT_THAT(answersTo(*question), Contains(REFUSAL)) << question->ShortDebugString();
  playAgain(preparedPlayer(json{{"functions", allFunctions()}}.dump()));
  for (const Message* question : questions)
    EXPECT_THAT(answersTo(*question), Not(Contains(REFUSAL))) << question->ShortDebugString();
}

TEST_F(RoomsTest, aLoginAsksBeforeThereIsAnyButton) {
  play({{"functions", json::array()}});
  msg::TransFoodReqMsg road;
  // Enter and Leave pass, unlike DrawCart, which needs the button.
  for (const int action : {EscortAction::Enter, EscortAction::Leave}) {
    road.set_msgtype(action);
    EXPECT_THAT(answersTo(road), Not(Contains(REFUSAL)));
  }
  EXPECT_THAT(answersTo(asking(Ask::Activities)), Not(Contains(REFUSAL)));
  // With 2 the board may be entered without its button, while the same request with 1 is refused
  // in the test above.
  EXPECT_THAT(answersTo(asking(Ask::BoardGame, {BoardAction::Enter, 2})), Not(Contains(REFUSAL)));
}
