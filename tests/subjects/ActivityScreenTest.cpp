/*
 * Plays the activity pages while the test speaks for the server: it schedules activities, answers
 * with their states, taps, and compares the rows shown and the messages sent. A state reaches the
 * model first and the page a step later, so the helpers wait for both. A row is turned into a
 * short text of its visible signs and words, which lets a whole list be compared at once. Reading
 * the sent messages empties them, so what opening a page has sent is read and dropped before the
 * taps that matter.
 */
#include <gmock/gmock.h>

#include "engine/controls/TextInput.h"
#include "game/activity/ActiveHelp.h"
#include "game/activity/ActivityPage.h"
#include "game/activity/ExcitingActivityModel.h"
#include "game/activity/TakeActivityAward.h"
#include "game/award/AwardModel.h"
#include "game/core/Format.h"
#include "game/core/Resources.h"
#include "game/hero/RecruitModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Loading.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/HeroDeeds.h"
#include "proto/Refusal.h"
#include "proto/connection.pb.h"
#include "proto/social.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class ActivityScreen : public PlayedScreen {
 protected:
  // The day lies between the start and the end that schedule gives, so what is scheduled counts as
  // open.
  void SetUp() override {
    PlayedScreen::SetUp();
    setServerTime(getTimerFromStr("2026/5/20/12/0"));
  }

  // The dates are the same for whatever is scheduled; since tells how long ago it began, in the
  // unit of HOUR, and is what pages with limits of their own count from.
  void schedule(const std::vector<int>& open, int64_t since = 0) {
    msg::ActiveCsvResMsg schedule;
    for (const int activity : open) {
      msg::CsvOneRecord& record = *schedule.add_csvactive();
      record.set_activeid(activity);
      record.set_starttime("2013/1/1/0/0");
      record.set_endtime("2099/1/1/0/0");
      record.set_closetime("2099/1/1/0/0");
      record.set_status(1);
      record.set_timelong(serverTime() - since);
    }
    handle(schedule);
    stage.step();
  }
  // Waits until the model holds these params, then takes a step for the page to follow. Where they
  // are the same as before, the wait does not show that the new answer has been heard.
  void tell(int activity, const std::vector<std::string>& params, bool isClose = false) {
    msg::ActiveInfoResMsg states;
    states.set_actionid(0);
    msg::OneActive& state = *states.add_activeinfo();
    state.set_activeid(activity);
    for (const std::string& param : params) state.add_param(param);
    if (isClose) state.set_isclose(1);
    answer(states);
    EXPECT_TRUE(soon([&] { return model<ExcitingActivityModel>().stateOf(activity).paramArr == params; }));
    stage.step();
  }
  // Waits for the lb_task of a row or for a btn_challenge, then drops what opening has sent. A
  // page with neither would fail here, so its test calls open itself.
  void enter(std::optional<int> activity = {}) {
    open(EXCITING_ACTIVITY, activity);
    ASSERT_TRUE(comes("con_2"));
    ASSERT_TRUE(soon([] { return find("lb_task") || find("btn_challenge"); }));
    stage.pass(500ms);
    sent();
  }

  // What a row ends with.
  static std::string endOf(const AwardStepRow& row) {
    // The names of visible parts come first and the words last, with nothing between them: a
    // button beside a text gives btn_lqbutton followed by that text. A row with no sign and no
    // words gives an empty text.
    std::string end;
    for (const char* part : {"btn_lqbutton", "img_yilingquzi", "img_yiguoqi"})
      if (row.find(part)->visible()) end += part;
    const auto& word = dynamic_cast<const Label&>(*row.find("lb_word"));
    return end + word.text();
  }
  std::vector<std::string> ends() {
    std::vector<std::string> ends;
    for (AwardStepRow* row : all<AwardStepRow>(stage))
      if (row->shown()) ends.push_back(endOf(*row));
    return ends;
  }
  std::vector<std::string> tasks() {
    std::vector<std::string> tasks;
    for (AwardStepRow* row : all<AwardStepRow>(stage))
      if (row->shown()) tasks.push_back(dynamic_cast<Label&>(*row->find("lb_task")).text());
    return tasks;
  }

  void tapShown(std::string_view name) {  // of several of that name
    const auto buttons = all<Button>(stage);
    const auto button = std::ranges::find_if(
        buttons, [&](const Button* each) { return each->name() == name && each->shown(); });
    ASSERT_NE(button, buttons.end()) << name;
    tap(**button);
  }
  // A label that is scrolled away is still in the tree, so finding it is not enough: its middle
  // must lie within con_1, both measured on the stage.
  bool isInSight(std::string_view text) {
    const Rect window = find("activity20131010")->find("con_1")->bounds(stage);
    const auto labels = all<Label>(stage);
    return std::ranges::any_of(labels, [&](const Label* each) {
      return each->text() == text && window.contains(each->bounds(stage).center());
    });
  }

  // These are names of parts and, at the same time, what endOf gives for a row that shows that
  // part and no words.
  static constexpr auto BUTTON = "btn_lqbutton", TAKEN = "img_yilingquzi", OVER = "img_yiguoqi";
  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

