#include <atomic>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "proto/road.pb.h"
#include "tests/server/Playing.h"

namespace {

// The dice game and the escorts.
class RoadTest : public Playing {
 protected:
  std::unique_ptr<msg::MyZillionaireResMsg> hearBoard(int news) {
    auto told = tom.hear<msg::MyZillionaireResMsg>();
    while (told && told->type() != news) told = tom.hear<msg::MyZillionaireResMsg>();
    return told;
  }
  void escort(int action) {
    msg::TransFoodReqMsg wish;
    wish.set_msgtype(action);
    tom.send(wish);
  }
};

}  // namespace

TEST_F(RoadTest, theBoardIsToldWhole) {
  play({});
  ask(Ask::BoardGame, {BoardAction::Enter, 2});
  const auto board = tom.hear<msg::ZillionXmlResMsg>();
  EXPECT_LT(board->ByteSizeLong(), 32'000);
  EXPECT_EQ(board->points_size(), tom.hear<msg::ZillionMapResMsg>()->events_size());
  EXPECT_EQ(tom.hear<msg::MyZillionaireResMsg>()->type(), 11) << "the board stays closed";
}

TEST_F(RoadTest, aThrowEndsWhereItLeads) {
  play({{"boardGame", {{"point", 3}, {"energy", 1}}}});
  ask(Ask::BoardGame, {BoardAction::Arrived});
  EXPECT_TRUE(refused());
  ask(Ask::BoardGame, {BoardAction::Roll});
  const auto moved = hearBoard(BoardNews::Moved);
  EXPECT_EQ(moved->energy(), 0);
  const std::vector<int> route = json::parse(moved->runroute());
  EXPECT_EQ(route.front(), 3);
  ask(Ask::BoardGame, {BoardAction::Roll});
  EXPECT_TRUE(refused()) << "he walks";
  ask(Ask::BoardGame, {BoardAction::Arrived});
  EXPECT_EQ(hearBoard(BoardNews::Arrived)->nowpoint(), route.back());
}

TEST_F(RoadTest, anEscortComesHomeByItself) {
  static std::atomic<int64_t> later = 0;
  driveWallClock([] { return 1'800'000'000'000 + later; }, 0min);  // 8 o'clock: both ends on one day
  play({{"purse", {{"gold", 0}}}});
  escort(EscortAction::Enter);
  EXPECT_EQ(tom.hear<msg::TransInfoResMsg>()->transcount(), 3);
  escort(EscortAction::BuyTopCart);
  EXPECT_TRUE(refused());
  escort(EscortAction::Start);
  const int coin = tom.hear<msg::OneTransResMsg>()->coin();
  escort(EscortAction::Start);
  EXPECT_TRUE(refused()) << "one at a time";
  later = 1'800'000;
  EXPECT_EQ(tom.hear<msg::overTransResMsg>()->coin(), coin);
  EXPECT_EQ(tom.hear<msg::TransInfoResMsg>()->transcount(), 2);
  server.reset();
  driveWallClock(nullptr);
}
