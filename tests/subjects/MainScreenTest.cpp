/*
 * Plays the main screen: its bars of buttons, their badges, new functions that fly to their
 * buttons, training while idle, and the announcements that scroll by. enter() sets the open
 * functions and opens HOME; after that a test changes the shared models, handles messages or emits
 * events and looks at the stage. Three clocks run apart: stage.pass() moves animations and delays,
 * pass() moves the server time, and ticks() emits the one-second event. A test has to move each
 * clock it depends on. sent() gives the requests since its last call.
 */
#include <gmock/gmock.h>

#include "game/activity/ExcitingActivityModel.h"
#include "game/award/AwardInfo.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/escort/GoldOreModel.h"
#include "game/guide/GuidCaseView.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainButtons.h"
#include "game/main/MainUIView.h"
#include "game/main/NewFunctions.h"
#include "game/main/OnHookManage.h"
#include "game/main/SystemNewsView.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/social/ChatModel.h"
#include "game/social/MailBoxModel.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Badges.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/player.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int REPUTATION_BUTTON = 35;

class MainScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    model<OnHookManage>();
    user.level = 5;
    // Drops what the set-up sent, so that later checks begin with an empty list.
    sent();
  }

  // The functions must be set before HOME opens, since the screen builds its buttons from them. A
  // failed wait leaves this helper but not the test that called it.
  void enter(std::vector<int> functions = {}) {
    user.openMainIconButtonIds = std::move(functions);
    open(HOME);
    ASSERT_TRUE(comes("btn_open"));
  }
  // Null means that the button has no badge. The button itself must exist, because the result of
  // the first search is used unchecked.
  static const Node* badgeOf(const char* button) { return find(button)->find("badge"); }
  static void ticks(int count) {
    for (int i = 0; i < count; ++i) emit(TimeUpdate());
  }
  // Moves the server time without a tick, so labels that count time stay as they are until ticks()
  // follows.
  static void pass(milliseconds time) { setServerTime(serverTime() + time.count()); }

  // The id is copied into the coroutine, which runs on after the caller's expression has ended. It
  // must be in the table, for the row is used unchecked.
  static ::Sequence introduce(int function) {
    co_await announced(*table<MainIconButtonInfo>().find(function));
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(MainScreen, fiveOffersStandInARow) {
  enter({16, 17, 18, 19, 26, 29});
  std::vector<Point> places;
  for (const char* button : {"btn_rican", "btn_jingcaihuodong", "btn_meiriqiandao", "btn_shenmishangdian",
                             "btn_tequanlibao", "btn_huodong"}) {
    EXPECT_TRUE(sees(button)) << button;
    places.push_back(find(button)->position());
  }
  // The row is filled from right to left in steps of 66: 325, 259, 193, 127, 61. The sixth offer
  // starts a new row at 325, 65 lower.
  EXPECT_THAT(places, ElementsAre(Point{325, 0}, Point{259, 0}, Point{193, 0}, Point{127, 0}, Point{61, 0},
                                  Point{325, 65}));
}

// Ours lets him sign in once that is open. Others need not count it among the functions.
TEST_F(MainScreen, othersOfferToSignInFromTheStart) {
  enter({16});
  EXPECT_FALSE(sees("btn_meiriqiandao"));
  server.say(playerInfo(0, false));
  sent();
  // The level is written directly, so the event has to be emitted as well for the bar to look
  // again.
  user.level = 20;
  emit(UserChangeLevel());
  EXPECT_TRUE(sees("btn_meiriqiandao"));
}

TEST_F(MainScreen, theTaskLiesOverNoOffer) {
  model<GuideModel>().setGuidArr({{GuidActionId::LightBookStar, GuidActionId::LightBookStar, 0}});
  model<ExcitingActivityModel>().activeHash[Activity::SevenDays].paramArr = {"", "", "1"};
  enter({16, 17, 18, 19, 21, 23, 24, 26, 29, REPUTATION_BUTTON});
  stage.pass(100ms);
  ASSERT_TRUE(sees("btn_chengzrwbutton"));
  const Rect task = find("btn_chengzrwbutton")->bounds(stage);
  int inSecondRow = 0;
  for (const char* button :
       {"btn_rican", "btn_jingcaihuodong", "btn_meiriqiandao", "btn_shenmishangdian", "btn_denglulibao",
        "btn_fenglu", "btn_zaixianjiangli", "btn_tequanlibao", "btn_huodong"}) {
    // A button that is not shown cannot overlap the task and is skipped. The count at the end
    // keeps this from passing for nothing: with five in a row, nine offers leave four for the
    // second row.
    if (!sees(button)) continue;
    inSecondRow += find(button)->y() > 0;
    EXPECT_TRUE(find(button)->bounds(stage).common(task).empty()) << button;
  }
  EXPECT_GE(inSecondRow, 4) << "or it could not reach the task";
}

TEST_F(MainScreen, aNewFunctionWaitsForATouchAndFliesIntoTheHelper) {
  enter({15});
  std::vector<int> over;
  const Owner listener;
  on<OpenFunctionIconOver>(listener, [&](const OpenFunctionIconOver& one) { over.push_back(one.id); });
  ::play(stage, introduce(19));
  Node& waits = ::play(stage, introduce(REPUTATION_BUTTON));
  // The reference turns false when the node is gone, that is, when the introduction has run to its
  // end.
  const ::Ref<Node> waiting = waits;
  EXPECT_THAT(over, IsEmpty()) << "the first one opened without a word";

  stage.pass(300ms);
  // At 300 ms the icon is still on its way and the touch is ignored. The next touch sends it off,
  // and the flight ends between 1600 and 2000 ms later.
  tap({400, 300});
  stage.pass(3s);
  EXPECT_TRUE(waiting) << "it was still coming";
  tap({400, 300});
  stage.pass(1600ms);
  EXPECT_TRUE(waiting);
  stage.pass(400ms);
  EXPECT_FALSE(waiting);
  EXPECT_THAT(over, ElementsAre(REPUTATION_BUTTON));
  EXPECT_TRUE(badgeOf("btn_helper")) << "where it has gone";
  tapOn("btn_helper");
  ASSERT_TRUE(comes("btn_shengwang"));
  // Having been in the helper is enough to take its badge away; the new button need not be
  // pressed.
  close(HELPER);
  EXPECT_FALSE(badgeOf("btn_helper"));
}

TEST_F(MainScreen, aNewFunctionFliesWhenAFingerIsLiftedThatCameEarlier) {
  enter({15});
  const ::Ref<Node> waiting = ::play(stage, introduce(REPUTATION_BUTTON));
  stage.pass(300ms);
  press({400, 300});
  stage.pass(400ms);
  // The finger came down at 300 ms, too early to count as a touch, but it is lifted at 700 ms,
  // when the icon waits. The lifting counts.
  lift({400, 300});
  stage.pass(2s);
  EXPECT_FALSE(waiting);
}

TEST_F(MainScreen, aNewFunctionMakesRoomForAQuestion) {
  enter({15});
  const ::Ref<Node> waiting = ::play(stage, introduce(REPUTATION_BUTTON));
  stage.pass(700ms);
  ASSERT_TRUE(sees("newFunction"));
  alert(stage, "重连？");
  stage.steps(3);
  // The icon makes way for the question and its coroutine goes on waiting. The tap on the answer
  // must not also send the icon off; that takes a touch of its own.
  EXPECT_FALSE(sees("newFunction"));
  tapOn("btn_quedingbutton");
  stage.pass(3s);
  EXPECT_TRUE(waiting) << "that was the answer to the question";
  tap({400, 300});
  stage.pass(3s);
  EXPECT_FALSE(waiting);
}

TEST_F(MainScreen, aNewFunctionLandsOnItsButtonWhereTheSceneHasNone) {
  constexpr int CAMPAIGN = 11, DICE = 13;
  user.openMainIconButtonIds = {CAMPAIGN, DICE};
  // This scene stands without HOME and hides the button from the start. The icon still needs a
  // place to land, so the button appears with it.
  MainUIView& map = stage.root().add<MainUIView>(Hidden{"btn_xyybutton"});
  stage.pass(100ms);
  EXPECT_FALSE(sees("btn_xyybutton"));
  ::play(stage, introduce(DICE));
  stage.pass(700ms);
  tap({400, 300});
  stage.pass(2100ms);
  EXPECT_TRUE(sees("btn_xyybutton"));
  map.remove();
}

TEST_F(MainScreen, aNewFunctionsButtonComesWithItsIcon) {
  constexpr int STORE = 18, SEARCH = 10;
  enter({15});
  for (const int id : {STORE, SEARCH}) {
    const MainIconButtonInfo& function = *table<MainIconButtonInfo>().find(id);
    SCOPED_TRACE(function.btn);
    // The function counts as open before it is introduced, as after a real change. The bars would
    // therefore show its button at once if the pending introduction did not hold it back.
    user.openMainIconButtonIds.push_back(id);
    ::play(stage, introduce(id));
    stage.pass(700ms);
    ASSERT_TRUE(isFunctionIntroduced());
    // Makes the bars rebuild in the middle of the introduction, when the button must stay hidden.
    emit(UserLoginDataOk());  // and whatever else makes the bars look anew
    EXPECT_FALSE(sees(function.btn));
    tap({400, 300});
    stage.pass(2100ms);
    EXPECT_TRUE(sees(function.btn));
  }
}

TEST_F(MainScreen, aNewFunctionLetsTheLevelUpPass) {
  enter({15});
  ::play(stage, introduce(REPUTATION_BUTTON));
  // The level-up opens right after the introduction was started and goes first. Without a tap it
  // closes, and then the introduction appears; the two are never on show together at the checks.
  open(LEVEL_UP);
  stage.pass(1s);
  EXPECT_TRUE(isOpen(LEVEL_UP));
  EXPECT_FALSE(isFunctionIntroduced());
  EXPECT_TRUE(soon([] { return isFunctionIntroduced(); }));
  EXPECT_FALSE(isOpen(LEVEL_UP));
}

TEST_F(MainScreen, functionsThatOpenTogetherComeOneAfterTheOther) {
  enter();
  // The lambda captures nothing on purpose of lifetime: it is gone after this statement while its
  // coroutine runs on, and captures would go with it.
  const ::Ref<Node> waiting = ::play(stage, []() -> ::Sequence {
    for (const int id : {1, 2, 4}) {
      model<UserModel>().userVo.openMainIconButtonIds.push_back(id);
      co_await announced(*table<MainIconButtonInfo>().find(id));
    }
  }());
  // Counts the icons directly on the stage. One at a time is right, although three functions open
  // in a single sequence.
  const auto flying = [this] {
    int icons = 0;
    for (int i = 0; i < stage.children(); ++i) icons += stage.child(i).name() == "newFunction";
    return icons;
  };
  // Each round gives the icon 700 ms to come and 2100 ms to fly after the touch; the next one
  // follows without further help.
  for (int each = 0; each < 3; ++each) {
    stage.pass(700ms);
    EXPECT_EQ(flying(), 1);
    tap({400, 300});
    stage.pass(2100ms);
  }
  EXPECT_EQ(flying(), 0);
  EXPECT_FALSE(waiting);
  for (const char* button : {"btn_zhenxing", "btn_zhuangbei", "btn_junshi"}) EXPECT_TRUE(sees(button));
}

TEST_F(MainScreen, aTouchSendsOffWhatBothBarsIntroduce) {
  enter({15});
  std::vector<::Ref<Node>> waiting;
  // Function 1 and the reputation button belong to different bars, so neither waits for the other
  // and a single touch sends both off. The id is a parameter because a capture would not outlive
  // the statement.
  for (const int id : {1, REPUTATION_BUTTON})
    waiting.emplace_back(::play(
        stage, [](int id) -> ::Sequence { co_await announced(*table<MainIconButtonInfo>().find(id)); }(id)));
  stage.pass(700ms);
  tap({400, 300});
  stage.pass(2100ms);
  for (const auto& each : waiting) EXPECT_FALSE(each);
}

TEST_F(MainScreen, aSceneThatGoesTakesTheFlightAlong) {
  enter({15});
  const ::Ref<Node> waiting = ::play(stage, [](int id) -> ::Sequence {
    co_await announced(*table<MainIconButtonInfo>().find(id));
  }(REPUTATION_BUTTON));
  stage.pass(1s);
  // HOME closes before any touch, so the introduction can never be finished by one. It has to end
  // by itself, or the screen would stay locked the next time it opens.
  close(HOME);
  stage.pass(100ms);
  EXPECT_FALSE(waiting);
  enter();
  stage.pass(100ms);
  tapOn("btn_open");
  stage.pass(1s);
  // A rotation other than 0 means that the bar is folded, so the tap has got through.
  EXPECT_GT(find("btn_open")->rotation(), 0) << "nothing is locked";
}

TEST_F(MainScreen, whoeverLeavesHisCityAloneTrains) {
  enter();
  sent();
  model<OnHookManage>().end();  // a tap
  // end() starts the count of idle ticks anew. After 179 nothing is asked; two more, 181 in all,
  // send the request to train.
  ticks(179);                   // the clock goes on as well
  EXPECT_THAT(sent(), IsEmpty());
  ticks(2);
  EXPECT_THAT(sent(), ElementsAre("3 08 04"));

  msg::KeepOLResMsg begun;
  // The time lies 5,000,000 ms ahead of the server clock, yet the display starts at 0 and reaches
  // 149 after 58 + 1 = 59 seconds.
  begun.set_time(serverTime() + 5'000'000);
  handle(begun);
  EXPECT_TRUE(sees("lb_exp"));
  EXPECT_THAT(textOf("lb_exp"), HasSubstr("0"));
  pass(58s);
  ticks(1);
  EXPECT_THAT(textOf("lb_exp"), Not(HasSubstr("149")));
  pass(1s);
  ticks(1);
  EXPECT_THAT(textOf("lb_exp"), HasSubstr("149"));
  tapOn("btn_xlbeijingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 05"));
  EXPECT_FALSE(sees("lb_exp"));

  // The request goes out again, but the player returns before the answer. The late answer must not
  // show the training, and the server has to be told to stop.
  ticks(182);
  model<OnHookManage>().end();
  handle(begun);
  EXPECT_FALSE(sees("lb_exp")) << "he was back before it could begin";
  EXPECT_THAT(sent(), ElementsAre("3 08 04", "3 08 05"));
}

