/*
 * Plays the board game as one player on a short route, with the test in the role of the server.
 * The state message is shared: a test changes it and hands it over with say() or tell(), and what
 * it holds stays for the next message until it is cleared. A turn runs from the tap on the die
 * through the server's route and the walk to the report of the arrival, and ends when arriveAt()
 * answers that report. The tests then break this order with lost lines, closed panels and double
 * taps, and check that no request is lost or sent twice.
 */
#include <gmock/gmock.h>

#include "game/formation/FormationModel.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/InReach.h"
#include "game/ui/Modules.h"
#include "game/ui/PopUpLayer.h"
#include "proto/Battle.h"
#include "proto/BoardNews.h"
#include "proto/VipFunc.h"
#include "proto/board.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr auto ENTERS = "3 08 5E 10 01 10 01", THROWS = "3 08 5E 10 02", ARRIVES = "3 08 5E 10 03";

// Eight points in a row; the first one is the start.
class BoardScreen : public PlayedScreen {
 protected:
  static constexpr int POINTS = 8;

  // Nothing is sent yet, so a test can still move the player or take his energy before enter()
  // hands the state over.
  void SetUp() override {
    PlayedScreen::SetUp();
    user.goldCoin = 1000;
    user.level = 35;
    state.set_nowmapid(1);
    state.set_nowpoint(1);
    state.set_energy(20);
    state.set_telecontrol(1);
    state.add_allroute("[1,2,3,4,5,6,7]");
  }

  static void add(google::protobuf::RepeatedPtrField<msg::ZillionXmlSingle>& rows,
                  const std::vector<std::string>& cells) {
    msg::ZillionXmlSingle& row = *rows.Add();
    for (const std::string& cell : cells) row.add_datas(cell);
  }

  // What waits at each point from the second on.
  void tellBoard(const std::vector<int>& kinds) {
    msg::ZillionXmlResMsg board;
    add(*board.mutable_maps(), {"1", "xyy_ditu1.jpg", "1440", "900", "1,8"});
    // The points stand 90 apart, from x 150 for the first to 780 for the eighth, and each names
    // the next one as its neighbour.
    for (int point = 1; point <= POINTS; ++point)
      add(*board.mutable_points(), {std::to_string(point), std::to_string(point + 1) + ":2",
                                    std::to_string(90 * point + 60) + ",400"});
    for (int kind = 1; kind <= 11; ++kind)
      add(*board.mutable_events(), {std::to_string(kind), std::to_string(kind), "", "2"});
    add(*board.mutable_datas(), {"1", "100", "", "", "", "35", "", "", "35", ""});
    msg::ZillionMapResMsg events;
    events.set_mapid(1);
    for (int point = 2; point <= POINTS; ++point) {
      msg::ZillionEvent& event = *events.add_events();
      event.set_pointid(point);
      // The kinds repeat when there are fewer than points: {9} puts 9 everywhere, while {a, b}
      // would give a to point 2, b to point 3 and a to point 4 again.
      event.set_eventid(kinds[static_cast<size_t>(point - 2) % kinds.size()]);
    }
    server.say(frame(board) + frame(events));
  }

  // The request must go out on opening, before any table is there; the map is told next and the
  // player's place last, since the scene needs both. The final sent() empties the list for the
  // test.
  void enter(const std::vector<int>& kinds = {XYYEvenInfo::Nothing}) {
    open(XIAOYAOYOU);
    EXPECT_THAT(sent(), ElementsAre(ENTERS));
    tellBoard(kinds);
    tell(BoardNews::Entered);
    ASSERT_TRUE(comes("btn_dice"));
    stage.pass(1500ms);
    sent();
  }
  // The listener is set up before the message leaves, so that the event can't be missed, and its
  // lease ends with this call. What was sent meanwhile is discarded; use say() where the request
  // that the message causes is to be checked.
  void tell(int news) {
    bool isTold = false;
    const Lease listening(stage);
    on<XYYUpdateEnergy>(listening, [&](auto&) { isTold = true; });
    say(news);
    ASSERT_TRUE(soon([&] { return isTold; }));
    sent();
  }
  // The time is stamped anew with each message, so a countdown for energy starts from the moment
  // of sending.
  void say(int news) {
    state.set_type(news);
    state.set_reversetime(serverTime());
    server.say(frame(state));
  }
  // Where he arrives, with what waits there.
  void arriveAt(int point) {
    state.set_nowpoint(point);
    // Without this, the next message would carry the route that he has already walked.
    state.clear_runroute();
    tell(BoardNews::Arrived);
    stage.pass(200ms);
  }
  void throwTo(int point) {
    tapOn("btn_dice");
    EXPECT_THAT(sent(), ElementsAre(THROWS));
    walkTo(point);
  }
  // Builds the route from the present place, so from 1 to 3 it reads "[1,2,3]". It stands apart
  // from throwTo() because a teleport is walked in the same way, without a die.
  void walkTo(int point) {
    std::string route = "[" + std::to_string(state.nowpoint());
    for (int next = state.nowpoint() + 1; next <= point; ++next) route += "," + std::to_string(next);
    state.set_runroute(route + "]");
    tell(BoardNews::Moved);
    stage.pass(8s);
    EXPECT_THAT(sent(), ElementsAre(ARRIVES));
    arriveAt(point);
  }
  // Throws if the node isn't a button, and needs the board to be open, for the result of find() is
  // used unchecked.
  static bool canThrow() { return dynamic_cast<Button&>(*find("btn_dice")).enabled(); }