// Adviser gifts are scheduled but told to be closed, and Trial is listed without being scheduled.
// Login has a 1 among its params, yet it is not listed, so it must not count as a reward.
TEST_F(ActivityScreen, listsOnlyWhatIsOpenAndHasAPage) {
  user.level = 10;
  schedule({Activity::HolidayGift, Activity::Login, Activity::LevelGifts, Activity::AdviserGifts});
  tell(Activity::AdviserGifts, {}, true);
  EXPECT_THAT(openActivities(), ElementsAre(Activity::LevelGifts, Activity::Trial));
  tell(Activity::LevelGifts, {"1,"});
  tell(Activity::Login, {"", "1,"});
  EXPECT_FALSE(isActiveReward()) << "what is not listed can't be taken";
}

TEST_F(ActivityScreen, aNewLevelOpensItsGiftWhileThePageIsShown) {
  user.level = 9;
  schedule({Activity::ThreeDays, Activity::LevelGifts});
  tell(Activity::LevelGifts, {""});
  enter(Activity::LevelGifts);
  EXPECT_THAT(ends(), Each(""));
  EXPECT_FALSE(isActiveReward());

  // Setting the level tells nobody; the event makes the page look again. At 45 more than one gift
  // is reached, but the button stands on the first that is not taken: with 1 and 2 taken it moves
  // to the third.
  user.level = 45;
  emit(UserChangeLevel{});
  stage.step();
  EXPECT_THAT(ends(), ElementsAre(BUTTON, "", "", "", "", "", ""));
  EXPECT_TRUE(isActiveReward());
  tapOn(BUTTON);
  // The first tap is still unanswered, so this one must send nothing.
  tapOn(BUTTON);
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 BC D9 CC 09 10 01")) << "once";
  tell(Activity::LevelGifts, {"1,2,"});
  EXPECT_THAT(ends(), ElementsAre(TAKEN, TAKEN, BUTTON, "", "", "", ""));
}

TEST_F(ActivityScreen, aGiftWaitsUntilTheGranaryHasRoom) {
  // The granary is filled to its top, so the question tells of room for 0. Saying no must send
  // nothing.
  user.level = 20, user.anima = UserVo::MAX_ANIMA;
  schedule({Activity::LevelGifts});
  tell(Activity::LevelGifts, {""});
  enter(Activity::LevelGifts);
  tapOn(BUTTON);
  EXPECT_EQ(question(), "粮仓只放得下0粮草，多出的会浪费。现在就领取吗？");
  press("btn_quxiaobutton");
  EXPECT_THAT(sent(), IsEmpty());
}