TEST_F(MainScreen, theTrainingCoversNoNotice) {
  enter();
  msg::KeepOLResMsg begun;
  begun.set_time(serverTime());
  handle(begun);
  model<GoldOreModel>().addRobbery("失矿");
  emit(GoldOreBeiLueDuo{});
  ASSERT_TRUE(soon([] { return sees("gold"); }));
  stage.pass(2s);
  sent();
  // A tap on the notice would end the training if the training lay above it. No request goes out,
  // and the question behind the notice opens.
  tapOn("gold");
  EXPECT_THAT(sent(), IsEmpty()) << "he trains on";
  EXPECT_EQ(question(), "失矿");
}

TEST_F(MainScreen, trainingThatALoginDoesNotTellOfIsOver) {
  enter();
  msg::KeepOLResMsg begun;
  begun.set_time(5'000'000);
  handle(begun);
  EXPECT_TRUE(sees("lb_exp"));

  msg::PlayerInfoResMsg again;
  again.set_zzcurrentlyids("");
  // The login comes 3000 ms after the training began. The display goes, and the stop request keeps
  // server and screen in agreement.
  again.set_servertime(begun.time() + 3000);
  again.set_keepoltime(begun.time());
  again.set_keepolexp(0);
  sent();
  handle(again);
  EXPECT_FALSE(sees("lb_exp"));
  EXPECT_THAT(sent(), Contains("3 08 05")) << "the server trained on";
}

