/*
 * Plays the merchant's, the riddles' and the gathering panel against a server whose answers the
 * tests write themselves. SetUp sends the tables of goods and events once; afterwards the tests
 * change the shared state message and pass it on with tell(), which waits until the model has
 * taken it in. enter() then opens a panel and discards what was sent on the way, so that later
 * checks of sent() see just what the taps caused.
 */
#include <gmock/gmock.h>

#include "game/core/Countdowns.h"
#include "game/games/XYYPopUps.h"
#include "game/games/XiaoYaoYouModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/BoardNews.h"
#include "proto/board.pb.h"
#include "proto/connection.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int RICE = 9;  // a kind of point
constexpr auto GATHERS = "3 08 5E 10 05";

// Merchant, riddles and gathering, wherever on the board the player meets them.
class BoardPanels : public PlayedScreen {
 protected:
  // The purse lies between the prices below: 200000 coins pay for the first good at 175000 but not
  // for the third at 300000, and 20 pieces of gold fall short of the 30 for the second.
  void SetUp() override {
    PlayedScreen::SetUp();
    user.coin = 200'000;
    user.goldCoin = 20;
    msg::ZillionXmlResMsg board;
    // The eleventh cell is the price in coins, the twelfth the price in gold and the last the
    // amount; where a price is 0, the tests expect no button for that currency.
    addGoods(board,
             {"1", "9", "强化石", "Icon_StrengThenStone.png", "", "", "", "", "", "2", "175000", "0", "50"});
    addGoods(board, {"2", "9", "战魂", "Icon_BattleSoul.png", "", "", "", "", "", "3", "0", "30", "300"});
    addGoods(board, {"3", "9", "功勋", "Icon_MinStone.png", "", "", "", "", "", "2", "300000", "0", "5"});
    addGoods(board, {"4", "9", "粮草", "Icon_Anima.png", "", "", "", "", "", "2", "20000", "0", "1000"});
    for (int kind = 1; kind <= 11; ++kind)
      add(*board.mutable_events(), {std::to_string(kind), std::to_string(kind), "", "2"});
    msg::ZillionMapResMsg events;
    events.set_mapid(1);
    events.add_events()->set_pointid(2);
    events.mutable_events(0)->set_eventid(RICE);
    server.say(frame(board) + frame(events));
    setServerTime(1'000'000);
    state.set_nowmapid(1);
    state.set_nowpoint(2);
  }

  static void add(google::protobuf::RepeatedPtrField<msg::ZillionXmlSingle>& rows,
                  const std::vector<std::string>& cells) {
    msg::ZillionXmlSingle& row = *rows.Add();
    for (const std::string& cell : cells) row.add_datas(cell);
  }
  static void addGoods(msg::ZillionXmlResMsg& board, const std::vector<std::string>& cells) {
    add(*board.mutable_gifts(), cells);
  }

  // telecontrol serves as a counter here: its new value in the model proves that this very message
  // has arrived, even if nothing else in it has changed.
  void tell(int news) {
    state.set_type(news);
    state.set_telecontrol(state.telecontrol() + 1);  // tells that it has arrived
    answer(state);
    ASSERT_TRUE(soon([this] { return game.telecontrol == state.telecontrol(); }));
    stage.pass(100ms);
  }
  void offer(const std::vector<std::pair<int, int>>& goods) {
    state.clear_store();
    for (const auto& [id, status] : goods) put(*state.add_store(), id, status);
  }
  void riddles(const std::vector<int>& states) {
    state.clear_answer();
    for (const int status : states) put(*state.add_answer(), state.answer_size(), status);
  }
  static void put(msg::ZillionObject& object, int id, int status) {
    object.set_id(id);
    object.set_status(status);
  }
  // The state is told before the panel opens, so offer(), riddles() or the waiting time must be
  // set before this call.
  template <const auto& PANEL>
  void enter(std::string_view element) {
    tell(BoardNews::Arrived);
    open(PANEL);
    ASSERT_TRUE(comes(element));
    stage.pass(1s);
    sent();
  }

