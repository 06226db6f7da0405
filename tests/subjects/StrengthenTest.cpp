/*
 * Drives the strengthening panel and a few neighbouring screens against a played server: a test
 * sets up heroes, things and purse, taps, compares the requests sent and then feeds in the
 * answers. Reading sent() also empties it, so each check sees only what was sent since the last
 * one. Most of the tests turn on the time between request and answer, when a button must neither
 * ask twice nor stay dead after a refusal or a lost connection. The purse does not shrink by
 * itself here; a test that wants something paid changes the user data before it answers.
 */
#include "game/item/StrengthenModel.h"

#include <gmock/gmock.h>

#include "engine/controls/TickBox.h"
#include "game/growth/HeroUpStarItemInfo.h"
#include "game/item/ItemQuestions.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int SWORD = 10'001, RING = 10'002, TALLY = 10'003, ZHOU_CANG = 1;

class StrengthenScreen : public PlayedScreen {
 protected:
  // Changes the data first and announces it afterwards, so that listeners to UserBaseDataChange
  // read the new values.
  void has(const std::function<void(UserVo&)>& change) {
    change(model<UserModel>().userVo);
    emit(UserBaseDataChange{});
  }
  void openPanel(std::optional<int64_t> item = {}) {
    open(STRENGTHEN, item);
    // A failed ASSERT leaves only this helper, not the test that called it.
    ASSERT_TRUE(comes("con_2"));
    stage.pass(1s);
    // Drops whatever opening the panel has sent, so that the tests count only their own requests.
    sent();
  }
  // Reports the sword as worn by the main hero in slot 0. A weapon's level travels as its item id:
  // own() with 4 is shown as "+4", and become(5) turns that into "+5".
  void become(int level) {
    msg::ItemInfoResMsg sword;
    sword.set_signalid(SWORD);
    sword.set_itemtype(ItemType::Weapon);
    sword.set_itemid(level);
    sword.set_count(1);
    sword.set_containerid(ROLE_HERO);
    sword.set_containerindex(0);
    answer(sword);
  }
  // Unlike the sword, the ring has its level in a field of its own, and the action says which
  // request is being answered.
  void ringIsAt(int level, int action) {
    msg::MagicStageResMsg state;
    state.set_signalid(RING);
    state.set_msgtype(action);
    state.set_level(level);
    answer(state);
  }
  void refuse() {
    msg::ErrorResMsg no;
    no.set_errorcode(0);
    answer(no);
  }
  void closeAlert() {
    removeAlert();
    stage.pass(500ms);
  }
};

}  // namespace

TEST_F(StrengthenScreen, aWeaponRisesForCoinsAndStonesUpToItsOwnersLevel) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 4, ROLE_HERO}});
  // From level 4 to 5 the price is 600 coins, so 599 is one short while the stone would do.
  has([](UserVo& user) { user.level = 5, user.coin = 599, user.strengthenStone = 1; });
  openPanel(SWORD);
  EXPECT_EQ(textOf("lb_strenghthenLel"), "+4");
  tapOn("btn_upgrade");
  EXPECT_TRUE(reads("钱币不足，是否前往兑换？"));
  EXPECT_THAT(sent(), IsEmpty());
  closeAlert();

  has([](UserVo& user) { user.coin = 600; });
  tapOn("btn_upgrade");
  // The second tap falls while the first request is unanswered and must send nothing.
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), ElementsAre("3 08 06 10 84 07 10 00"));
  refuse();
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), SizeIs(1)) << "a refusal leaves no dead button";
  // The purse is emptied before the answer, as if paid. With the sword at 5 and its owner at 5,
  // the button then gives way to the sign for the highest level.
  has([](UserVo& user) { user.coin = user.strengthenStone = 0; });
  become(5);
  EXPECT_EQ(textOf("lb_strenghthenLel"), "+5");
  EXPECT_TRUE(sees("img_successUpgrade"));
  EXPECT_FALSE(sees("btn_upgrade"));
  EXPECT_TRUE(sees("img_maxLvl"));
}

TEST_F(StrengthenScreen, whatAnotherThingHasCostIsMissed) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 4, ROLE_HERO}});
  has([](UserVo& user) { user.level = 5, user.coin = 600, user.strengthenStone = 1; });
  openPanel(SWORD);
  tapOn("btn_upgrade");
  close(STRENGTHEN);
  // The request outlives the panel. By the time the refusal arrives the stones are gone, so the
  // question that opens has to be the one about missing stones, although the panel is closed.
  has([](UserVo& user) { user.strengthenStone = 0; });
  refuse();
  EXPECT_EQ(question(), lang("equip_equipStoneUpgrade_fail"));
}