TEST_F(MainScreen, theNextAwardForBeingOnlineIsCountedDownAndTaken) {
  pass(1h);
  enter({24});
  sent();
  // The first text carries the seconds online under key 2, the second the awards already taken.
  const auto tell = [](const std::string& progress, const std::string& taken) {
    msg::ActiveInfoResMsg states;
    states.set_actionid(0);
    for (const auto& [id, param] :
         {std::pair(Activity::Online, progress), std::pair(Activity::OnlineClaimed, taken)}) {
      msg::OneActive& state = *states.add_activeinfo();
      state.set_activeid(id);
      state.add_param(param);
    }
    handle(states);
  };
  const auto words = [this] {
    std::string words;
    for (const Label* label : all<Label>(*find("btn_zaixianjiangli"))) words += label->text();
    return words;
  };
  EXPECT_EQ(words(), "00:05:00") << "nobody has told of an award yet";
  // The award for 5 minutes is taken and the next is due at 600 seconds: 600 - 420 = 180, shown as
  // 00:03:00. At 600 the label offers it, and two taps still send one claim.
  tell(R"({"1":1,"2":420})", R"({"5":1})");
  EXPECT_EQ(words(), "00:03:00");
  tapOn("btn_zaixianjiangli");
  EXPECT_THAT(sent(), IsEmpty());

  tell(R"({"1":1,"2":600})", R"({"5":1})");
  EXPECT_EQ(words(), lang("online_gainable") + "1");
  tapOn("btn_zaixianjiangli");
  tapOn("btn_zaixianjiangli");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CD D9 CC 09 10 0A"));
}

