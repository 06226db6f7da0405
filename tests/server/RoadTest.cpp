/*
 * A client on the game's board asks to enter, to roll and to say that it has arrived, and the
 * replies must agree with each other. The route told after a roll starts at the point where the
 * player stands, and its last point is where his arrival is confirmed.
 */
#include "proto/Ask.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "tests/server/Playing.h"

namespace {

class RoadTest : public Playing {
 protected:
  // Board news of other types is passed over; null comes back once nothing more is heard.
  std::unique_ptr<msg::MyZillionaireResMsg> hearBoard(int news) {
    auto told = tom.hear<msg::MyZillionaireResMsg>();
    while (told && told->type() != news) told = tom.hear<msg::MyZillionaireResMsg>();
    return told;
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
  // Nothing has been rolled yet, so there is nowhere to arrive.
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
