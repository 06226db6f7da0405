/*
 * Drives two game models, a treasury of cards and a board with points, by handing them server
 * messages and reading what they then answer. Nothing is drawn here: handle() delivers a message,
 * and the expectations look at the model that a fixture holds by reference. BoardTest starts from
 * one small map that its constructor delivers, and its tests lay routes, riddles, events or energy
 * on top. Since the phase of the treasury and the running energy hour depend on what came before,
 * the order of calls within a test is part of what is tested.
 */
#include "game/core/ServerTime.h"
#include "game/core/Settings.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/games/TreasuryModel.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/player/UserModel.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class TreasuryTest : public Playing {
 protected:
  // The shuffle is remembered in a saved variable, which outlives the model's messages. Clearing
  // it keeps one test's shuffled level from deciding the first phase of another.
  ~TreasuryTest() override { saveVar("treasuryWashed", nullptr); }

  static msg::TreasureResMsg deal(int level, int turns, const std::vector<int>& cards) {
    msg::TreasureResMsg state;
    state.set_level(level);
    state.set_lefttimes(turns);
    for (const int type : cards) state.add_bonusitems()->set_type(type);
    return state;
  }

  TreasuryModel& treasury = model<TreasuryModel>();
};

class BoardTest : public Playing {
 protected:
  // The map row names 5 and 9 as its ends. Point 4 stands before 5 in the rows and 8 after 9, so
  // both are there to be left out. In "6:4,9:7" a neighbour is followed by the direction towards
  // it: from 5, point 9 lies in direction 7.
  BoardTest() {
    msg::ZillionXmlResMsg board;
    add(*board.mutable_maps(), {"1", "DT.jpg", "800", "450", "5,9"});
    const std::vector<std::vector<std::string>> points = {{"4", "", "0,0"},      {"5", "6:4,9:7", "0,0"},
                                                          {"6", "7:3", "30,41"}, {"7", "9:3", "61,41"},
                                                          {"9", "", "90,41"},    {"8", "", "1,1"}};
    for (const auto& point : points) add(*board.mutable_points(), point);
    add(*board.mutable_events(), {"70", "6", "", "2"});
    add(*board.mutable_datas(), {"1", "30", "", "", "", "1", "", "", "20", ""});
    add(*board.mutable_datas(), {"31", "60", "", "", "", "1.5", "", "", "44", ""});
    handle(board);
    // The tables do not say where the player is, so the map is chosen by hand; nowMap() depends on
    // it.
    game.nowMapId = 1;
  }

  // Cells have no names and count by their position, so an empty string has to hold the place of a
  // cell that a test doesn't care about.
  static void add(google::protobuf::RepeatedPtrField<msg::ZillionXmlSingle>& rows,
                  const std::vector<std::string>& cells) {
    msg::ZillionXmlSingle& row = *rows.Add();
    for (const std::string& cell : cells) row.add_datas(cell);
  }

  static msg::MyZillionaireResMsg news(int type) {
    msg::MyZillionaireResMsg message;
    message.set_type(type);
    message.set_nowmapid(1);
    message.set_nowpoint(5);
    return message;
  }

  XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
};

}  // namespace

TEST_F(TreasuryTest, cardsAreShuffledOnceForALevel) {
  using Phase = TreasuryGamePhase;
  handle(deal(3, 5, {1, 2, TreasuryCardVo::EXIT}));
  EXPECT_EQ(treasury.findGamePhase(), Phase::Show);
  // Passing true turns the cards over for this level. The same deal, exit card included, is then
  // no longer Show but NoExit, and stays so on the next call without the argument.
  EXPECT_EQ(treasury.findGamePhase(true), Phase::NoExit);
  EXPECT_EQ(treasury.findGamePhase(), Phase::NoExit) << "it opens face down now";
  handle(deal(3, 4, {1}));
  EXPECT_EQ(treasury.findGamePhase(), Phase::NoExit);
  // An exit card dealt after the shuffle has been turned up by the player, which ends the level.
  // The next deal is of level 4, which has not been shuffled, so its exit card belongs to the open
  // show again.
  handle(deal(3, 3, {1, TreasuryCardVo::EXIT}));
  EXPECT_EQ(treasury.findGamePhase(), Phase::Exited);
  handle(deal(4, 5, {1, TreasuryCardVo::EXIT}));
  EXPECT_EQ(treasury.findGamePhase(), Phase::Show);
}