TEST_F(MainScreen, nothingOfTheFoldedBarIsLeftInTheCorner) {
  enter({9, 10, 12, 13});
  // A rotation of 0 means that the bar is open, so it is folded here if needed.
  if (find("btn_open")->rotation() == 0) tapOn("btn_open");
  stage.pass(1s);
  const Node& corner = *find("btn_open");
  for (float x = 690; x < 800; x += 4)
    for (float y = 340; y < 450; y += 4) {
      const Node* touched = stage.hit({x, y});
      // Touches a grid of points 4 apart in the corner. What is hit must be the corner button
      // itself or lie outside its parent; a folded button that still took touches would be
      // neither.
      EXPECT_TRUE(corner.holds(*touched) || !corner.parent()->holds(*touched)) << x << "," << y;
    }
}

TEST_F(MainScreen, marksTellTheTruth) {
  enter({15, 3});
  EXPECT_EQ(badgeOf("btn_helper"), nullptr);
  // Morale is written directly, so the badge has to be refreshed by hand. Two digits leave it 26
  // wide, and 0 removes the node instead of showing a zero.
  user.morale = 12;
  refreshBadge(CHALLENGE);
  EXPECT_FLOAT_EQ(badgeOf("btn_tiaozhan")->width(), 26);
  user.morale = 0;
  refreshBadge(CHALLENGE);
  EXPECT_EQ(badgeOf("btn_tiaozhan"), nullptr);
}

