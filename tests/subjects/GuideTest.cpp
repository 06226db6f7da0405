/*
 * Plays the guide on a running main screen: the server's quest list comes in, arrows and hints
 * lead the player to a task, and the finished task offers its reward. The fixture's tell delivers
 * such a list, hint reads what the arrow says, obey follows it, and sent gives what has gone to
 * the server since it was last asked. The later tests turn to the reminders after a lost fight and
 * to the panel of ways to become stronger. Time passes only as far as a test moves the stage, so
 * the waits between steps belong to the tests.
 */
#include <gmock/gmock.h>

#include "game/award/AwardList.h"
#include "game/battle/FightModel.h"
#include "game/economy/ProductInfo.h"
#include "game/growth/BookModel.h"
#include "game/guide/GuidInfo.h"
#include "game/guide/GuidRemindView.h"
#include "game/guide/Guide.h"
#include "game/guide/GuideModel.h"
#include "game/main/MainIconButtonInfo.h"
#include "game/player/UserModel.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Battle.h"
#include "proto/Buildings.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/connection.pb.h"
#include "proto/hero.pb.h"
#include "proto/home.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// A quest as the server reports it; steps is the progress, and 0 means that the task still runs.
struct Quest {
  int id, steps;
};

// A main screen with every icon button unlocked and the guide switched on. The tests speak to it
// as the server does, through tell and refuse, or as an obedient player, through obeysUntil.
class Guide : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    followGuide();
    // Has to happen before HOME opens, for a task whose button is locked has no way leading to it
    // and would get no arrow.
    for (const auto& button : table<MainIconButtonInfo>()) functions().push_back(button.id);
    open(HOME);
    ASSERT_TRUE(comes("btn_open"));
    stage.pass(1s);
    // Asking empties the record, so no test sees the requests of the start-up among its own.
    sent();
  }
  static std::vector<int>& functions() { return model<UserModel>().userVo.openMainIconButtonIds; }

  // Sends the whole list, which replaces the former one; an empty list means that no task is left.
  // The id serves as quest and as action alike. The 600ms afterwards let the screen react before
  // the test looks at it.
  void tell(const std::vector<Quest>& quests, int32_t answered = LATEST) {
    msg::GuideResMsg list;
    for (const Quest& quest : quests) {
      msg::Quest& told = *list.add_quests();
      told.set_questid(quest.id);
      told.set_actionid(quest.id);
      told.set_nowcount(quest.steps);
    }
    answer(list, answered);
    stage.pass(600ms);
  }

  // Follows the arrows until the wished request goes out. It gives up after 8 taps or as soon as
  // no hint is left, and then lists the hints it followed, which shows where the way went wrong.
  AssertionResult obeysUntil(const std::string& wish) {
    constexpr int PATIENCE = 8;
    std::string told;
    for (int taps = 0; taps < PATIENCE && !hint().empty(); ++taps) {
      told += "\n  " + hint();
      obey();
      stage.pass(1200ms);
      // Since sent empties itself, this looks at the requests of the latest tap alone; a wish sent
      // before the call cannot pass for a success.
      if (std::ranges::count(sent(), wish)) return AssertionSuccess();
    }
    return AssertionFailure() << "in vain he obeyed" << told;
  }
  // Answers the pending request with an error, so that the models keep the state they had before
  // it.
  void refuse() {
    msg::ErrorResMsg no;
    no.set_errorcode(0);
    answer(no);
  }
};

}  // namespace

TEST_F(Guide, offersTheFirstTaskThatRunsAndThenTheLastOneDone) {
  tell({{GuidActionId::LightBookStar, 1}, {GuidActionId::DigInQuarry, 0}, {GuidActionId::FightInArena, 0}});
  EXPECT_TRUE(sees("btn_chengzrwbutton"));
  // The first entry is done already, so the first one still running is offered, not the first in
  // the list.
  EXPECT_EQ(taskToOffer()->id, GuidActionId::DigInQuarry);

  tell({{GuidActionId::LightBookStar, 1}, {GuidActionId::DigInQuarry, 1}});
  // With nothing running, the last one done is offered: the quarry, though the star stands before
  // it.
  EXPECT_EQ(taskToOffer()->id, GuidActionId::DigInQuarry);
  tapOn("btn_lingqujianglibutton");
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  stage.pass(500ms);
  tapOn("btn_lqjlhbutton");  // of the first in the list
  // The second tap comes before the server has answered and must not ask for the reward again.
  tapOn("btn_lqjlhbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 26 10 04")) << "once";

  tell({{GuidActionId::FightInArena, 0}});
  EXPECT_TRUE(sees("btn_qwzwbutton")) << "one still runs";
  tell({});
  // The empty list says that the reward has been given, so both the panel and its button go.
  EXPECT_FALSE(isOpen(TEACH_TASK));
  EXPECT_FALSE(find("btn_lingqujianglibutton"));
}