TEST_F(TreasuryTest, laterCardsCostGold) {
  const TreasuryLvInfo& level = *table<TreasuryLvInfo>().find(1);
  handle(deal(1, 3, {1, 2}));
  EXPECT_FALSE(treasury.isPaidWithGold());
  EXPECT_EQ(treasury.getGameCost(), level.drawCoin);
  // The price goes by how many cards lie open: 5 cost yuanbao[0] and 8 cost yuanbao[3], so the
  // index is the count less 5. With 9 open the cost is 0.
  const std::pair<int, int> cases[] = {{5, level.yuanbao[0]}, {8, level.yuanbao[3]}, {9, 0}};
  for (const auto& [turned, cost] : cases) {
    handle(deal(1, -1, std::vector<int>(turned, 2)));
    EXPECT_TRUE(treasury.isPaidWithGold());
    EXPECT_TRUE(treasury.cardVos[0].isGained);
    EXPECT_EQ(treasury.getGameCost(), cost) << turned;
  }
}

TEST_F(BoardTest, aMapHasThePointsBetweenItsEnds) {
  std::vector<int> ids;
  for (const auto& [id, point] : game.nowMap()->points) ids.push_back(id);
  EXPECT_THAT(ids, ElementsAre(5, 6, 7, 9));
  EXPECT_EQ(game.getAvatarDirection(5, 9), 7);
  // Points 5 and 7 are two steps apart, through 6. Without a direct neighbour the answer is
  // direction 2 instead of a failure.
  EXPECT_EQ(game.getAvatarDirection(5, 7), 2) << "no way leads there";
  EXPECT_EQ(game.getAddAttribute(35)->heroLevel, 44);
  EXPECT_EQ(game.getAddAttribute(90), nullptr);
}

// The rows replace what the fixture delivered. A picture name that climbs out of its directory is
// emptied while its map remains, whereas a row with too few cells leaves no entry behind.
TEST_F(BoardTest, unsafeAndShortRowsTellNothing) {
  msg::ZillionXmlResMsg board;
  add(*board.mutable_maps(), {"1", "../../DT.jpg", "800", "450", "5,9"});
  add(*board.mutable_maps(), {"2", "DT.jpg"});
  add(*board.mutable_gifts(), {"7", "1", "银铲"});
  handle(board);
  EXPECT_EQ(game.nowMap()->name, "");
  EXPECT_EQ(game.mapInfos.find(2), nullptr);
  EXPECT_EQ(game.storeInfos.find(7), nullptr);
}

TEST_F(BoardTest, aThrowLeadsAlongItsWayUntilHeHasArrived) {
  game.nowPoint = 5;
  game.allRoute = {{5, 6, 7}, {5, 9}};
  // The next points are those right after nowPoint on each route, 6 and 9; those in reach are what
  // follows on either route, with the start left out.
  EXPECT_THAT(game.getNextAllRoutePoint(), ElementsAre(6, 9));
  EXPECT_THAT(game.pointsInReach(), ElementsAre(6, 7, 9));
  msg::MyZillionaireResMsg moved = news(BoardNews::Moved);
  moved.set_runroute("[5,6,7]");
  handle(moved);
  EXPECT_TRUE(game.isOnTheWay());
  const auto way = game.getNextAllRouteLine();
  ASSERT_EQ(way.size(), 2);
  // Three points make two stretches. The first runs from 0,0 to 30,41, and its middle 15,20.5 is
  // cut to whole numbers.
  EXPECT_THAT(way[0].averagePoint, ElementsAre(15, 20));

  msg::MyZillionaireResMsg arrived = news(BoardNews::Arrived);
  arrived.add_allroute("[5,9]");
  arrived.add_answer()->set_id(3);
  handle(arrived);
  // The arrival again names point 5, the first point of the old way 5, 6, 7. Comparing the
  // position with the end of that way would still say he is walking, so the arrival itself has to
  // end it.
  EXPECT_FALSE(game.isOnTheWay()) << "though he stands where that way began";
  EXPECT_THAT(game.allRoute, ElementsAre(ElementsAre(5, 9)));
}