TEST_F(MainScreen, unspentSoulsMarkTheWayToWhoeverCanTrainWithThem) {
  constexpr int ZHOU_CANG = 1, HEROES_BUTTON = 8;
  user.heroSoul = 0;
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, ZHOU_CANG});
  enter({HEROES_BUTTON});
  EXPECT_EQ(badgeOf("btn_wjbutton"), nullptr);
  AwardInfo souls;
  souls.heroSoul = 5;
  model<UserModel>().updateData(souls);
  EXPECT_NE(badgeOf("btn_wjbutton"), nullptr);
  // updateData() adds differences: 0 + 5 = 5 souls mark the button, 5 - 1 = 4 do not. The mark
  // asks whether somebody can be trained, not whether any souls are left.
  souls.heroSoul = -1;
  model<UserModel>().updateData(souls);
  EXPECT_EQ(badgeOf("btn_wjbutton"), nullptr);
}

TEST_F(MainScreen, theHelpersMarksShowWhileItIsOpen) {
  user.hoe = 20;
  enter({15, 30});
  EXPECT_EQ(find("btn_caishi"), nullptr);
  tapOn("btn_helper");
  ASSERT_TRUE(comes("btn_caishi"));
  // The label is the second child of a badge. The cast to a reference throws if that order
  // changes, so the test fails instead of reading a wrong node.
  const auto words = [](const Node& badge) { return dynamic_cast<const Label&>(badge.child(1)).text(); };
  EXPECT_EQ(words(*badgeOf("btn_caishi")), "20");
  EXPECT_FLOAT_EQ(badgeOf("btn_caishi")->width(), 26);
}

TEST_F(MainScreen, aDragAlongTheHelpersRowOpensNothing) {
  enter({15, 30});
  tapOn("btn_helper");
  ASSERT_TRUE(comes("btn_caishi"));
  stage.pass(500ms);
  // Begins near the left edge of a button and is lifted 60 further right. The movement makes it a
  // drag, so the button beneath must not act.
  const Point from = find("btn_caishi")->toStage({5, 40});
  press(from);
  move(from + Point{60, 0});
  lift(from + Point{60, 0});
  stage.pass(500ms);
  EXPECT_TRUE(isOpen(HELPER));
  EXPECT_FALSE(isOpen(QUARRY));
}

TEST_F(MainScreen, anUnreadLetterMarksTheWayToIt) {
  enter({15});
  EXPECT_EQ(badgeOf("btn_helper"), nullptr);
  // The letter goes straight into the model without a message, which is why the badge is refreshed
  // by hand.
  model<MailBoxModel>().setMailVo({.id = 1});
  refreshBadge(HELPER);
  EXPECT_NE(badgeOf("btn_helper"), nullptr);
  tapOn("btn_helper");
  ASSERT_TRUE(comes("btn_youjian"));
  EXPECT_NE(badgeOf("btn_youjian"), nullptr);
}

TEST_F(MainScreen, buttonsLeadToTheirRooms) {
  enter({2, 7, 15, 22});
  // Unfolds the bar if it is folded, since its buttons must be within reach. The map then visits
  // the rooms in the order of the button names and closes each before the next.
  if (find("btn_open")->rotation() != 0) tapOn("btn_open");
  for (const auto& [button, room] :
       std::map<std::string, std::string>{{"btn_hufu", HUFU.name},
                                          {"btn_tiaozhan", CHALLENGE_SELECT.name},
                                          {"btn_zhuangbei", EQUIPMENT.name},
                                          {"btn_helper", HELPER.name}}) {
    stage.pass(500ms);
    tapOn(button);
    EXPECT_TRUE(isModuleOpen(room)) << room;
    closeModule(room);
  }
}