TEST_F(StrengthenScreen, whatIsPutOnMeanwhileIsThere) {
  meet({ROLE_HERO});
  // No container is given, so the sword is not on the hero and the panel opens without a level to
  // show.
  own({{SWORD, ItemType::Weapon, 4}});
  openPanel();
  EXPECT_FALSE(find("lb_strenghthenLel"));
  answer(moved(SWORD, ROLE_HERO, 0));
  EXPECT_EQ(textOf("lb_strenghthenLel"), "+4");
}

TEST_F(StrengthenScreen, aHeldButtonGoesOnAsLongAsHeCanPay) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 4, ROLE_HERO}});
  // Level 9 leaves room for 4, 5 and 6, so what stops the held button below is the purse alone.
  has([](UserVo& user) { user.level = 9, user.coin = 9'000, user.strengthenStone = 9; });
  openPanel(SWORD);
  const Point at = find("btn_upgrade")->bounds(stage).center();
  stage.touch(0, Phase::Began, at);
  stage.pass(1s);
  EXPECT_THAT(sent(), SizeIs(1)) << "until that is answered";
  become(5);
  stage.pass(500ms);
  EXPECT_TRUE(waiting<StrengthenEquip>()) << "the next one";
  // Emptied before the answer, because the answer is what lets a held button ask again. Running
  // dry this way must end the series without an alert, and lifting the finger must not count as a
  // tap that would raise one.
  has([](UserVo& user) { user.coin = 0; });
  become(6);
  stage.pass(1s);
  stage.touch(0, Phase::Ended, at);
  stage.pass(1s);
  EXPECT_FALSE(waiting<StrengthenEquip>()) << "nor for letting go";
  EXPECT_FALSE(isAlertOpen());
}

TEST_F(StrengthenScreen, nothingGoesOnWithoutAFingerOnTheButton) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 4, ROLE_HERO}});
  // Plenty of everything, so that a missing request can only be due to the fingers.
  has([](UserVo& user) { user.level = 50, user.coin = 90'000, user.strengthenStone = 90; });
  openPanel(SWORD);
  const Point at = find("btn_upgrade")->bounds(stage).center();
  stage.touch(0, Phase::Began, at);
  // A second finger on the same button must not add a second request.
  stage.touch(1, Phase::Began, at);
  stage.pass(100ms);
  for (const int finger : {0, 1}) stage.touch(finger, Phase::Ended, at);
  EXPECT_THAT(sent(), SizeIs(1)) << "it was a tap";
  become(5);
  stage.pass(3s);
  EXPECT_FALSE(waiting<StrengthenEquip>());

  stage.touch(0, Phase::Began, at);
  stage.pass(700ms);
  EXPECT_THAT(sent(), SizeIs(1));
  // 60 below the centre is off the button. The finger is still down, yet the answer that follows
  // must not start another round.
  stage.touch(0, Phase::Moved, at + Point{0, 60});
  become(6);
  stage.pass(3s);
  EXPECT_FALSE(waiting<StrengthenEquip>()) << "who slides off means no";
}

TEST_F(StrengthenScreen, aBrokenConnectionLeavesNoDeadButton) {
  const auto isTold = [this](int sword, int ring) {
    has([](UserVo& user) {
      user.level = 9, user.coin = 9'000, user.strengthenStone = 9, user.minStone = 99;
    });
    // The ring's third value stays 1 and its level is the last one, whereas the sword's level is
    // its third value.
    own({{SWORD, ItemType::Weapon, sword, ROLE_HERO}, {RING, ItemType::MagicWeapon, 1, ROLE_HERO, 2, ring}});
  };
  meet({ROLE_HERO});
  isTold(4, 1);
  openPanel(SWORD);
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), SizeIs(1));
  reconnect();
  sent();
  // The sword has risen to 5 although no answer came: the state told after the reconnect has to
  // replace the answer and free the button.
  isTold(5, 1);
  EXPECT_EQ(textOf("lb_strenghthenLel"), "+5") << "only the answer was lost";
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), ElementsAre("3 08 06 10 84 07 10 00"));

  tapOn("btn_djkuang2button2");
  EXPECT_EQ(textOf("lb_text2"), "10");
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), SizeIs(1));
  reconnect();
  sent();
  // The same for the ring: its level went from 1 to 2 unanswered, and the price shown follows from
  // 10 to 20.
  isTold(5, 2);
  EXPECT_EQ(textOf("lb_text2"), "20");
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), SizeIs(1));
}