// Layouts of others have their steps one by one, where ours has a list.
TEST_F(ActivityScreen, aPageHasNoStepsBesideItsRows) {
  const auto make = [] {
    auto theirs = std::make_unique<Node>();
    for (const char* name : {"img_1", "btn_get1", "btn_get10", "btn_getAll"}) theirs->add<Node>().name(name);
    return theirs;
  };
  // The name given stands for itself with a number behind it: btn_get1 and btn_get10 go, while
  // btn_getAll begins alike and stays. That leaves two of the four.
  const auto page = makePage({.make = make, .replaces = {"btn_get"}});
  ASSERT_EQ(page->children(), 2);
  EXPECT_TRUE(page->find("img_1") && page->find("btn_getAll"));
}

// Invitations are asked for but not scheduled, so the page of the level gifts, which are, is shown
// instead.
TEST_F(ActivityScreen, showsTheFirstPageForWhatIsNotListed) {
  schedule({Activity::LevelGifts});
  enter(Activity::Invitations);
  EXPECT_TRUE(find("activity20131004")->visible());
}

TEST_F(ActivityScreen, whatWaitsComesFirstAndKeepsItsPlace) {
  user.level = 10;
  schedule({Activity::AdviserGifts, Activity::ThreeDays, Activity::LevelGifts});
  tell(Activity::LevelGifts, {""});
  enter();
  // Writes one sign for each row of the list, in their order: ! where something can be taken and .
  // where nothing can.
  const auto rewards = [&] {
    std::string rows;
    for (const Node* sign : all<Node>(stage))
      if (sign->name() == "imgReward") rows += sign->visible() ? '!' : '.';
    return rows;
  };
  // The level gifts are scheduled last of three and still come first, as they are what can be
  // taken at level 10. The fourth row was not scheduled here.
  EXPECT_EQ(rewards(), "!...");
  EXPECT_TRUE(sees("activity20131004"));
  tell(Activity::LevelGifts, {"1,2,3,4,5,6,7,"});
  EXPECT_EQ(rewards(), "....");
  // The button of the chosen row is disabled. Finding it in front shows that the row did not move
  // when its last gift was taken.
  EXPECT_FALSE(all<Button>(*find("con_1")).front()->enabled()) << "the chosen one is still above the others";
}

TEST_F(ActivityScreen, chaptersFollowEachOther) {
  schedule({Activity::ChapterAwards});
  model<UserModel>().userStorylineVo.storylineMapId = 304;
  // The number is 900 plus the last chapter taken, or 0 for none: after 903 the list begins with
  // the fourth chapter, after 925 with the twenty-sixth. The player stays on map 304, which is
  // enough for the first chapter's button but not for the fourth's.
  tell(Activity::ChapterAwards, {R"({"1":0})"});
  enter(Activity::ChapterAwards);
  EXPECT_THAT(tasks(), ElementsAre("第一章", "第二章", "第三章", "第四章", "第五章", "第六章"));
  EXPECT_THAT(ends(), ElementsAre(BUTTON, "", "", "", "", ""));
  tapOn(BUTTON);
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CF D9 CC 09 10 85 07"));

  tell(Activity::ChapterAwards, {R"({"1":903})"});
  EXPECT_EQ(tasks().front(), "第四章");
  EXPECT_THAT(ends(), Each(""));
  EXPECT_FALSE(isBtnReward(Activity::ChapterAwards));
  for (const auto& [taken, next] :
       {std::pair{909, "第十章"}, {914, "第十五章"}, {919, "第二十章"}, {925, "第二十六章"}}) {
    tell(Activity::ChapterAwards, {R"({"1":)" + std::to_string(taken) + "}"});
    EXPECT_EQ(tasks().front(), next);
  }
  // No chapter follows this one, so a single row is left, and it is taken.
  tell(Activity::ChapterAwards, {R"({"1":928})"});
  EXPECT_THAT(ends(), ElementsAre(TAKEN));
}