TEST_F(MainScreen, theNameGrowsAndPaysOnceADay) {
  user.prestigeLevel = 1;
  user.prestige = 110;
  enter({15, 23, REPUTATION_BUTTON});
  EXPECT_TRUE(sees("btn_fenglu"));
  EXPECT_NE(badgeOf("btn_fenglu"), nullptr);
  open(REPUTATION);
  ASSERT_TRUE(comes("btn_lqflbutton"));
  // Level 1 begins at 70 and ends at 230: 110 - 70 = 40 of 230 - 70 = 160, so the bar is a quarter
  // full. Prestige 230 therefore brings the button for the next level.
  EXPECT_EQ(textOf("lb_progress"), "40/160");
  EXPECT_FLOAT_EQ(find("img_jindutiao")->width(), 94);

  sent();
  tapOn("btn_lqflbutton");
  EXPECT_THAT(sent(), SizeIs(1));
  // The server reports the salary as used once. That takes away both the claim in the panel and
  // the icon on the main screen.
  msg::ConsumeListResMsg uses;
  uses.set_isupdate(1);
  uses.add_list()->set_funcid(VipFunc::Salary);
  uses.mutable_list(0)->set_nowcount(1);
  answer(uses);
  EXPECT_FALSE(sees("btn_lqflbutton"));
  EXPECT_FALSE(sees("btn_fenglu"));

  user.prestige = 230;
  emit(UserBaseDataChange());
  EXPECT_TRUE(sees("btn_shengjibutton"));
}

TEST_F(MainScreen, theSalaryIsOfferedOnceHoweverOftenItsIconIsTouched) {
  enter({15, 23, REPUTATION_BUTTON});
  sent();
  tapOn("btn_fenglu");
  tap(*find("btn_fenglu"));
  ASSERT_TRUE(comes("btn_lqflbutton"));
  tapOn("btn_lqflbutton");
  EXPECT_THAT(sent(), SizeIs(1));
  stage.pass(1s);
  // The claim has gone out without an answer, so the icon must not offer it again. An error is an
  // answer too and makes the offer come back.
  tapOn("btn_fenglu");
  stage.pass(1s);
  EXPECT_FALSE(sees("btn_lqflbutton"));
  answer(msg::ErrorResMsg());
  tapOn("btn_fenglu");
  EXPECT_TRUE(comes("btn_lqflbutton"));
}

TEST_F(MainScreen, whatComesNextLeadsThePreview) {
  user.level = 1;
  const auto stand = [](int point) { model<UserModel>().userStorylineVo = {301, point, {point}, false}; };
  stand(20002);
  enter();
  EXPECT_EQ(textOf("lb_dse"), "装备即将开启");
  tap(*find("lb_dse"));  // the words belong to the button
  ASSERT_TRUE(comes("lb_title"));
  std::vector<float> places;
  std::string titles;
  for (const Label* title : all<Label>(stage))
    if (title->name() == "lb_title") {
      titles += title->text() + "\n";
      places.push_back(title->parent()->y());
    }
  EXPECT_THAT(places, ElementsAre(139, 235, 331));
  EXPECT_THAT(titles, AllOf(HasSubstr("3"), HasSubstr("7"), HasSubstr("10"))) << titles;
  tapOn("btn_guanbibutton");
  stand(20004);
  // The storyline is replaced directly in the model, so the event is what makes the preview look
  // again and name the next function.
  emit(UserStorylineDataChange{301, 20003});
  EXPECT_EQ(textOf("lb_dse"), "天书即将开启");
  // Measured while the words are visible. Once they have faded, the same point must not touch the
  // button any more.
  const Point words = middle(*find("lb_dse"));
  stage.pass(10s);
  EXPECT_FALSE(find("btn_xiaokuangsjbutton")->parent()->holds(*stage.hit(words))) << "they have faded";
}

TEST_F(MainScreen, otherScenesKeepTheLowerBar) {
  user.openMainIconButtonIds = {};
  for (const MainIconButtonInfo& button : table<MainIconButtonInfo>())
    user.openMainIconButtonIds.push_back(button.id);
  // enter() takes its list by value, so it can be given the very list it replaces.
  enter(user.openMainIconButtonIds);
  MiniMainUI& controls = mainView().add<MiniMainUI>();
  for (const char* button : {"btn_zhengzhan", "btn_home", "btn_zhuangbei", "btn_junshi", "btn_hufu"})
    EXPECT_TRUE(controls.find(button)->shown()) << button;
  for (const char* button :
       {"btn_chat", "btn_helper", "btn_pay", "btn_guanqia", "btn_tiaozhan", "btn_haoyou", "btn_tongmeng"})
    EXPECT_FALSE(controls.find(button)->shown()) << button;
}