TEST_F(Guide, pointsAtTheWayToATask) {
  struct Case {
    int task;
    std::string hint;
  };
  for (const Case& each : std::vector<Case>{{GuidActionId::StrengthenEquipment, "guid_btn_zhuangbei"},
                                            {GuidActionId::TrainHero, "guid_btn_wjbutton"},
                                            {GuidActionId::DigInQuarry, "guid_btn_helper"},
                                            {GuidActionId::BackToCampaign, "guid_btn_zhengzhan"}}) {
    tell({{each.task, 0}});
    tapOn("btn_chengzrwbutton");
    stage.pass(500ms);
    EXPECT_EQ(hint(), lang(each.hint));
    // While the arrow shows the way, the button that asked for it is hidden.
    EXPECT_FALSE(sees("btn_chengzrwbutton"));
  }

  // Without these two buttons no way to the gems is left. The tap then finds nothing to point at,
  // and the button has to stay for another try.
  for (const char* button : {"btn_hufu", "btn_home"})
    std::erase(functions(), getMainIconButtonInfoByButtonName(button)->id);
  emit(UserLoginDataOk{});
  tell({{GuidActionId::TrainGem, 0}});
  tapOn("btn_chengzrwbutton");
  EXPECT_TRUE(sees("btn_chengzrwbutton")) << "nothing leads there";
}

TEST_F(Guide, aTaskThatWasDoneOffersItsRewardWhenItsScreenCloses) {
  tell({{GuidActionId::LightBookStar, 0}});
  // Makes this the task in hand; the news of its end arrives while the book still covers the main
  // screen.
  carryTask(GuidActionId::LightBookStar);
  open(BOOK);
  ASSERT_TRUE(comes("btn_guanbibutton"));
  tell({{GuidActionId::LightBookStar, 1}});
  close(BOOK);
  // One step is enough: the panel opens as a result of the closing, not after a wait.
  stage.step();
  EXPECT_TRUE(isOpen(TEACH_TASK));
  // -1 stands for no task in hand; otherwise the arrows would go on leading to the finished one.
  EXPECT_EQ(model<GuideModel>().currentGuidId, -1);
}

TEST_F(Guide, whoIsOnHisWayBackIsNotSentHomeAgain) {
  const GuideModel& guide = model<GuideModel>();
  tell({{GuidActionId::BackToCampaign, 0}});
  // This task runs as soon as the server names it; nobody has tapped the button for it.
  EXPECT_TRUE(guide.isRunning(GuidActionId::BackToCampaign));
  EXPECT_TRUE(obeysUntil(asked(Ask::GuideStepDone, {GuidActionId::BackToCampaign})));
  // BY_ITSELF marks a list that answers no request. It still shows 0 steps although GuideStepDone
  // is on its way, and taking it at its word would start the task afresh.
  tell({{GuidActionId::BackToCampaign, 0}}, BY_ITSELF);  // from before the server has heard of it
  EXPECT_FALSE(guide.isRunning(GuidActionId::BackToCampaign));
}

TEST_F(Guide, aRewardFloatsByWithoutAnotherPanel) {
  tell({{GuidActionId::LightBookStar, 1}});
  tapOn("btn_lingqujianglibutton");
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  tapOn("btn_lqjlhbutton");
  // The empty list ends the last task, so the reward is shown as floating text and neither panel
  // may stay open or appear.
  tell({});
  EXPECT_FALSE(isOpen(TEACH_TASK) || isOpen(REWARD));
  EXPECT_TRUE(reads("+2000"));
  stage.pass(2s);
  EXPECT_FALSE(reads("+2000"));
}

TEST_F(Guide, theNextTaskIsPointedAtWhenThePanelsHaveClosed) {
  tell({{GuidActionId::LightBookStar, 1}});
  tapOn("btn_lingqujianglibutton");
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  tell({{GuidActionId::LightBookStar, 1}, {GuidActionId::StrengthenEquipment, 0}});
  // The new task is known by now, but the arrow waits as long as a panel is open. Closing it
  // brings the hint without any further time passing.
  EXPECT_FALSE(hintInSight());
  close(TEACH_TASK);
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
  open(GUID_HOIST);
  ASSERT_TRUE(comes("lb_gbzx"));
  tell({{GuidActionId::StrengthenEquipment, 0}});
  EXPECT_FALSE(hintInSight());
  close(GUID_HOIST);
  EXPECT_EQ(hint(), lang("xinshourenwu_start"));
}