TEST_F(ActivityScreen, recruitsHaveTheirTimes) {
  // The rows have limits of 24, 72 and 168 hours. With 12 hours gone, 12, 60 and 156 are left.
  schedule({Activity::Recruit}, 12 * HOUR);
  enter(Activity::Recruit);
  EXPECT_THAT(ends(), ElementsAre("剩余12小时", "剩余60小时", "剩余156小时")) << "before any state";
  // The second param tells what may be taken and the first what has been: the same 1 gives a
  // button in the second and the sign for taken in the first.
  tell(Activity::Recruit, {"", "1,"});
  EXPECT_THAT(ends(), ElementsAre(BUTTON, "剩余60小时", "剩余156小时"));
  tapOn(BUTTON);
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 BA D9 CC 09 10 01"));
  tell(Activity::Recruit, {"1,", ""});
  EXPECT_EQ(ends().front(), TAKEN);
  tell(Activity::Recruit, {"", ""});
  // With 36 hours gone the limit of 24 has passed and nothing was taken, so the first row is over;
  // the others have 72 - 36 = 36 and 168 - 36 = 132 left.
  schedule({Activity::Recruit}, 36 * HOUR);
  EXPECT_THAT(ends(), ElementsAre(OVER, "剩余36小时", "剩余132小时"));
}

TEST_F(ActivityScreen, goalsOfADayAreTakenInTheirOrder) {
  constexpr auto REACHED = "<font color='#00FF00'>已达成</font>",
                 MISSED = "<font color='#FFFF00'>未完成</font>";
  const std::string NEXT = std::string(BUTTON) + REACHED;
  schedule({Activity::ThreeDays});
  // The twelve rows are three days of four goals. In a day the button stands on the first goal
  // that is not taken, even where later ones are reached too.
  tell(Activity::ThreeDays, {R"({"1":30,"2":2,"3":22,"4":0,"5":0,"6":0})"});
  enter(Activity::ThreeDays);
  EXPECT_THAT(ends(), ElementsAre(NEXT, REACHED, REACHED, REACHED, NEXT, REACHED, MISSED, "", NEXT, REACHED,
                                  MISSED, ""));
  tap(*find("con_2")->find("con_2")->find(BUTTON));
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CE D9 CC 09 10 01 10 00"));
  // Key 5 goes from 0 to 1: the first goal of the second day, row 4 counted from 0, is taken, and
  // the button moves on to row 5, which was reached before.
  tell(Activity::ThreeDays, {R"({"1":30,"2":2,"3":22,"4":0,"5":1,"6":0})"});
  EXPECT_THAT(ends()[4], TAKEN);
  EXPECT_THAT(ends()[5], NEXT);
}

// ---- Gifts for a code, for who has come far, and for gold that is spent

TEST_F(ActivityScreen, aRefusedCodeStaysInItsField) {
  schedule({Activity::GiftCode});
  tell(Activity::GiftCode, {"0"});
  open(EXCITING_ACTIVITY, Activity::GiftCode);
  ASSERT_TRUE(comes("txt_code"));
  stage.pass(500ms);
  EXPECT_FALSE(isAlertOpen()) << "nobody has sent a code";
  sent();
  // Closes the box and looks again half a second later, when a second box behind the first would
  // show.
  const auto isToldAndLeaves = [this](std::string_view words) {
    EXPECT_TRUE(soon([&] { return reads(words); })) << words;
    removeAlert();
    stage.pass(500ms);
    EXPECT_FALSE(isAlertOpen()) << "one box";
  };
  tapOn("btn_get");
  isToldAndLeaves("请输入正确的兑换码。");
  EXPECT_THAT(sent(), IsEmpty());

  auto& code = dynamic_cast<TextInput&>(*find("txt_code"));
  // These are 32 characters, 26 letters and six digits. Two taps must send them once, and they
  // must still be in the field after both refusals.
  code.text("ABCDEFGHIJKLMNOPQRSTUVWXYZ012345");
  tapOn("btn_get");
  tapOn("btn_get");
  EXPECT_THAT(sent(),
              ElementsAre("21 08 01 12 20 41 42 43 44 45 46 47 48 49 4A 4B 4C 4D 4E 4F 50 51 52 53 54 "
                          "55 56 57 58 59 5A 30 31 32 33 34 35"));
  msg::ErrorResMsg wrong;
  wrong.set_errorcode(Refusal::WrongCode);
  answer(wrong);
  // The same 0 that follows an error must stay silent here. Without an error before it, as after
  // the next tap, it has to be told to the player.
  tell(Activity::GiftCode, {"0"});
  EXPECT_FALSE(isAlertOpen()) << "a refusal with words of its own needs no others";

  tapOn("btn_get");
  tell(Activity::GiftCode, {"0"});
  isToldAndLeaves("现在还不能领取。");
  EXPECT_EQ(code.text().size(), 32);
  tell(Activity::GiftCode, {"2"});
  EXPECT_FALSE(dynamic_cast<Button&>(*find("btn_get")).enabled());
}