TEST_F(MainScreen, marksFollowWhatALoginTellsAfterTheScreenStands) {
  user.peach = 1;
  enter({4, 15});
  EXPECT_EQ(badgeOf("btn_junshi"), nullptr);
  msg::CommanderResMsg adviser;
  adviser.set_level(1);
  handle(adviser);
  EXPECT_NE(badgeOf("btn_junshi"), nullptr);
  user.peach = 0;
  // The first mark came with the adviser's message, after the screen was built. A login without
  // peaches has to take it away just as late.
  emit(UserLoginDataOk());
  EXPECT_EQ(badgeOf("btn_junshi"), nullptr);
}

TEST_F(MainScreen, aMarkTellsOfWhatLiesThereToWear) {
  constexpr int SWORD = 4711;
  meet({ROLE_HERO});
  enter({2, 15});
  EXPECT_EQ(badgeOf("btn_zhuangbei"), nullptr);
  msg::ItemInfoResMsg sword;
  sword.set_signalid(SWORD);
  sword.set_itemtype(ItemType::Weapon);
  sword.set_itemid(1);
  sword.set_count(1);
  sword.set_containerid(Bag::Equip);
  sword.set_containerindex(0);
  handle(sword);
  EXPECT_NE(badgeOf("btn_zhuangbei"), nullptr);
  // The place on the hero is the item type minus one. With the sword worn, nothing is left in the
  // bag to put on, and the mark goes.
  handle(moved(SWORD, ROLE_HERO, ItemType::Weapon - 1));
  meet({ROLE_HERO});  // as the server tells them anew
  EXPECT_EQ(badgeOf("btn_zhuangbei"), nullptr);
}

TEST_F(MainScreen, aMarkComesWithTheTimeOfTheNextFreeSearch) {
  msg::HeroLotteryResMsg search;
  search.set_freecoin(1);
  search.set_freeyuanbao(0);
  // The free search for coins is due in a minute and the other in an hour, so the mark after 60
  // seconds stems from the first alone. It takes both the time and a tick.
  search.set_freecointime(serverTime() + MINUTE);
  search.set_freeyuanbaotime(serverTime() + HOUR);
  handle(search);
  enter({10, 15});
  ticks(1);
  EXPECT_EQ(badgeOf("btn_zmbutton"), nullptr);
  pass(60s);
  ticks(1);
  EXPECT_NE(badgeOf("btn_zmbutton"), nullptr);
}

TEST_F(MainScreen, announcementsScrollOneAfterTheOther) {
  enter();
  msg::NoticeResMsg notices;
  for (const char* words : {"A", "B"}) {
    notices.add_list()->set_id(1);
    notices.mutable_list()->rbegin()->set_content(words);
  }
  handle(notices);
  const auto shown = [this] {
    SystemNewsView& strip = *all<SystemNewsView>(stage).front();
    return strip.visible() ? all<Label>(strip).front()->text() : "";
  };
  // Nothing shows after 2.9 s, and after 4.1 s the later entry B is first. Once the strip is
  // empty, A needs between 3.9 and 5.1 s to follow.
  stage.pass(2900ms);
  EXPECT_EQ(shown(), "");
  stage.pass(1200ms);
  EXPECT_EQ(shown(), "B");
  EXPECT_TRUE(soon([&] { return shown().empty(); }));
  stage.pass(3900ms);
  EXPECT_EQ(shown(), "");
  stage.pass(1200ms);
  EXPECT_EQ(shown(), "A");
}

TEST_F(MainScreen, aReminderIsForgottenWhenItsTimeHasCome) {
  enter();
  open(GAMEWJFA);
  // An open panel keeps the strip away, so both reminders wait and are at first found in the chat
  // alone. The second handling must not add them there again.
  ASSERT_TRUE(comes("btn_guanbibutton"));
  const auto remind = [](const char* words, int64_t until) {
    msg::NoticeInfo reminder;
    reminder.set_id(1);
    reminder.set_content(words);
    reminder.set_interval(600);
    reminder.set_expire(until);
    return reminder;
  };
  msg::NoticeResMsg notices;
  *notices.add_list() = remind("B", serverTime() + 2 * HOUR);
  *notices.add_list() = remind("A", serverTime() + HOUR);
  const std::deque<SingleChatVo>& chat = model<ChatModel>().chatList;
  const size_t before = chat.size();
  handle(notices);
  handle(notices);  // his line was broken
  ASSERT_EQ(chat.size(), before + 2) << "whoever stays in his panels reads them there, once";
  EXPECT_EQ(chat.back().tidings, "A");
  // A has now reached its expiry exactly, which already counts as over. It stood last in the list
  // and would otherwise have come before B.
  setServerTime(serverTime() + HOUR);
  close(GAMEWJFA);
  SystemNewsView& strip = *all<SystemNewsView>(stage).front();
  ASSERT_TRUE(soon([&] { return strip.visible(); }));
  EXPECT_EQ(all<Label>(strip).front()->text(), "B");
}