TEST_F(StrengthenScreen, everyTenthLevelIsAFeastAndTheLastOneTheTop) {
  meet({ROLE_HERO});
  own({{SWORD, ItemType::Weapon, 10, ROLE_HERO}});
  has([](UserVo& user) { user.level = 100; });
  openPanel(SWORD);
  // The film belongs to the step from 10 to 11; the step to 12 shows only the plain sign of
  // success.
  become(11);
  EXPECT_TRUE(sees("mov_upgrade"));
  stage.pass(5s);
  EXPECT_FALSE(sees("mov_upgrade"));
  EXPECT_FALSE(sees("img_successUpgrade"));
  become(12);
  EXPECT_FALSE(sees("mov_upgrade"));
  EXPECT_TRUE(sees("img_successUpgrade"));
  // An owner of level 120 would allow more than 100, so it is the weapon's own top that hides
  // button and price.
  has([](UserVo& user) { user.level = 120; });
  become(100);
  EXPECT_FALSE(sees("btn_upgrade"));
  EXPECT_FALSE(sees("lb_needMoney"));
}

TEST_F(StrengthenScreen, aMagicWeaponRisesForMeritAndGivesItBack) {
  meet({ROLE_HERO});
  own({{RING, ItemType::MagicWeapon, 1, ROLE_HERO, 2, 3}});
  has([](UserVo& user) { user.minStone = 0, user.goldCoin = 9; });
  openPanel(RING);
  EXPECT_FALSE(sees("btn_shangyijiebutton") || sees("btn_xiayijiebutton")) << "it has one stage";
  tapOn("btn_upgrade");
  EXPECT_TRUE(isAlertOpen());
  closeAlert();
  // Enough merit for the step, so that the alert at level 8 cannot be about the purse.
  has([](UserVo& user) { user.minStone = 1000; });
  tapOn("btn_upgrade");
  EXPECT_THAT(sent(), SizeIs(1));
  ringIsAt(8, MagicAction::Upgrade);
  EXPECT_EQ(textOf("lb_text2"), "--");
  tapOn("btn_upgrade");
  EXPECT_TRUE(isAlertOpen()) << "nothing is above";
  EXPECT_THAT(sent(), IsEmpty());
  closeAlert();

  ringIsAt(3, MagicAction::Upgrade);
  tapOn("btn_jiangjibutton");
  stage.pass(500ms);
  // 30 is the sum of the 10 and 20 shown as prices at levels 1 and 2 in the test of the broken
  // connection. Going down for gold gives back 30, for free 27.
  EXPECT_EQ(textOf("lb_freeReturn"), "27") << "as much as comes back";
  EXPECT_EQ(textOf("lb_goldReturn"), "30");
  tapOn("btn_goldDegrade");
  EXPECT_TRUE(isAlertOpen()) << "it costs ten";
  EXPECT_THAT(sent(), IsEmpty());
  closeAlert();
  tapOn("btn_freeDegrade");
  EXPECT_THAT(sent(), SizeIs(1));
  ringIsAt(1, MagicAction::Downgrade);
  EXPECT_FALSE(find("btn_freeDegrade"));
}

TEST_F(StrengthenScreen, whoLeftTheLineUpGivesWayAndEachKindHasItsOwnPurse) {
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 4, ROLE_HERO}, {TALLY, ItemType::Talisman, 1, ZHOU_CANG, 3}});
  openPanel(TALLY);
  EXPECT_TRUE(sees("btn_xiangqianbsbutton"));
  close(STRENGTHEN);
  stage.pass(1s);
  // The second list is the line-up. Zhou Cang still belongs to the player but has left it, so the
  // panel, opened without an item, must not come back to him.
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO});
  openPanel();
  EXPECT_EQ(model<StrengthenModel>().getNowChoosedHeroId(), ROLE_HERO);
  EXPECT_FALSE(sees("btn_xiangqianbsbutton")) << "he wears none";
  tapOn("btn_djkuang2button2");
  EXPECT_TRUE(sees("img_icogongxun"));
  tapOn("btn_djkuang2button");
  EXPECT_TRUE(sees("lb_strenghthenLel"));
}

TEST_F(StrengthenScreen, theChosenKindStaysWhoeverIsShown) {
  meet({ROLE_HERO, ZHOU_CANG}, {ROLE_HERO, ZHOU_CANG});
  own({{SWORD, ItemType::Weapon, 4, ROLE_HERO}, {TALLY, ItemType::Talisman, 1, ZHOU_CANG, 3}});
  openPanel(SWORD);
  const Node& menu = *find("btn_djkuang2button")->parent();
  // Places inside the menu, 88 apart, turned into stage coordinates by toStage.
  constexpr Point FIRST_HERO{55, 49}, SECOND_HERO{55, 137};
  tap(menu.toStage(SECOND_HERO));
  // He does wear a talisman, yet the panel stays with weapons instead of switching to what he has.
  EXPECT_FALSE(sees("btn_upgrade") || sees("btn_xiangqianbsbutton")) << "he has no weapon";
  tap(menu.toStage(FIRST_HERO));
  EXPECT_EQ(textOf("lb_strenghthenLel"), "+4");
}