TEST_F(ActivityScreen, anyBagIsTheNextOne) {
  schedule({Activity::GoldSpent});
  // A bag takes 168, so 167 is one short. 400 is enough for two, and after one of them 400 - 168 =
  // 232 is enough for one more.
  tell(Activity::GoldSpent, {"167", "0"});
  open(EXCITING_ACTIVITY, Activity::GoldSpent);
  ASSERT_TRUE(comes("lb_cost"));
  stage.pass(500ms);
  sent();
  tapOn("btn_10");
  EXPECT_TRUE(reads("还没有达到领取条件。"));
  removeAlert();
  stage.pass(500ms);
  EXPECT_THAT(sent(), IsEmpty());
  tell(Activity::GoldSpent, {"400", "2"});
  EXPECT_EQ(textOf("lb_cost") + " " + textOf("lb_last"), "400/168 2");
  tapOn("btn_10");
  tapOn("btn_10");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 BF D9 CC 09"));
  tell(Activity::GoldSpent, {"232", "1"});
  EXPECT_EQ(textOf("lb_cost") + " " + textOf("lb_last"), "232/168 1");
}

TEST_F(ActivityScreen, theMagicWeaponIsForWhoeverHasComeFar) {
  // In state 0, level 60 or VIP level 3 is enough without the other. State 2 allows the weapon
  // with neither, and state 1 refuses it even with both.
  struct {
    const char* state;
    int level, vipLevel;
    bool canTake;
  } const cases[] = {
      {"", 59, 2, false}, {"0", 60, 0, true}, {"0", 1, 3, true}, {"2", 10, 0, true}, {"1", 60, 3, false}};
  schedule({Activity::VipGift});
  tell(Activity::VipGift, {"0"});
  open(EXCITING_ACTIVITY, Activity::VipGift);
  ASSERT_TRUE(comes("btn_get"));
  for (const auto& [state, level, vipLevel, canTake] : cases) {
    // Set before tell, as no event is sent for them: the answer is what makes the page look at
    // them again.
    user.level = level, user.vipLevel = vipLevel;
    tell(Activity::VipGift, {state});
    EXPECT_EQ(sees("btn_get"), canTake) << state << " " << level;
  }
}