TEST_F(Guide, aLoginLeavesTheWayToATaskInSight) {
  tell({{GuidActionId::StrengthenEquipment, 0}});
  tapOn("btn_chengzrwbutton");
  // The same list again must neither take the arrow away nor set it back to its beginning.
  tell({{GuidActionId::StrengthenEquipment, 0}});  // as at each login
  EXPECT_EQ(hint(), lang("guid_btn_zhuangbei"));
}

TEST_F(Guide, remindsOfWhatIsLackingAfterALostFight) {
  // At point 20008 the outcome hangs on whether a star can be paid for; at 20005 and in the arena
  // the whole panel opens; a BoardPoint fight brings nothing.
  struct Case {
    int point, battleType;
    bool canLight;
    std::string reminder;  // "" none, "all" the panel with all there is
  };
  std::string reminder;
  const Owner listener;
  // The type is kept as text so that it can share one variable with "" and "all".
  on<OpenRemind>(listener, [&](const OpenRemind& remind) { reminder = std::to_string(int(remind.type)); });
  const std::string star = std::to_string(int(GuidRemindType::LightBookStar));
  for (const Case& lost : std::vector<Case>{{20008, BattleType::Storyline, true, star},
                                            {20008, BattleType::Storyline, false, ""},
                                            {20005, BattleType::Storyline, true, "all"},
                                            {20008, BattleType::Arena, true, "all"},
                                            {20005, BattleType::BoardPoint, true, ""}}) {
    model<UserModel>().userStorylineVo.storylineNowPointId = lost.point;
    model<UserModel>().userVo.battleSoul = lost.canLight ? 100000 : 0;
    // With the book at its first star there is one left to light, so battleSoul alone decides:
    // 100000 pays for it, 0 does not.
    model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
    reminder.clear();
    emit(BattleLeft{.battleType = lost.battleType});
    if (isOpen(GUID_HOIST)) reminder = "all";
    // Closed after each case, or the panel of one would be taken for the answer of the next.
    close(GUID_HOIST);
    EXPECT_EQ(reminder, lost.reminder) << lost.point << " " << lost.battleType;
  }
  // The arena opened the panel in the table above; here isReport makes the whole difference.
  emit(BattleLeft{.battleType = BattleType::Arena, .isReport = true});
  EXPECT_FALSE(isOpen(GUID_HOIST)) << "only looked at again";
}