TEST_F(MainScreen, anAnnouncementDoesNotCrossAHint) {
  enter({15});
  msg::NoticeResMsg notices;
  notices.add_list()->set_content("A");
  handle(notices);
  openGuid(mainView(), *find("btn_helper"), "B", 0);
  const SystemNewsView& strip = *all<SystemNewsView>(stage).front();
  stage.pass(8s);
  EXPECT_FALSE(strip.visible());
  closeGuid(mainView());
  // Closing the hint does not let the strip start at once: two seconds later it is still hidden,
  // and it comes after that.
  stage.pass(2s);
  EXPECT_FALSE(strip.visible()) << "what follows a hint is to be read as well";
  EXPECT_TRUE(soon([&] { return strip.visible(); }));
}

TEST_F(MainScreen, anAnnouncementTakesThePlaceOfTheArrowAtTheTask) {
  model<GuideModel>().setGuidArr({{GuidActionId::LightBookStar, GuidActionId::LightBookStar, 0}});
  enter();
  ASSERT_EQ(hint(), lang("xinshourenwu_start"));
  msg::NoticeResMsg notices;
  notices.add_list()->set_content("A");
  handle(notices);
  const SystemNewsView& strip = *all<SystemNewsView>(stage).front();
  ASSERT_TRUE(soon([&] { return strip.visible(); })) << "or he who has a task would never read any";
  stage.pass(100ms);
  // Unlike an ordinary hint, the arrow at the task gives way to an announcement and returns when
  // the strip is empty.
  EXPECT_FALSE(hintInSight());
  ASSERT_TRUE(soon([&] { return !strip.visible(); }));
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
}

TEST_F(MainScreen, anAnnouncementDoesNotCrossAReminder) {
  enter();
  msg::NoticeResMsg notices;
  notices.add_list()->set_content("A");
  handle(notices);
  emit(OpenRemind{GuidRemindType::EquipHeroes});
  const SystemNewsView& strip = *all<SystemNewsView>(stage).front();
  ASSERT_TRUE(comes("btn_ljckbutton"));
  stage.pass(8s);
  EXPECT_FALSE(strip.visible());
  // A touch beside the reminder closes it, and the announcement that waited behind it can start.
  tap({5, 400});
  EXPECT_TRUE(soon([&] { return strip.visible(); }));
}

TEST_F(MainScreen, anAnnouncementBeginsAnewWhenThePanelOverItHasClosed) {
  enter();
  msg::NoticeResMsg notices;
  notices.add_list()->set_content("A");
  handle(notices);
  EXPECT_EQ(model<ChatModel>().chatList.back().tidings, "A") << "whoever stays in his panels reads it there";
  const SystemNewsView& strip = *all<SystemNewsView>(stage).front();
  ASSERT_TRUE(soon([&] { return strip.visible(); }));
  stage.pass(2s);
  open(GAMEWJFA);
  ASSERT_TRUE(comes("btn_guanbibutton"));
  stage.pass(10s);
  EXPECT_FALSE(strip.visible());
  close(GAMEWJFA);
  stage.pass(2s);
  EXPECT_FALSE(strip.visible());
  ASSERT_TRUE(soon([&] { return strip.visible(); }));
  // The strip had already run for 2 s before the panel opened. A position beyond 500 shows that
  // the text enters from the right again instead of going on where it stopped.
  EXPECT_GT(all<Label>(*all<SystemNewsView>(stage).front()).front()->x(), 500);
}

TEST_F(MainScreen, aLossOfProvisionsIsSeenAndThenCounted) {
  user.anima = 200;
  enter();
  EXPECT_EQ(textOf("lb_anima"), "200/8000");
  AwardInfo cost;
  cost.anima = -40;
  model<UserModel>().updateData(cost);
  // The model has already taken off 40, but the label keeps the old number for a while and shows
  // 200 - 40 = 160 by 900 ms later. A check of the label has to let that time pass.
  EXPECT_EQ(textOf("lb_anima"), "200/8000");
  stage.pass(900ms);
  EXPECT_EQ(textOf("lb_anima"), "160/8000");
}