  UserVo& user = model<UserModel>().userVo;
  const XiaoYaoYouModel& game = model<XiaoYaoYouModel>();
  msg::MyZillionaireResMsg state;
};

}  // namespace

// Slots follow the order of the offer, not the ids: slot 1 holds good 2 for gold, slot 2 is blank
// because good 3 has status 1, and slot 3 holds good 1 for coins.
TEST_F(BoardPanels, eachGoodIsSoldOnceAndForWhatItCosts) {
  offer({{2, 0}, {3, 1}, {1, 0}});
  enter<XYY_STORE>("btn_coin3");
  EXPECT_EQ(textOf("lb_money3"), "175000");
  EXPECT_EQ(textOf("lb_num3"), "x50");
  EXPECT_EQ(textOf("lb_money1"), "30");
  for (const char* part :
       {"btn_goldCoin3", "btn_coin1", "btn_coin2", "btn_goldCoin2", "img_icon2", "btn_coin6"})
    EXPECT_FALSE(sees(part)) << part;
  EXPECT_EQ(textOf("lb_name2"), "");

  tapOn("btn_goldCoin1");
  EXPECT_EQ(question(), "元宝不足，请去充值。");
  removeAlert();
  stage.pass(200ms);
  tapOn("btn_coin3");
  tapOn("btn_coin3");
  EXPECT_THAT(sent(), ElementsAre("3 08 5E 10 06 10 02 10 01"));
  offer({{2, 0}, {3, 1}, {1, 1}});
  tell(BoardNews::Goods);
  EXPECT_FALSE(sees("btn_coin3"));
  offer({});
  tell(BoardNews::Goods);
  EXPECT_FALSE(isOpen(XYY_STORE));
}

// 30 pieces of gold pay for one of two goods at 30 each. The refusal comes when the panel is
// closed and the purse empty, and the question must be up all the same.
TEST_F(BoardPanels, whoHasGoldForOneOfTwoIsToldSo) {
  user.goldCoin = 30;
  offer({{2, 0}, {2, 0}});
  enter<XYY_STORE>("btn_goldCoin1");
  tapOn("btn_goldCoin1");
  tapOn("btn_goldCoin2");
  close(XYY_STORE);
  user.goldCoin = 0;
  answer(msg::ErrorResMsg());
  EXPECT_EQ(question(), lang("goldBuyNotice"));
}

TEST_F(BoardPanels, coinsThatAreLackingBuyNothing) {
  offer({{3, 0}});
  enter<XYY_STORE>("btn_coin1");
  tapOn("btn_coin1");
  EXPECT_EQ(question(), "钱币不足，是否前往兑换？");
  EXPECT_THAT(sent(), IsEmpty());
}

// 1000 would be gained where 999 still fit, so a single one too many refuses the whole purchase,
// although the coins would do.
TEST_F(BoardPanels, nothingIsSoldThatHasNoRoom) {
  offer({{4, 0}});
  enter<XYY_STORE>("btn_coin1");
  user.anima = UserVo::MAX_ANIMA - 999;
  tapOn("btn_coin1");
  EXPECT_EQ(question(), lang("ms_fullAnima"));
  EXPECT_THAT(sent(), IsEmpty());
}

// The first 0 in the list is the riddle to be asked: two are answered in {1, 1, 0, 0, 0}, so the
// third one shows.
TEST_F(BoardPanels, riddlesGoOnUntilTheServerHasNoMore) {
  riddles({1, 1, 0, 0, 0});
  enter<XYY_ANSWER>("btn_option1");
  EXPECT_EQ(textOf("lb_txt1"), "第三题");
  EXPECT_THAT(textOf("lb_option2"), StartsWith("B:"));
  tapOn("btn_option2");
  tapOn("btn_option3");
  EXPECT_THAT(sent(), ElementsAre("3 08 5E 10 07 10 02")) << "the second tap meant the same riddle";

  riddles({1, 1, 1, 0, 0});
  tell(BoardNews::Quiz);
  tapOn("btn_option2");
  EXPECT_THAT(sent(), IsEmpty()) << "he sees that he was right, not yet the next one";
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_txt1"), "第四题");
  riddles({1, 2, 0});
  tell(BoardNews::Quiz);
  EXPECT_FALSE(isOpen(XYY_ANSWER));
}