TEST_F(StrengthenScreen, experienceBecomesBattleSoulsTwiceADay) {
  has([](UserVo& user) { user.level = 30, user.exp = 90'000, user.goldCoin = 0; });
  open(FORGE_SOUL);
  ASSERT_TRUE(comes("btn_ptlhbutton"));
  stage.pass(1s);
  for (int used = 0; const char* price : {"17405", "23120"}) {
    EXPECT_EQ(textOf("lb_text4"), price);
    tapOn("btn_ptlhbutton");
    EXPECT_THAT(sent(), ElementsAre(asked(Ask::ForgeSoul, {1})));
    // Tapped while the first request is open. With no gold an accepted tap would have to complain,
    // so the absence of an alert shows that it was ignored.
    tapOn("btn_yblhbutton");
    EXPECT_FALSE(isAlertOpen()) << "the next one costs more";
    msg::ConsumeListResMsg uses;
    auto& use = *uses.add_list();
    use.set_funcid(VipFunc::ForgeSoul);
    // The count makes the next price: 17405 with none used, 23120 after one, and after two both
    // buttons report that nothing is left for today.
    use.set_nowcount(++used);
    answer(uses);
    msg::PropertiesResMsg gains;
    gains.set_battlesoul(100);
    answer(gains);
  }
  for (const char* button : {"btn_ptlhbutton", "btn_yblhbutton"}) {
    tapOn(button);
    EXPECT_TRUE(reads("今天的次数已用完。"));
    closeAlert();
  }
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(StrengthenScreen, aQuestionStaysAsThePlayerLeftIt) {
  // With these two entries box 0 starts unticked, while box 7 stands for two functions and stays
  // ticked as long as one of them asks.
  model<VipModel>().funcTipMap = {{VipFunc::MoneyTree, 1}, {VipFunc::BuyBoardEnergy, 1}};
  open(CONSUME_TXTSELECT);
  ASSERT_TRUE(comes("list_txt"));
  stage.pass(1s);
  const auto boxes = [this] { return all<TickBox>(stage); };
  EXPECT_FALSE(boxes()[0]->ticked());
  EXPECT_TRUE(boxes()[7]->ticked()) << "one of two still asks";
  tap(*boxes()[1]);
  const std::string choice = asked(Ask::AskBeforeSpending, {0, VipFunc::CollectMerit});
  EXPECT_THAT(sent(), ElementsAre(choice));
  EXPECT_FALSE(model<VipModel>().isHasTips(VipFunc::CollectMerit)) << "it counts at once";
  reconnect();
  EXPECT_THAT(sent(), Contains(choice)) << "it may have been lost with the connection";
  const Point list = find("list_txt")->bounds(stage).center();
  stage.roll(200, list);
  stage.pass(3s);
  stage.roll(-200, list);
  stage.pass(3s);
  // The two are box 0, unticked from the start, and box 1, unticked by the tap. Rolling the list
  // away and back must not lose either.
  EXPECT_THAT(boxes(), Contains(Property(&TickBox::ticked, false)).Times(2));
}

TEST_F(StrengthenScreen, starUpMaterialsLieOnTwoShelves) {
  std::vector<const HeroUpStarItemInfo*> blue, purple;
  for (const HeroUpStarItemInfo& item : table<HeroUpStarItemInfo>())
    (item.quality <= 2 ? blue : purple).push_back(&item);
  ASSERT_GE(purple.size(), 2u);
  has([&](UserVo& user) {
    // The blue item counts zero, so its shelf is empty and the purple one opens. The last id is
    // expected not to appear in the list, and its count of 1 must not show up among the labels.
    user.heroItems = {{blue[0]->id, 0}, {purple[1]->id, 3}, {purple[0]->id, 2}, {987'654, 1}};
    user.prestige = 250'000;
  });
  open(UP_ITEM_PACK);
  ASSERT_TRUE(comes("lb_ItemName"));
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_ItemName"), purple[1]->name) << "the other shelf is empty, and he got this first";
  // 万 is ten thousand, so 250,000 reads as 25万.
  EXPECT_EQ(textOf("lb_swNum"), "25万");
  tapOn("btn_zi");
  stage.step();
  std::vector<std::string> counts;
  for (const Label* label : all<Label>(*find("con_item")))
    if (label->shown()) counts.push_back(label->text());
  EXPECT_THAT(counts, IsSupersetOf({"2", "3"}));
  EXPECT_THAT(counts, Not(Contains("1")));
}