  UserVo& user = model<UserModel>().userVo;
  const XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  msg::MyZillionaireResMsg state;
};

}  // namespace

TEST_F(BoardScreen, aThrowIsOneWayFromTheDieToThePoint) {
  enter();
  EXPECT_EQ(textOf("lb_txt1"), "20");
  EXPECT_EQ(textOf("lb_txtTime"), "");
  tapOn("btn_dice");
  tapOn("btn_dice");
  EXPECT_THAT(sent(), ElementsAre(THROWS));
  EXPECT_FALSE(canThrow());

  Node& player = *find("player");
  int steps = 0, restsOn = 0;
  const Lease watching(stage);
  // Watches each frame from before the route is told: a frame counts as a step if the player has
  // moved since the last one, and the die's latest frame is kept for as long as the die exists.
  // The three legs from 1 to 4 take 135 such frames, 45 a leg on average.
  stage.clock().onFrame(watching, [&, last = player.position()]() mutable {
    if (std::exchange(last, player.position()) != player.position()) ++steps;
    if (const Node* die = find("die")) restsOn = dynamic_cast<const Clip*>(die)->currentFrame();
  });
  state.set_runroute("[1,2,3,4]");
  state.set_energy(19);
  tell(BoardNews::Moved);
  EXPECT_EQ(textOf("lb_txt1"), "19");
  stage.pass(8s);
  EXPECT_EQ(restsOn, 23);
  EXPECT_EQ(steps, 135);
  EXPECT_THAT(sent(), ElementsAre(ARRIVES));
  // His place is noted before the server confirms the arrival, because that message must not shift
  // him.
  const Point end = player.position();
  arriveAt(4);
  EXPECT_EQ(player.position(), end) << "he steps back";
  EXPECT_TRUE(canThrow());
}