// An answer on its way outlives the panel: after reopening, taps stay without effect until the
// server has judged the first riddle, and its result is shown for a moment before the second one.
TEST_F(BoardPanels, whoComesBackBeforeHeKnowsHasAnsweredAlready) {
  riddles({0, 0, 0, 0, 0});
  enter<XYY_ANSWER>("btn_option1");
  tapOn("btn_option2");
  tapOn("btn_close");
  EXPECT_THAT(sent(), SizeIs(1));
  open(XYY_ANSWER);
  stage.pass(1s);
  tapOn("btn_option3");
  EXPECT_THAT(sent(), IsEmpty()) << "it would count for a riddle that he has not seen";
  riddles({1, 0, 0, 0, 0});
  tell(BoardNews::Quiz);
  EXPECT_EQ(textOf("lb_txt1"), lang("xyy_right"));
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_txt1"), "第二题");
}

TEST_F(BoardPanels, riddlesCanBeLeftForLater) {
  riddles({0, 0, 0, 0, 0});
  enter<XYY_ANSWER>("btn_close");
  tapOn("btn_close");
  EXPECT_FALSE(isOpen(XYY_ANSWER));
  EXPECT_THAT(sent(), IsEmpty());
  EXPECT_TRUE(game.openAnswer());
}

TEST_F(BoardPanels, whatIsGatheredTakesItsWholeTime) {
  const int64_t end = serverTime() + 20'000;
  state.set_timewait(end);
  enter<XYY_MINING>("lb_txtTime");
  EXPECT_TRUE(sees("img_evenType9"));
  EXPECT_FALSE(sees("img_evenType4"));
  EXPECT_EQ(textOf("lb_award"), "粮草 ×300");
  const auto tellTime = [](int64_t now) {
    setServerTime(now);
    emit(TimeUpdate{});
  };
  // 900 milliseconds are left and read as one second, so the display rounds up; the request must
  // wait for the end itself.
  tellTime(end - 900);
  EXPECT_EQ(textOf("lb_txtTime"), "00:00:01");
  EXPECT_THAT(sent(), IsEmpty());
  tellTime(end);
  EXPECT_THAT(sent(), ElementsAre(GATHERS));

  answer(msg::ErrorResMsg());  // its clock is behind
  EXPECT_TRUE(soon([this] { return sent() == std::vector<std::string>{GATHERS}; }));
  state.set_timewait(0);
  tell(BoardNews::WaitIsOver);
  EXPECT_FALSE(isOpen(XYY_MINING));
}

TEST_F(BoardPanels, nobodyPromisesWhatAnotherServerGives) {
  offer({{2, 0}});
  riddles({0, 0, 0, 0, 0});
  state.set_timewait(serverTime() + 20'000);
  const auto seen = [this](const Module<>& panel, const char* element) {
    open(panel);
    EXPECT_TRUE(comes(element));
    stage.pass(100ms);
    const bool isSeen = sees(element) && textOf(element) != "";
    close(panel);
    return isSeen;
  };
  // Our rules come first because the player info that ends them is not taken back within the test.
  for (const bool isOurs : {true, false}) {
    if (!isOurs) {
      server.say(playerInfo(0, false));
      ASSERT_TRUE(soon([] { return !hasOurRules(); }));
    }
    tell(BoardNews::Arrived);
    EXPECT_EQ(seen(XYY_STORE, "img_banjia1"), isOurs);
    EXPECT_EQ(seen(XYY_ANSWER, "lb_award"), isOurs);
    EXPECT_EQ(seen(XYY_MINING, "lb_award"), isOurs);
  }
}

// enter() would throw away the request that opening the panel causes, so its steps are written out
// here.
TEST_F(BoardPanels, whatIsGatheredAlreadyIsAskedForAtOnce) {
  state.set_timewait(serverTime() - MINUTE);
  tell(BoardNews::Arrived);
  open(XYY_MINING);
  ASSERT_TRUE(comes("lb_txtTime"));
  stage.pass(100ms);
  EXPECT_THAT(sent(), Contains(GATHERS));
}