TEST_F(ActivityScreen, onlyTheAnswerSaysThatAnInvitationWasRewarded) {
  msg::InviteFriendResMsg invited;
  invited.set_bonus("1,1;");
  invited.set_bonusflag(0);
  answer(invited);
  ASSERT_TRUE(soon([] { return model<ExcitingActivityModel>().isGetTodayReward; }));
  // The page is built by hand here and not by opening the activities, so its layouts must be
  // loaded before makePage needs them.
  bool isLoaded = false;
  const ActivityPage& friends = *pageOf(Activity::Invitations);
  loadQuietly(stage, {layout(friends.layout), layout(friends.row)}, [&](bool) { isLoaded = true; });
  ASSERT_TRUE(soon([&] { return isLoaded; }));
  stage.adopt(makePage(friends));
  stage.step();
  EXPECT_THAT(sent(), ElementsAre("3 08 43")) << "how it stands";
  answer(invited);
  tapOn("btn_lqbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 45 10 01", "3 08 43")) << "nothing else tells what is left";
  // The tap alone must not show the gift as taken, and after the error below the button must still
  // be there for another try.
  EXPECT_FALSE(sees("img_yilingqu"));
  answer(msg::ErrorResMsg());
  stage.pass(300ms);
  EXPECT_TRUE(sees("btn_lqbutton"));
}

// ---- Heroes who are won by deeds, and those who are wanted

TEST_F(ActivityScreen, zhaoYunComesForDeedsOrGoldAndIsAnnouncedOnce) {
  schedule({Activity::Vip7Tasks, Activity::LevelGifts});
  tell(Activity::Vip7Tasks, {});
  enter(Activity::Vip7Tasks);
  EXPECT_THAT(ends(), ElementsAre(BUTTON, "", "", ""));
  tapShown(BUTTON);
  EXPECT_TRUE(reads("需要先在小助手的「招募」里招到公孙瓒。"));
  removeAlert();
  stage.pass(500ms);

  // The third row sets the 100 stones against the 3000 it asks for. Gold can take their place:
  // 1500 is short of the 2000 it costs, and 2500 is enough for the question to come.
  user.strengthenStone = 100, user.purpleSoul = 10'000, user.goldCoin = 1500;
  tell(Activity::Vip7Tasks, {R"({"1":1,"2":1})"});
  EXPECT_THAT(ends(), ElementsAre(TAKEN, TAKEN, "100/3000", ""));
  tapShown("btn_gold");
  EXPECT_TRUE(reads("需要2000元宝，元宝不足，请去充值。"));
  removeAlert();
  stage.pass(500ms);
  EXPECT_THAT(sent(), IsEmpty());
  user.goldCoin = 2500;
  ask(TakeActivityAward{Activity::LevelGifts, {1}});  // which keeps nobody from him
  sent();
  tapShown("btn_gold");
  EXPECT_TRUE(reads("是否花费2000元宝直接完成？"));
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CA D9 CC 09 10 03 10 01"));
  tell(Activity::Vip7Tasks, {R"({"1":1,"2":1,"3":1})"});
  tapShown(BUTTON);
  tapShown(BUTTON);
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CA D9 CC 09 10 04 10 00"));
  EXPECT_FALSE(find("btn_ljcz"));

  // The last step is told together with the closing of the activity, and the hero must be
  // announced all the same. The same answer is then told again, and two seconds pass, to see that
  // the announcement does not come back.
  tell(Activity::Vip7Tasks, {R"({"1":1,"2":1,"3":1,"4":1})"}, true);
  ASSERT_TRUE(comes("btn_ljcz"));
  EXPECT_TRUE(reads("招募成功！"));
  stage.pass(500ms);
  tapOn("btn_chabutton");
  tell(Activity::Vip7Tasks, {R"({"1":1,"2":1,"3":1,"4":1})"}, true);
  stage.pass(2s);
  EXPECT_FALSE(find("btn_ljcz"));
  EXPECT_THAT(openActivities(), ElementsAre(Activity::LevelGifts, Activity::Trial));
}

TEST_F(ActivityScreen, zhaoYunJoinsWhoeverIsOfVipLevel7) {
  user.vipLevel = 7;
  schedule({Activity::Vip7Tasks});
  tell(Activity::Vip7Tasks, {});
  enter(Activity::Vip7Tasks);
  // At this VIP level no steps are shown and one button takes their place, but the friend is still
  // needed first.
  EXPECT_THAT(ends(), IsEmpty());
  tapOn("btn_recruit");
  EXPECT_TRUE(reads("需要先在小助手的「招募」里招到公孙瓒。"));
  removeAlert();
  stage.pass(500ms);
  meet({ROLE_HERO, ZhaoYun::Friend});
  tapOn("btn_recruit");
  tapOn("btn_recruit");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CA D9 CC 09 10 05"));
}

