/*
 * Walks through the underground palace from the server's side: the track of floors, its boxes, the
 * fight for the next floor, and the attempts and refills sold for gold. state() builds the
 * server's message and enter() delivers it before opening the screen, then forgets what was sent,
 * so that sent() later tells of the test's own taps. Much depends on order: a state that arrives
 * while a battle is awaited or shown is held back until that is over. Fixture gold and level are
 * high, so that neither stands in the way unless a test lowers it.
 */
#include <gmock/gmock.h>

#include "engine/scene/NineSlice.h"
#include "game/battle/BattleReader.h"
#include "game/battle/FightModel.h"
#include "game/escort/DeliveryModel.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuideModel.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/training/DiGongModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "tests/subjects/PlayedScreen.h"
#include "tests/subjects/TenActions.h"

using namespace testing;

namespace {

class PalaceScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    user.level = 99;
    user.goldCoin = 1000;
  }

  static msg::TempleResMsg state(int floor, const std::string& boxes = "{}", int attempts = 5) {
    msg::TempleResMsg state;
    state.set_passlevel(floor);
    state.set_leavetimes(attempts);
    // A JSON object from a box's floor to 1 once it has been opened; a box that isn't named counts
    // as full.
    state.set_boxes(boxes);
    state.set_nodeid(floor);
    state.set_refreshbox(1);
    return state;
  }
  void enter(const msg::TempleResMsg& state) {
    answer(state);
    open(DIGONG);
    ASSERT_TRUE(comes("lb_ceng"));
    sent();
  }
  // What the box says after a tap there.
  std::string askedFor(std::string_view button) {
    tapOn(button);
    stage.pass(100ms);
    return isAlertOpen() ? textOf("lb_infomation") : "nothing";
  }
  // How far the bar is filled behind each ring that is reached.
  std::vector<int> bars() {
    // Unfilled bars have no width and are skipped, and fractions are cut off. The order is that of
    // the search through the stage.
    std::vector<int> widths;
    for (const NineSlice* bar : all<NineSlice>(stage))
      if (bar->name() == "img_tiao1" && bar->width() > 0) widths.push_back(static_cast<int>(bar->width()));
    return widths;
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(PalaceScreen, noNoticeLiesOnItsButtons) {
  DeliveryModel& road = model<DeliveryModel>();
  road.overs.put(1, {.transid = 1});
  road.logs.put(1, {.reportId = 1, .type = DeliveryLogVo::WAS_ROBBED, .result = 1});
  enter(state(88));
  stage.pass(5s);
  // The notices have to be in sight first, or having nothing in common with the buttons would
  // prove nothing.
  ASSERT_TRUE(sees("jian") && sees("icon"));
  for (const char* button : {"btn_ksbutton", "btn_sxbxbutton", "btn_home", "btn_hufu"})
    EXPECT_TRUE(find("notices")->bounds(stage).common(find(button)->bounds(stage)).empty()) << button;
}

TEST_F(PalaceScreen, theTrackTellsHowDeepThePlayerIs) {
  enter(state(88));
  EXPECT_EQ(textOf("lb_ceng"), "88");
  EXPECT_EQ(textOf("lb_shengyucishu"), "5");
  // The track starts at floor 10 with a bar for every ten floors. 88 is 78 further: seven full
  // bars, and eight tenths of 39, 31.2, cut to 31. Floor 11 gives 3.9, cut to 3.
  EXPECT_THAT(bars(), ElementsAre(39, 39, 39, 39, 39, 39, 39, 31));
  answer(state(10));
  EXPECT_THAT(bars(), IsEmpty());
  answer(state(11));
  EXPECT_THAT(bars(), ElementsAre(3));
  answer(state(201));
  EXPECT_THAT(bars(), SizeIs(19)) << "none leads on from the last box";
}

TEST_F(PalaceScreen, aTapOpensABoxOnceAndADragNone) {
  enter(state(21, R"({"10":1})"));
  const Point box = middle(*find("20"));
  press(box);
  // Moving 20 to the side makes it a drag, so lifting the finger must not open the box.
  move(box + Point{20, 0});
  lift(box + Point{20, 0});
  EXPECT_THAT(sent(), IsEmpty());
  stage.pass(1s);
  // 10 is already open and 30 not yet reached, so 20 alone is asked for, and once despite two
  // taps: 14 in hex is 20.
  for (const char* floor : {"10", "30", "20", "20"}) tapOn(floor);
  EXPECT_THAT(sent(), ElementsAre("3 08 2C 10 14"));
  answer(state(21, R"({"20":1})"));
  tapOn("20");
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(PalaceScreen, aFightShowsWhatItHasLedToAtItsEnd) {
  enter(state(14));
  press("btn_ksbutton");
  // Field 2 carries the floor, 0E for 14. The guard's level of 24 is also the level that
  // noFightBeginsWhereThereIsNone has the player lack.
  EXPECT_THAT(sent(), ElementsAre("2 08 04 10 0E"));
  EXPECT_EQ(model<FormationModel>().fight.pointLevel, 24);
  // The server already tells of the next floor, but showing it now would give away how the battle
  // ends.
  answer(state(15, "{}", 4));
  EXPECT_EQ(textOf("lb_ceng"), "14");
  model<FightModel>().enter(readReport(TEN_ACTIONS));
  // The error ends the wait for the battle request, yet the open battle still holds the new floor
  // back.
  server.say(frame(msg::ErrorResMsg()));
  soon([] { return !waiting<BattleRequest>(); });
  EXPECT_EQ(textOf("lb_ceng"), "14");
  close(BATTLE);
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_ceng"), "15");
  EXPECT_EQ(textOf("lb_shengyucishu"), "4");
}

TEST_F(PalaceScreen, aFightThatWasRefusedHidesNothing) {
  enter(state(14));
  press("btn_ksbutton");
  // With the request still waiting, the drop to 0 attempts could be the result of a fight, so the
  // old 5 stays until the refusal arrives.
  answer(state(14, "{}", 0), 0);
  EXPECT_EQ(textOf("lb_shengyucishu"), "5") << "it may be from the fight";
  server.say(frame(msg::ErrorResMsg()));
  soon([] { return !waiting<BattleRequest>(); });
  EXPECT_EQ(textOf("lb_shengyucishu"), "0");
}

TEST_F(PalaceScreen, noFightBeginsWhereThereIsNone) {
  enter(state(14));
  // One level short of the 24 that floor 14 asks for.
  user.level = 23;
  EXPECT_EQ(askedFor("btn_ksbutton"), "主公达到24级才能挑战这一层。");
  press("btn_quedingbutton");
  answer(state(201));
  EXPECT_EQ(askedFor("btn_ksbutton"), lang("digongtongguan"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(PalaceScreen, attemptsAreForSale) {
  // Without attempts the button for buying takes the place of the one for fighting, and five new
  // ones turn this round.
  enter(state(14, "{}", 0));
  EXPECT_FALSE(sees("btn_ksbutton"));
  user.vipLevel = 1;
  EXPECT_EQ(askedFor("btn_gmcsbutton"), "是否花费20元宝购买五次挑战？");
  press("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 2D"));
  answer(state(14));
  EXPECT_FALSE(sees("btn_gmcsbutton"));
  answer(state(14, "{}", 0));
  // Two purchases counted use up what VIP level 1 may buy, so the box refuses instead of naming a
  // price.
  model<VipModel>().addVipFunc(VipFunc::BuyPalaceAttempt, 2);
  EXPECT_EQ(askedFor("btn_gmcsbutton"), lang("digonggoumaicishubuzu"));
}

TEST_F(PalaceScreen, emptyBoxesAreFilledForGold) {
  enter(state(88));
  EXPECT_EQ(askedFor("btn_sxbxbutton"), lang("digongshuaxintishi")) << "all are full";
  press("btn_quedingbutton");
  // One opened box is enough for the offer to be made.
  answer(state(88, R"({"10":1})"));
  EXPECT_THAT(askedFor("btn_sxbxbutton"), HasSubstr("160元宝"));
  press("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 2E"));
  msg::TempleResMsg filled = state(88, R"({"10":0})");
  // With refreshbox at 0 the box says that no refill is left, rather than that the boxes are full.
  filled.set_refreshbox(0);
  answer(filled);
  EXPECT_EQ(askedFor("btn_sxbxbutton"), "刷新次数已用完");
}

TEST_F(PalaceScreen, boxesAreNotFilledAtThePriceOfAFloorThatIsAboutToFall) {
  enter(state(20, R"({"10":1})"));
  // The fight is still undecided and may raise the floor, so no price can be named yet.
  press("btn_ksbutton");
  press("btn_sxbxbutton");
  EXPECT_FALSE(isAlertOpen());
}

TEST_F(PalaceScreen, theTutorialPointsAtTheFirstFight) {
  model<GuideModel>().setGuidArr({{GuidActionId::EnterPalace, GuidActionId::EnterPalace, 0}});
  model<GuideModel>().currentGuidId = GuidActionId::EnterPalace;
  enter(state(1));
  EXPECT_EQ(hint(), lang("guiddigong1"));
  // Floor 11 has passed the first box and that box is unopened, so the hint to fight must stay
  // away after the screen is opened again.
  answer(state(11));
  close(DIGONG);
  enter(state(11));
  stage.pass(1s);
  EXPECT_FALSE(hintInSight()) << "a box waits";
}