// Statuses are read from the front: {1, 1, 0, 0} opens the answer at index 2, but in {1, 2, 0} the
// 2 closes the rest although a 0 follows. A next of -1 stands for nullptr.
TEST_F(BoardTest, theNextRiddleIsTheFirstOpenOne) {
  struct Case {
    std::vector<int> statuses;
    int next;
  };
  for (const auto& [statuses, next] : {Case{{1, 1, 0, 0}, 2}, {{1, 2, 0}, -1}, {{1, 1}, -1}, {{}, -1}}) {
    game.answers.clear();
    for (const int status : statuses) game.answers.push_back({7, status});
    EXPECT_EQ(game.openAnswer(), next < 0 ? nullptr : &game.answers[static_cast<size_t>(next)]);
  }
}

// Whole hours since the told time add one energy each, up to 20. Told 17 and 150 minutes ago, two
// hours have passed: 19, with 30 minutes to the next. A told 34 is above that limit and is neither
// raised nor cut.
TEST_F(BoardTest, energyGrowsEveryHourUntilThereIsEnough) {
  constexpr int64_t NOW = 1'800'000'000'000;
  struct Case {
    int told, minutesAgo;
    int energy, minutesLeft;
  };
  for (const auto& [told, minutesAgo, energy, minutesLeft] : {Case{17, 150, 19, 30},
                                                              {17, 180, 20, 0},
                                                              {17, 5000, 20, 0},
                                                              {19, 50, 19, 10},
                                                              {20, 0, 20, 0},
                                                              {34, 90, 34, 0}}) {
    setServerTime(NOW);
    msg::MyZillionaireResMsg state = news(BoardNews::EnergyGained);
    state.set_energy(told);
    state.set_reversetime(NOW - minutesAgo * MINUTE);
    handle(state);
    EXPECT_EQ(game.energyNow(), energy);
    // The wait is compared to within a second, so the clock may move a little between setting it
    // and reading it.
    EXPECT_NEAR(static_cast<double>(game.untilNextEnergy()), static_cast<double>(minutesLeft * MINUTE), 1000);
  }
}

TEST_F(BoardTest, energyGrowsOnWhereTheServerDoesNotSaySinceWhen) {
  constexpr int64_t NOW = 1'800'000'000'000;
  const auto expect = [&](int energy, int64_t minutesLeft) {
    EXPECT_EQ(game.energyNow(), energy);
    EXPECT_NEAR(static_cast<double>(game.untilNextEnergy()), static_cast<double>(minutesLeft * MINUTE), 1000);
  };
  setServerTime(NOW);
  msg::MyZillionaireResMsg state = news(BoardNews::EnergySpent);
  state.set_energy(7);
  handle(state);
  expect(7, 60);
  setServerTime(NOW + 80 * MINUTE);
  // Without a start time the hour begins when the first message arrives. After 80 minutes one hour
  // is complete and 20 minutes of the second have gone, which leaves 40.
  expect(8, 40);
  state.set_energy(6);  // two thrown
  handle(state);
  // Spending does not start the hour anew: the wait stays at 40 minutes and does not jump back to
  // 60.
  expect(6, 40);
}

TEST_F(BoardTest, withoutAMapOrWithAnEmptyPointThereIsNoBoard) {
  game.nowPoint = 5;
  EXPECT_FALSE(game.isWhole()) << "nothing waits at its points";
  // Event 70 is the one event the fixture delivered. Point 5 gets none and the board still counts
  // as whole, but 71 at point 7 names an unknown event and spoils it, as does a map id without a
  // map.
  for (const int point : {6, 7, 9}) game.mapEvents[1][point] = 70;
  EXPECT_TRUE(game.isWhole());
  game.mapEvents[1][7] = 71;
  EXPECT_FALSE(game.isWhole());
  game.nowMapId = 2;
  EXPECT_FALSE(game.isWhole());
}

TEST_F(BoardTest, theFigureTurnsWithTheWay) {
  model<UserModel>().userVo.sex = "w";
  // Both names carry the W of the sex set above. The direction picks the letters in front, UR for
  // 8 and DR for 5.
  EXPECT_EQ(getAvatarName(8), "URWZhuJueRun");
  EXPECT_EQ(getAvatarDJName(5), "DRWZhuJueDJ");
}