TEST_F(ActivityScreen, diaoChanAsksBeforeSheTakesAnything) {
  // Coins, purple souls and gold are one short each. The 200 stones are enough, but the second
  // step has to wait for the first, so no row has a button yet.
  user.coin = 99'999, user.strengthenStone = 200, user.purpleSoul = 5999, user.goldCoin = 1599;
  schedule({Activity::ThreeSteps});
  tell(Activity::ThreeSteps, {"", ""});
  enter(Activity::ThreeSteps);
  EXPECT_THAT(tasks(),
              ElementsAre("招募王允，上交100000钱币", "上交200个强化石", "上交6000个紫魂或1600元宝"));
  EXPECT_THAT(ends(), ElementsAre("", "", ""));
  user.coin = 100'000;
  emit(UserBaseDataChange{});
  stage.step();
  tapShown(BUTTON);
  EXPECT_TRUE(reads("需要先在小助手的「招募」里招到王允。"));
  removeAlert();
  stage.pass(500ms);
  // A friend counts as recruited even when he is among those who have left.
  model<RecruitModel>().left.insert(DiaoChan::Friend);
  tapShown(BUTTON);
  EXPECT_TRUE(reads("是否上交100000钱币，<br/>换取紫魂×50？"));
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 C5 D9 CC 09 10 01"));
  // The first step is sent but not answered, so another tap must not even ask.
  tapShown(BUTTON);
  EXPECT_EQ(question(), "") << "she is about to have them";
  tell(Activity::ThreeSteps, {"1,", ""});
  EXPECT_THAT(ends(), ElementsAre(TAKEN, BUTTON, ""));
  tapShown(BUTTON);
  EXPECT_TRUE(reads("是否上交200个强化石，<br/>换取经验×20000？"));
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 C5 D9 CC 09 10 02"));

  tell(Activity::ThreeSteps, {"1,2,", ""});
  tapShown("btn_gold");
  EXPECT_TRUE(reads("元宝不足，请去充值。"));
  removeAlert();
  stage.pass(500ms);
  user.goldCoin = 1600;
  tapShown("btn_gold");
  EXPECT_TRUE(reads("是否花费1600元宝，迎来貂蝉？"));
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 C5 D9 CC 09 10 03 10 02"));
  // The state is the old one, but the answer ends the waiting. Without it the tap below would open
  // no question, as with the first step above. The third step is sent with 02 at its end for gold
  // and with 01 for purple souls.
  tell(Activity::ThreeSteps, {"1,2,", ""});
  user.purpleSoul = 6000;
  emit(UserBaseDataChange{});
  stage.step();
  tapShown(BUTTON);
  EXPECT_TRUE(reads(lang("e_active_diaochan3")));
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 C5 D9 CC 09 10 03 10 01"));
}

TEST_F(ActivityScreen, theListOfWantedMenBeginsWithTheNext) {
  // Colons part the map, the words and the state. The first two men are caught or too late, so the
  // list opens at the third, and one page to the left brings the first into sight.
  std::vector<std::string> men = {"1:桃园试炼，已擒获:1", "2:江东猎场，已过期:2"};
  for (int map = 3; map <= 9; ++map) men.push_back(std::to_string(map) + ":此处，还剩4天:0");
  schedule({Activity::ChapterHeroes});
  tell(Activity::ChapterHeroes, men);
  open(EXCITING_ACTIVITY, Activity::ChapterHeroes);
  ASSERT_TRUE(comes("btn_left"));
  stage.pass(500ms);
  EXPECT_FALSE(isInSight("江东猎场，已过期"));
  tapOn("btn_left");
  // Gives the list time to come to rest, as isInSight goes by where the labels are at that moment.
  stage.pass(1500ms);
  EXPECT_TRUE(isInSight("桃园试炼，已擒获"));
  for (int page = 0; page < 4; ++page) {
    tapOn("btn_right");
    stage.pass(1500ms);
  }
  EXPECT_FALSE(isInSight("桃园试炼，已擒获"));
  EXPECT_TRUE(reads("22万")) << "for the last but one";
}