// A point takes a tap only while the teleport button has lit it, and that button is a switch: two
// taps leave the points dark. Of two lit points tapped in a row, just one request may result.
TEST_F(BoardScreen, aTeleportLeadsToAPointThatIsLit) {
  enter();
  tap(*find("point3"));
  EXPECT_THAT(sent(), IsEmpty()) << "he is not there";
  tapOn("btn_telecontrolDice");
  tapOn("btn_telecontrolDice");
  tap(*find("point3"));
  EXPECT_THAT(sent(), IsEmpty()) << "the second tap has put it out";
  tapOn("btn_telecontrolDice");
  tap(*find("point3"));
  tap(*find("point4"));
  EXPECT_THAT(sent(), ElementsAre("3 08 5E 10 04 10 03"));
  state.set_telecontrol(0);
  walkTo(3);

  tapOn("btn_telecontrolDice");
  EXPECT_THAT(question(), HasSubstr("传送"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(BoardScreen, noTargetOfATeleportIsHidden) {
  state.set_nowpoint(8);
  // Replaces the route from SetUp. Points 1 and 8 are missing from the check below: one is the
  // start, on the other he stands already.
  state.set_allroute(0, "[8,1,2,3,4,5,6,7]");  // over the start, where he can't stay
  enter();
  tapOn("btn_open");
  stage.pass(500ms);
  EXPECT_FALSE(isInReach(*find("point7")));
  tapOn("btn_telecontrolDice");
  stage.pass(1s);
  for (const char* point : {"point2", "point3", "point4", "point5", "point6", "point7"})
    EXPECT_TRUE(isInReach(*find(point))) << point;
}

TEST_F(BoardScreen, energyIsForSale) {
  model<VipModel>().addVipFunc(VipFunc::BuyBoardEnergy, 0);
  state.set_energy(0);
  enter();
  // The state was stamped a moment ago and the wait counts down from an hour, hence 59 minutes and
  // some seconds.
  EXPECT_THAT(textOf("lb_txtTime"), StartsWith("00:59:"));
  tapOn("btn_dice");
  EXPECT_EQ(question(), "是否花费10元宝购买10点体力？今天还可购买1次。");
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 5E 10 08"));
  // Gold has been promised but the energy is not there yet; a second question here could make him
  // pay twice.
  tapOn("btn_dice");
  EXPECT_EQ(question(), "") << "he has paid for it";
  state.set_energy(10);
  tell(BoardNews::EnergyGained);
  EXPECT_EQ(textOf("lb_txt1"), "10");
  EXPECT_TRUE(canThrow());

  model<VipModel>().addVipFunc(VipFunc::BuyBoardEnergy, 100);
  state.set_energy(0);
  tell(BoardNews::EnergyGained);
  tapOn("btn_dice");
  EXPECT_EQ(question(), lang("xyy_msg1"));
  dismiss();
  user.goldCoin = 0;
  tapOn("btn_dice");
  EXPECT_EQ(question(), "元宝不足，请去充值。");
  const int price = *model<VipModel>().calcGoldCoin(VipFunc::BuyBoardEnergy);
  EXPECT_TRUE(reads("体力不足，购买10点体力需要" + std::to_string(price) + "元宝。"))
      << "that is why he needs gold";
}

// The report of an arrival is repeated after a new login as long as the server still sends the
// route, so the player can't be stuck between two points.
TEST_F(BoardScreen, aBrokenLineCostsNoWay) {
  enter();
  tapOn("btn_dice");
  state.set_runroute("[1,2,3]");
  tell(BoardNews::Moved);
  stage.pass(8s);
  EXPECT_THAT(sent(), Contains(ARRIVES));
  emit(ConnectionLost{});
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_FALSE(canThrow());
  // say() and not tell(), which would discard the repeated report before it can be checked.
  say(BoardNews::Entered);
  EXPECT_THAT(sent(), ElementsAre(ARRIVES)) << "the server had not heard of it";
  arriveAt(3);
  EXPECT_TRUE(canThrow());

  state.set_runroute("[3,4]");  // its answer to a throw was lost
  tell(BoardNews::Entered);
  stage.pass(3s);
  EXPECT_THAT(sent(), ElementsAre(ARRIVES));
}

// The walk goes on without the server: three seconds before the break and five after it make up
// the same eight that an unbroken walk is given. The news on coming back must not start the route
// again.
TEST_F(BoardScreen, aLineThatBreaksOnTheWayStopsNobody) {
  enter();
  tapOn("btn_dice");
  state.set_runroute("[1,2,3,4,5,6,7]");
  tell(BoardNews::Moved);
  stage.pass(3s);
  Node& player = *find("player");
  const Point before = player.position();
  reconnect();
  EXPECT_THAT(sent(), Contains("3 08 5E 10 01 10 01 10 01")) << "the board that he still sees";
  EXPECT_GT(player.x(), before.x);
  tell(BoardNews::Entered);
  stage.pass(5s);
  EXPECT_THAT(sent(), ElementsAre(ARRIVES));
  arriveAt(7);
  EXPECT_TRUE(canThrow());
}

TEST_F(BoardScreen, whatWaitsWhereHeComesBackOpensAgain) {
  state.set_nowpoint(3);
  state.set_timewait(serverTime() + 20'000);
  enter({9});
  EXPECT_TRUE(isOpen(XYY_MINING));
  EXPECT_FALSE(canThrow());
  // The board is closed and the waiting time cleared because enter() opens it afresh and the state
  // would otherwise still tell of gathering.
  close(XIAOYAOYOU);
  state.clear_timewait();
  state.add_store()->set_id(3);
  enter({XYYEvenInfo::Store});
  EXPECT_TRUE(isOpen(XYY_STORE));
  close(XYY_STORE);
  stage.pass(200ms);
  EXPECT_TRUE(canThrow()) << "he need not buy anything";
}

// The first fight needs no question. After a fight is counted, coming back takes two: one for
// fighting again and, with no energy left, one for the gold, until which no fight may be asked
// for.
TEST_F(BoardScreen, robbersAwaitHimInTheirLineUp) {
  enter({XYYEvenInfo::Battle});
  state.set_nodeid("3");
  throwTo(2);
  ASSERT_TRUE(comes("btn_kaishizdbutton"));
  const Fight& fight = model<FormationModel>().fight;
  EXPECT_EQ(fight.type, BattleType::BoardPoint);
  EXPECT_EQ(fight.pointLevel, 35);
  EXPECT_EQ(fight.enemies.front().hp, 2625);
  tapOn("btn_kaishizdbutton");
  EXPECT_THAT(sent(), Contains("2 08 15 10 03"));
  answer(msg::ErrorResMsg());
  tapOn("btn_ok");
  stage.pass(500ms);

  state.set_fighttimes(1);
  state.set_energy(0);
  tell(11);
  tapOn("point2");
  EXPECT_EQ(question(), "已经打过一次了，再打一次吗？");
  EXPECT_TRUE(reads(lang("xyy_fightPrice")));
  tapOn("btn_quedingbutton");
  ASSERT_TRUE(comes("btn_kaishizdbutton"));
  stage.pass(1s);
  sent();
  tapOn("btn_kaishizdbutton");
  EXPECT_THAT(question(), HasSubstr("花费10元宝"));
  EXPECT_THAT(sent(), Not(Contains(StartsWith("2 "))));
}

// Unlike the robbers, this kind opens nothing on arrival. The fight is asked for after a tap on
// the point and a yes, and from then on the die is dead.
TEST_F(BoardScreen, anotherPlayerWaitsUntilHeIsAsked) {
  enter({XYYEvenInfo::Duel});
  state.set_nodeid("77");
  throwTo(2);
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("point2");
  EXPECT_EQ(question(), lang("xyy_msg8")) << "it costs energy";
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("2 08 16 10 01 18 4D"));
  tap(*find("btn_dice"));
  EXPECT_THAT(sent(), IsEmpty()) << "the fight is on its way";
}

// One kind fills the whole board, so both throws end at an inn. With all 20 points of energy there
// is nothing to restore; with 18 the inn gives back 2.
TEST_F(BoardScreen, anInnHelpsWhoIsTired) {
  enter({XYYEvenInfo::Energy});
  throwTo(2);
  EXPECT_EQ(question(), lang("xyy_msg6"));
  dismiss();
  state.set_energy(18);
  tell(BoardNews::EnergySpent);
  throwTo(3);
  EXPECT_EQ(question(), "遇到驿亭，体力恢复2点！");
  dismiss();
  tapOn("point3");
  EXPECT_EQ(question(), lang("xyy_success5"));
}

// An open riddle blocks the throw, yet the die still takes the tap: it leads back to the riddles
// instead of asking the server.
TEST_F(BoardScreen, whoLeavesRiddlesIsLedBackToThem) {
  state.add_answer()->set_id(1);
  enter({XYYEvenInfo::Quiz});
  EXPECT_TRUE(isOpen(XYY_ANSWER));
  close(XYY_ANSWER);
  stage.pass(200ms);
  EXPECT_FALSE(canThrow());
  tapOn("btn_dice");
  EXPECT_TRUE(isOpen(XYY_ANSWER));
  EXPECT_THAT(sent(), IsEmpty());
  close(XIAOYAOYOU);
  EXPECT_FALSE(isOpen(XYY_ANSWER)) << "it belongs to the board";
}

// The state repeated after the login may not bring the panel back once the player has closed it
// himself.
TEST_F(BoardScreen, whatIsClosedAfterABrokenLineStaysClosed) {
  state.add_answer()->set_id(1);
  enter({XYYEvenInfo::Quiz});
  reconnect();
  tell(BoardNews::Entered);
  stage.pass(2s);
  ASSERT_TRUE(isOpen(XYY_ANSWER));
  close(XYY_ANSWER);
  stage.pass(2s);
  EXPECT_FALSE(isOpen(XYY_ANSWER));
}

TEST_F(BoardScreen, whatWaitsOpensNothingOverWhatHeReads) {
  enter({XYYEvenInfo::Energy});
  tapOn("btn_dice");
  state.set_runroute("[1,2]");
  tell(BoardNews::Moved);
  // Stands over the board before he arrives. What waits at the point is put off, not dropped: it
  // opens soon after this has been removed.
  Node& letter = popUp<Fill>(300.f, 200.f);
  stage.pass(5s);
  arriveAt(2);
  EXPECT_EQ(question(), "");
  letter.remove();
  stage.pass(500ms);
  EXPECT_EQ(question(), lang("xyy_msg6"));
}

// The first message about his place finds no map and can't build the scene; the one that follows
// the map must do it.
TEST_F(BoardScreen, opensAlsoWhenItsMapComesBehindHisPlace) {
  open(XIAOYAOYOU);
  tell(BoardNews::Entered);
  tellBoard({XYYEvenInfo::Nothing});
  tell(BoardNews::Entered);
  EXPECT_TRUE(comes("btn_dice"));
}

TEST_F(BoardScreen, withoutAPointsEventThereIsNoScene) {
  open(XIAOYAOYOU);
  sent();
  // The table of events ends at 11, so kind 12 has no row, and the board has to close with a
  // message instead of showing half a scene.
  tellBoard({12});
  for (int answer = 0; answer < 2; ++answer) tell(BoardNews::Entered);
  EXPECT_TRUE(soon([] { return !isOpen(XIAOYAOYOU); }));
  EXPECT_TRUE(reads(lang("moduleError")));
}