TEST_F(Guide, advisesNobodyWhatIsNotTrueOfHim) {
  constexpr int FIRST_SKILL = 1903, SECOND_SKILL = 1904;
  constexpr int WANTS_FIRST = 20010, WANTS_SECOND = 20015, WANTS_WEAPONS = 20016;  // points of the campaign
  std::optional<GuidRemindType> reminder;
  const Owner listener;
  on<OpenRemind>(listener, [&](const OpenRemind& remind) { reminder = remind.type; });
  UserVo& user = model<UserModel>().userVo;
  model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
  model<BookModel>().bookSkillIds = {FIRST_SKILL, SECOND_SKILL};
  // The first row spells out the tuple because the type of the list is deduced from it; the others
  // are converted to it. The second and third rows differ in battleSoul alone: with 0 nothing is
  // advised, with 100'000 the star.
  for (const auto& [point, skill, soul, expected] :
       {std::tuple{WANTS_SECOND, FIRST_SKILL, 0, std::optional(GuidRemindType::SwitchLeadSkill)},
        {WANTS_FIRST, SECOND_SKILL, 0, std::optional<GuidRemindType>()},
        {WANTS_FIRST, SECOND_SKILL, 100'000, std::optional(GuidRemindType::LightBookStar)},
        {WANTS_WEAPONS, SECOND_SKILL, 0, std::optional<GuidRemindType>()}}) {
    model<UserModel>().userStorylineVo.storylineNowPointId = point;
    user.roleSkillId = skill;
    user.battleSoul = soul;
    // Reset for every row, since a case that expects no reminder raises no event to overwrite the
    // former one.
    reminder.reset();
    remindOfStronghold();
    EXPECT_EQ(reminder, expected) << point << " " << skill;
  }
}

TEST_F(Guide, whoeverChoosesNothingIsRemindedOfWhatIsLackingWhereHeStands) {
  model<UserModel>().userStorylineVo.storylineNowPointId = 20008;
  model<UserModel>().userVo.battleSoul = 100'000;
  model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
  for (const char* button : {"btn_tianshu", "btn_guanbibutton"}) {
    // A lost fight at this point brings a mere reminder, as the table of cases above shows;
    // OpenHoist makes the panel come, so that it can be left without a choice.
    emit(OpenHoist{});
    emit(BattleLeft{.battleType = BattleType::Storyline});
    ASSERT_TRUE(comes("lb_gbzx"));
    // The button is looked for inside the panel, because other screens, the book among them, have
    // one of the same name.
    Node& panel = *find("lb_gbzx")->parent();
    tap(*panel.find(button));
    close(BOOK);
  }
  EXPECT_TRUE(comes("img_jhtszi"));
  // Two rounds have each given cause for a reminder, and still there is one view and not two.
  EXPECT_EQ(all<GuidRemindView>(stage).size(), 1);
  tap({10, 10});
  EXPECT_FALSE(find("img_jhtszi")) << "it can be put away";

  remindOfStronghold();
  EXPECT_TRUE(comes("img_jhtszi"));
  // Going to the book without being led there settles the reminder, so it must be gone once the
  // book closes.
  open(BOOK);
  ASSERT_TRUE(comes("btn_guanbibutton"));
  close(BOOK);
  EXPECT_FALSE(find(REMINDER)) << "who has been there by himself needs none, and nobody waits for it";
}

TEST_F(Guide, leavesHimAloneInARoomThatHeHasChosen) {
  constexpr int ZHOU_CANG = 1;
  tell({{GuidActionId::StrengthenEquipment, 0}});
  // Set by hand, as if he had already taken up the task; the arrow would otherwise be missing for
  // the wrong reason.
  model<GuideModel>().currentGuidId = GuidActionId::StrengthenEquipment;
  open(DIGONG);
  ASSERT_TRUE(comes("btn_ksbutton"));
  stage.pass(1s);
  EXPECT_FALSE(hintInSight()) << "no arrow leads away";

  // The second list is the line-up. Its OPEN place is a shortcoming that could call for a
  // reminder, so the last check does not pass for lack of a cause.
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, LineUp::OPEN});
  emit(BattleLeft{.battleType = BattleType::Palace});
  ASSERT_TRUE(comes("lb_gbzx"));
  tap(*find("lb_gbzx")->parent()->find("btn_guanbibutton"));
  stage.pass(500ms);
  EXPECT_FALSE(find(REMINDER)) << "one box is enough";
}

TEST_F(Guide, nobodyIsSentAwayFromHisReward) {
  tell({{GuidActionId::EnterPalace, 0}});
  open(DIGONG);
  ASSERT_TRUE(comes("btn_ksbutton"));
  tell({{GuidActionId::EnterPalace, 1}});
  open(TEACH_TASK);
  ASSERT_TRUE(comes("btn_lqjlhbutton"));
  // Long enough for an arrow to appear, if one were to point out of the palace while the reward
  // waits.
  stage.pass(1s);
  EXPECT_FALSE(hintInSight());
}

TEST_F(Guide, aTaskShowsAllThatItBrings) {
  for (const int task : {GuidActionId::SetGems, GuidActionId::OpenChallenges}) {
    tell({{task, 2}});
    open(TEACH_TASK);
    ASSERT_TRUE(comes("con_award"));
    stage.pass(1s);
    // Bounds are measured against the stage for frame and awards alike, which makes them
    // comparable.
    const Rect frame = find("img_neikuang")->bounds(stage);
    const auto awards = all<AwardItem>(*find("con_award"));
    EXPECT_EQ(awards.size(), 3) << task;
    // Uniting the frame with a rectangle leaves it unchanged exactly when that rectangle lies
    // within it.
    for (const AwardItem* award : awards) EXPECT_EQ(frame.united(award->bounds(stage)), frame) << task;
    close(TEACH_TASK);
  }
}