// ---- Gold that is bought

TEST_F(ActivityScreen, vipGiftsFollowEachOther) {
  user.vipLevel = 3;
  model<AwardModel>().declareGiftsReceived(GiftType::Vip, {1, 2});
  schedule({Activity::VipLevelGifts});
  enter(Activity::VipLevelGifts);
  // The local name hides the method, hence this->. A list of fewer than four rows would be filled
  // up with empty texts.
  const auto firstFour = [this] {
    std::vector<std::string> ends = this->ends();
    ends.resize(4);
    return ends;
  };
  EXPECT_THAT(firstFour(), ElementsAre(TAKEN, TAKEN, BUTTON, ""));
  EXPECT_EQ(textOf("lb_vipLevel"), "vip3");
  EXPECT_TRUE(isBtnReward(Activity::VipLevelGifts));
  tapShown(BUTTON);
  EXPECT_THAT(sent(), ElementsAre("3 08 27 10 01 10 03"));
  msg::GiftResMsg received;
  // An answer replaces what was received before. With 3 in it the third gift is taken; with an
  // empty list, further down, the button is back on the first gift and on no other, even at VIP
  // level 10.
  received.set_list(R"({"1":[1,2,3]})");
  answer(received);
  EXPECT_TRUE(soon([&] { return firstFour() == std::vector<std::string>{TAKEN, TAKEN, TAKEN, ""}; }));
  EXPECT_FALSE(isBtnReward(Activity::VipLevelGifts));

  user.vipLevel = 10;
  received.set_list(R"({"1":[]})");
  answer(received);
  EXPECT_TRUE(soon([&] { return firstFour() == std::vector<std::string>{BUTTON, "", "", ""}; }));
  user.vipLevel = 0;
  emit(UserBaseDataChange{});
  stage.step();
  EXPECT_THAT(ends(), Each(""));
}

TEST_F(ActivityScreen, eachTierOfTheMonthHasItsOwnButton) {
  schedule({Activity::HolidayRecharge});
  enter(Activity::HolidayRecharge);
  EXPECT_THAT(ends(), Each("")) << "before any state";
  // In the list 2 is taken, 1 can be taken and 0 is not reached, so here two buttons show at once,
  // unlike gifts that follow each other. There are six numbers for seven rows, and the seventh
  // stays empty.
  tell(Activity::HolidayRecharge, {R"({"1":600,"2":[2,1,1,0,0,0]})"});
  EXPECT_THAT(ends(), ElementsAre(TAKEN, BUTTON, BUTTON, "", "", "", ""));
  const auto rows = all<AwardStepRow>(stage);
  // The third row is sent as 02, for the tiers are counted from 0.
  tap(*rows[2]->find(BUTTON));
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 CB D9 CC 09 10 02"));
}

TEST_F(ActivityScreen, tellsWhatAnOrderBringsOnTopAndUntilWhen) {
  schedule({Activity::RechargeTiers});
  enter(Activity::RechargeTiers);
  EXPECT_THAT(tasks(), SizeIs(6));
  EXPECT_EQ(tasks()[1], "充值500元宝，<font color='#ecab33'>赠送60元宝</font>");
  // The words are made from the dates that schedule gives: 2013/1/1/0/0 is told down to the hour,
  // without the minutes.
  EXPECT_EQ(textOf("lb_txt"), "活动时间：2013年1月1日0时--2099年1月1日0时");
}