TEST_F(Guide, whoeverWantsToBeStrongerSeesWhatHelpsAtOnce) {
  constexpr int ZHOU_CANG = 1, LIAO_HUA = 3, SWORD = 4711, GOURD = 4712;
  // Opens the panel and collects the names of those children that carry a badge. It leaves the
  // panel open, so it has to be closed before the next call, and the ways on it can still be
  // tapped.
  const auto marked = [&] {
    open(GUID_HOIST);
    EXPECT_TRUE(comes("lb_gbzx"));
    std::set<std::string> ways;
    Node& panel = *find("lb_gbzx")->parent();
    for (int i = 0; i < panel.children(); ++i)
      if (panel.child(i).find("badge")) ways.insert(panel.child(i).name());
    return ways;
  };
  UserVo& user = model<UserModel>().userVo;
  user.level = 1;
  // With nothing to spend, nobody to call and nothing to wear, no way may be marked; this is the
  // base for the second half.
  user.coin = user.strengthenStone = user.battleSoul = user.blueSoul = user.purpleSoul = user.heroSoul = 0;
  model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
  meet({ROLE_HERO});
  EXPECT_THAT(marked(), IsEmpty());
  EXPECT_FALSE(sees("lb_qhfb")) << "he has no magic weapon yet";
  close(GUID_HOIST);

  // Zhou Cang is left out although a place is open, which gives the line-up its badge; the purses
  // and the gear below account for other ones.
  meet({ROLE_HERO, ZHOU_CANG, LIAO_HUA}, {ROLE_HERO, LIAO_HUA, LineUp::OPEN});
  own({{SWORD, ItemType::Weapon, 1, Bag::Equip, 3}, {GOURD, ItemType::MagicWeapon, 1, Bag::Equip, 4}});
  user.battleSoul = user.blueSoul = 100'000;
  model<UserModel>().userChallengeVo.challengeMapId = 1;
  user.heroSoul = 100;
  TrainingModel& training = model<TrainingModel>();
  training.nowNodeId = training.energy = 1;
  EXPECT_THAT(marked(), UnorderedElementsAre("btn_zhenxing", "btn_tianshu", "btn_zhuangbei", "btn_zhuangbei1",
                                             "btn_zhaomu", "btn_djkuangbutton7", "btn_djkuangbutton8"));
  tapOn("btn_djkuangbutton7");
  EXPECT_TRUE(soon([] { return isOpen(HERO_UP_STAR); }));
}

// A point's own hint can have nothing to say to him who stands there.
TEST_F(Guide, whoeverLosesAloneIsToldToCallHisHeroes) {
  constexpr int ZHOU_CANG = 1, SWORD = 4711;
  std::optional<GuidRemindType> reminder;
  const Owner listener;
  on<OpenRemind>(listener, [&](const OpenRemind& remind) { reminder = remind.type; });
  // Forgets the last reminder, loses a fight and returns what came of it, so each state of line-up
  // and bag is judged by itself.
  const auto loses = [&] {
    reminder.reset();
    emit(BattleLeft{.battleType = BattleType::Storyline});
    return reminder;
  };
  model<UserModel>().userStorylineVo.storylineNowPointId = 20008;
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, LineUp::OPEN});
  EXPECT_EQ(loses(), GuidRemindType::FillLineUp);
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, ZHOU_CANG});
  // The line-up is full and the bag holds nothing to wear, so there is nothing to say. The sword
  // added next is the single change that brings EquipHeroes.
  EXPECT_EQ(loses(), std::nullopt);
  own({{SWORD, ItemType::Weapon, 1, Bag::Equip, 3}});
  EXPECT_EQ(loses(), GuidRemindType::EquipHeroes);
}

// Whoever taps where the arrows end, and nowhere else, does what he is taught, and finds back.
TEST_F(Guide, theArrowsEndOnWhatTheyMean) {
  constexpr int ZHOU_CANG = 1, SWORD = 4711, RING = 4712, SPARE_SWORD = 4713, SPARE_RING = 4714, STONE = 11;
  meet({ROLE_HERO, ZHOU_CANG});
  // The last two values are the holder and the place there. A worn weapon lies at its type less
  // one, which is place 0 in the requests below. The spare pieces in the bag are for Zhou Cang,
  // who wears nothing.
  own({{SWORD, ItemType::Weapon, 1, ROLE_HERO, ItemType::Weapon - 1},
       {RING, ItemType::MagicWeapon, 1, ROLE_HERO, ItemType::MagicWeapon - 1},
       {SPARE_SWORD, ItemType::Weapon, 1, Bag::Equip, 3},
       {SPARE_RING, ItemType::MagicWeapon, 1, Bag::Equip, 4}});
  UserVo& user = model<UserModel>().userVo;
  user.level = 10;
  // Rich enough for every lesson, so that none of them ends at a price he cannot pay.
  user.coin = user.prestige = user.battleSoul = user.strengthenStone = user.minStone = user.heroSoul =
      1'000'000;
  user.peach = user.hoe = 5;
  user.anima = 1000;
  model<UserModel>().userStorylineVo.storylineOpenMovieFlag = false;  // he has seen the first map's story
  model<BookModel>().currentNowId = table<BookInfo>().begin()->id;
  // The model was changed directly, without a message, so the listeners have to be told here.
  emit(BookDataUpdate{});
  msg::BuildingResMsg smithy;
  smithy.set_itemid(Building::StrengthenStones);
  smithy.set_level(1);
  // Product 0 and time 0 leave the smithy idle; one at work could not be asked to produce.
  smithy.set_productid(0);
  smithy.set_producetime(0);
  answer(smithy);

  // The task to be taught and the request that proves it was carried out.
  struct Lesson {
    int task;
    std::string wish;
  };
  for (const Lesson& lesson : std::vector<Lesson>{
           {GuidActionId::WearEquipment, asked(Ask::MoveItem, {Bag::Equip, 3, ZHOU_CANG, 0})},
           {GuidActionId::StrengthenEquipment, asked(Ask::StrengthenEquip, {ROLE_HERO, 0})},
           {GuidActionId::LightBookStar, asked(Ask::LightStar, {1})},
           {GuidActionId::RaiseReputation, asked(Ask::RaisePrestige, {})},
           {GuidActionId::StudyWithAdviser, asked(Ask::OfferToAdviser, {1})},
           {GuidActionId::TrainHero, asked(Ask::TrainHero, {1, ZHOU_CANG})},
           {GuidActionId::DigInQuarry, asked(Ask::Dig, {1})},
           {GuidActionId::VisitHome, asked(Ask::Produce, {Building::StrengthenStones, STONE,
                                                          table<ProductInfo>().find(STONE)->cost[0]})},
           {GuidActionId::BackToCampaign, asked(Ask::GuideStepDone, {GuidActionId::BackToCampaign})}}) {
    tell({{lesson.task, 0}});
    EXPECT_TRUE(obeysUntil(lesson.wish)) << "lesson " << lesson.task;
    refuse();  // so that the next lesson finds nothing changed
    tell({{lesson.task, 1}});
    // Done, he may still stand in a deeper screen; at most three more taps have to bring him to
    // the reward or its button.
    for (int taps = 0; taps < 3 && !isOpen(TEACH_TASK) && !sees("btn_lingqujianglibutton"); ++taps) {
      obey();
      stage.pass(500ms);
    }
    EXPECT_TRUE(isOpen(TEACH_TASK) || sees("btn_lingqujianglibutton")) << "lesson " << lesson.task;
    close(TEACH_TASK);
  }
}

TEST_F(Guide, oneSearchLeadsToTheOtherAndBack) {
  constexpr int ZHOU_CANG = 1;
  msg::HeroLotteryResMsg state;
  state.set_freecoin(1);
  answer(state);
  tell({{GuidActionId::FirstSearch, 0}});
  // Plays one successful search: the hero arrives, then the new quest list, and he taps the card
  // and the button away. No arrow may show meanwhile, since these taps are the only way on.
  const auto findsSomebody = [&](const std::vector<Quest>& next) {
    msg::HeroLotteryResMsg found;
    msg::HeroLottery& hero = *found.add_result();
    hero.set_type(LotteryPrize::Hero);
    hero.set_itemid(ZHOU_CANG);
    hero.set_itemcount(1);
    answer(found);
    tell(next);
    for (const char* onlyWayOn : {"lb_texing", "btn_quding"}) {
      EXPECT_TRUE(comes(onlyWayOn));
      stage.pass(300ms);
      EXPECT_FALSE(hintInSight());
      tapOn(onlyWayOn);
    }
  };
  // The first number is the kind of search, a single one, and the second the currency: 1 for coins
  // here, 2 for gold in the next lesson.
  EXPECT_TRUE(obeysUntil(asked(Ask::SearchHeroes, {1, 1})));
  findsSomebody({{GuidActionId::FirstSearch, 1}, {GuidActionId::SecondSearch, 0}});
  EXPECT_TRUE(obeysUntil(asked(Ask::SearchHeroes, {1, 2})));
  findsSomebody({{GuidActionId::SecondSearch, 1}});
  EXPECT_FALSE(isOpen(HERO_EXTRACT));
  EXPECT_TRUE(model<GuideModel>().isSomebodyNew) << "the line-up is to know";
}
