/*
 * Drives the recruiting screen with server messages and taps, and checks what the player reads,
 * what is sent and which modules open. A test usually sets the squad with meet() and the player
 * with be(), opens a tab with openList(), presses a card's button, confirms the question and lets
 * hired() play the server's reply. The state lives in the models, so be() and meet() can be called
 * again in mid-test and the open screen follows. sent() hands over what has gone out since its
 * last call, which is why openList() ends with one: the requests made by opening must not count in
 * the test.
 */
#include <gmock/gmock.h>

#include "game/award/SpecialAward.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuideModel.h"
#include "game/hero/HeroModel.h"
#include "game/hero/RecruitHeroRender.h"
#include "game/hero/Recruiting.h"
#include "game/hero/TipHeroIcon.h"
#include "game/player/UserModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/GuidActionId.h"
#include "proto/Heroes.h"
#include "proto/Items.h"
#include "proto/connection.pb.h"
#include "tests/subjects/Dressing.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int ZHOU_CANG = 1, WANG_YUN = 2, LI_DIAN = 6, GUAN_YU = 520;
constexpr int FIRST_RECHARGE = 20, CHALLENGES = 22;  // functions of the main screen

class RecruitScreen : public PlayedScreen {
 protected:
  // The event goes out after the last field is set, so that listeners see level, souls and
  // challenge change together. A test that writes other fields of the user directly calls this
  // again to have the screen redrawn.
  void be(int level, int challenge, int64_t blueSouls) {
    UserModel& user = model<UserModel>();
    user.userVo.level = level;
    user.userVo.blueSoul = blueSouls;
    user.userChallengeVo.challengeMapId = challenge;
    emit(UserBaseDataChange{});
  }
  // A failed ASSERT leaves this helper but not the test that called it, so later failures of the
  // same test may stem from a list that never came.
  void openList(const char* tab) {
    open(RECRUIT);
    ASSERT_TRUE(comes("con_heroList"));
    stage.pass(500ms);
    tapOn(tab);
    sent();
  }
  // The page is opened by the event and not by a tap on a card, so a hero can be shown whose card
  // is out of sight.
  void openPage(int heroId) {
    openList("btn_blue");
    emit(EnterDetail{*table<RecruitHeroInfo>().find(heroId)});
    stage.pass(100ms);
  }
  // Dereferences what find() returns, so the page has to be open. Whether it is gone is asked with
  // find() itself, as the page test does at its end.
  Node& page() { return *find("lb_heroDingwei")->parent(); }
  void closeAlert() {
    removeAlert();
    stage.pass(500ms);
  }

  // Cards share their button names, so the hero's name picks the card and the button is sought
  // within it. Cards that are not shown are passed over, and a missing hero fails the test instead
  // of tapping nothing.
  void press(const std::string& hero, const char* button) {
    for (RecruitHeroRender* card : all<RecruitHeroRender>(stage))
      if (card->shown() && nameOn(*card) == hero) return tap(*card->find(button));
    FAIL() << "nobody is called " << hero;
  }
  static std::string nameOn(const Node& card) {
    return dynamic_cast<Label&>(*card.find("lb_heroName")).text();
  }

  // "周仓 btn_recruit" for each card in sight, from left to right.
  std::vector<std::string> cards() {
    // One step lets the screen take in the last change before its cards are read.
    stage.step();
    // The map sorts by x, which gives the order from left to right whatever order the nodes are
    // found in. Two cards at the same x would leave one entry, since the later name overwrites the
    // text.
    std::map<float, std::string> byPlace;
    for (RecruitHeroRender* card : all<RecruitHeroRender>(stage)) {
      if (!card->shown()) continue;
      std::string& text = byPlace[card->bounds(stage).x];
      text = nameOn(*card);
      for (const Button* button : all<Button>(*card))
        if (button->visible() && button->name() != "btn_detail") text += " " + button->name();
    }
    std::vector<std::string> texts;
    for (const auto& [x, text] : byPlace) texts.push_back(text);
    return texts;
  }

  // Three lists of one message: who is in the squad now, who has left it, and who has been
  // upgraded into another hero. The half second afterwards gives the screen time to react.
  void hired(const std::vector<int>& here, const std::vector<int>& gone = {},
             const std::vector<int>& upgraded = {}) {
    msg::HeroHireResMsg squad;
    squad.mutable_heros()->Add(here.begin(), here.end());
    squad.mutable_absentheros()->Add(gone.begin(), gone.end());
    squad.mutable_upgradeheros()->Add(upgraded.begin(), upgraded.end());
    answer(squad);
    stage.pass(500ms);
  }
};

}  // namespace

TEST_F(RecruitScreen, aHeroIsBoughtAnnouncedAndLedToTheLineUp) {
  meet({ROLE_HERO});
  // The price is 40, so 39 souls is the last amount that is refused; the refusal is found without
  // asking the server.
  be(1, 1, 39);
  openList("btn_blue");
  EXPECT_THAT(cards(), ElementsAre("周仓 btn_recruit", "王允 btn_recruit"));
  EXPECT_EQ(textOf("lb_team"), "当前队伍人数：1/32");
  tapOn("btn_recruit");
  EXPECT_EQ(textOf("lb_infomation"), "蓝魂不足，可在「将魂」中培养。");
  closeAlert();
  EXPECT_THAT(sent(), IsEmpty());

  be(1, 1, 40);
  tapOn("btn_recruit");
  EXPECT_EQ(textOf("lb_infomation"), "是否花费40个蓝魂招募？");
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingbutton");
  // Protobuf bytes: 08 01 is field 1 with the action, 10 01 is field 2 with the hero's id. The
  // later tests show action 2 for leaving and 3 for coming back.
  EXPECT_THAT(sent(), ElementsAre("5 08 01 10 01"));
  // The hiring message carries no souls, so the test lowers them itself, ahead of the answer.
  be(1, 1, 0);
  hired({ZHOU_CANG});
  EXPECT_EQ(textOf("lb_blueSoulCount"), "0");
  EXPECT_EQ(textOf("lb_team"), "当前队伍人数：2/32");
  EXPECT_THAT(cards(), ElementsAre("周仓 btn_leave", "王允 btn_recruit"));

  ASSERT_TRUE(comes("btn_ljcz"));
  EXPECT_THAT(textOf("lb_normal"), "招募成功！");
  tapOn("btn_ljcz");
  EXPECT_FALSE(isOpen(RECRUIT));
  EXPECT_TRUE(isOpen(ZHENGFA));
}

TEST_F(RecruitScreen, whoeverAsksForTwoReadsWhyOneDoesNotCome) {
  meet({ROLE_HERO});
  // 60 souls pay for either hero, 40 for the first or 60 for the second, but not for both. The
  // client lowers nothing by itself, so both requests leave.
  be(1, 1, 60);
  openList("btn_blue");
  for (const char* hero : {"周仓", "王允"}) {
    press(hero, "btn_recruit");
    stage.pass(500ms);
    tapOn("btn_quedingbutton");
    stage.pass(500ms);
  }
  EXPECT_THAT(sent(), SizeIs(2));
  be(1, 1, 0);
  // The error is empty and names no reason. The player's souls, by now 0, are what the explanation
  // can be drawn from.
  answer(msg::ErrorResMsg());
  EXPECT_EQ(question(), "蓝魂不足，可在「将魂」中培养。");
}

TEST_F(RecruitScreen, whoJoinsBehindABrokenLineIsAnnouncedAfterTheLogin) {
  meet({ROLE_HERO});
  be(1, 1, 40);
  openList("btn_blue");
  tapOn("btn_recruit");
  stage.pass(100ms);
  tapOn("btn_quedingbutton");
  sent();
  // No hiring message ever answers the request. The squad told with the new login contains him,
  // and that has to be enough for the announcement.
  meet({ROLE_HERO, ZHOU_CANG});
  reconnect();
  EXPECT_TRUE(comes("btn_ljcz"));
}

TEST_F(RecruitScreen, theListOpensAtWhomHeCanHaveAndTellsOfTheOthers) {
  constexpr int HUANG_YUE_YING = 14;
  // Ten heroes of the list are in the squad already and no tab is tapped, so the list has to
  // choose for itself where to begin. It scrolls to somebody who can still be recruited, which
  // leaves cards to the left.
  meet({ROLE_HERO, 1, 2, 3, 4, 5, 6, 7, 8, 9, 11});
  be(40, 10, 350);
  open(RECRUIT);
  ASSERT_TRUE(comes("con_heroList"));
  stage.pass(500ms);
  const std::string name = getHeroInfo(HUANG_YUE_YING)->heroName;
  EXPECT_THAT(cards(), Contains(name + " btn_recruit"));
  EXPECT_TRUE(sees("btn_zuojtbutton"));
  // Pages back until the left arrow is gone, which marks the beginning of the list.
  while (sees("btn_zuojtbutton")) {
    tapOn("btn_zuojtbutton");
    stage.pass(500ms);
  }
  EXPECT_EQ(cards().front(), "周仓 btn_leave");
  EXPECT_TRUE(sees("btn_youjtbutton"));
}

TEST_F(RecruitScreen, whoeverWaitsForGreatHeroesReadsWhatBringsTheFirst) {
  meet({ROLE_HERO});
  // Level 24 is one short of the 25 that the text names, so the tab has no card and explains
  // itself instead.
  be(24, 1, 0);
  openList("btn_purple");
  EXPECT_EQ(textOf("lb_nobody"), "达到25级，就能在这里见到马超。\n通过挑战「西凉马场」后可招募");
  tapOn("btn_blue");
  EXPECT_FALSE(sees("lb_nobody"));
}

TEST_F(RecruitScreen, onlyWhoWasAskedForIsAnnounced) {
  meet({ROLE_HERO, ZHOU_CANG});
  be(1, 1, 100);
  openList("btn_blue");
  press("周仓", "btn_leave");
  EXPECT_THAT(textOf("lb_infomation"), HasSubstr("离开队伍"));
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("5 08 02 10 01"));
  hired({}, {ZHOU_CANG});
  EXPECT_THAT(cards(), ElementsAre("周仓 btn_back", "王允 btn_recruit"));
  press("周仓", "btn_back");
  EXPECT_THAT(sent(), ElementsAre("5 08 03 10 01"));
  hired({ZHOU_CANG});
  EXPECT_FALSE(isOpen(SPECIAL_AWARD)) << "he has only come back";

  press("王允", "btn_recruit");
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("5 08 01 10 02"));
  // Between request and answer comes a new login. The squad message that follows does not contain
  // the hero asked for, so it must neither announce him nor use up the request; the message after
  // it still has to open the award.
  model<UserModel>().loginOk();
  hired({ROLE_HERO, ZHOU_CANG});
  EXPECT_FALSE(isOpen(SPECIAL_AWARD)) << "the squad is told anew after a reconnection";
  hired({WANG_YUN});
  EXPECT_TRUE(isOpen(SPECIAL_AWARD));
}

TEST_F(RecruitScreen, aFullSquadAndAFullBagAreNamed) {
  std::vector<int> squad = {ROLE_HERO};
  // Everybody in the table but one, so that the squad is full and that one is still to be had.
  for (const RecruitHeroInfo& hero : table<RecruitHeroInfo>())
    if (hero.heroId != ZHOU_CANG) squad.push_back(hero.heroId);
  meet(squad);
  be(1, 1, 100);
  openList("btn_blue");
  for (const char* button : {"btn_recruit", "btn_back"}) {
    press("周仓", button);
    EXPECT_EQ(textOf("lb_infomation"), "队伍已满，先让一位武将离队吧。") << button;
    closeAlert();
    // Turns him from a stranger into somebody who has left, so the second round finds btn_back on
    // his card and meets the same limit.
    hired({}, {ZHOU_CANG});
  }

  meet({ROLE_HERO, ZHOU_CANG});
  // One weapon is worn, since its container is the hero, and the loop fills the cells of the bag
  // with others. Their ids start at 2 to stay clear of the worn one.
  std::vector<Owned> things = {{.id = 1, .type = ItemType::Weapon, .row = 1, .container = ZHOU_CANG}};
  for (int cell = 0; cell < BagSize::Equip; ++cell)
    things.push_back({.id = 2 + cell, .type = ItemType::Weapon, .row = 1, .cell = cell});
  own(things);
  stage.step();
  press("周仓", "btn_leave");
  EXPECT_EQ(textOf("lb_infomation"), "装备背包已满。") << "what he wears stays with the player";
  closeAlert();
  EXPECT_THAT(sent(), IsEmpty());

  server.say(playerInfo(0, false));
  // The limit of the bag belongs to our rules. Once they no longer hold, the same full bag lets
  // the question come up and the request leave.
  ASSERT_TRUE(soon([] { return !hasOurRules(); }));
  be(1, 1, 100);
  sent();
  press("周仓", "btn_leave");
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), SizeIs(1)) << "others may have larger bags";
}

TEST_F(RecruitScreen, theListsShowWhomThePlayerCanHave) {
  meet({ROLE_HERO, LI_DIAN});
  be(3, 1, 0);
  model<UserModel>().userVo.openMainIconButtonIds = {FIRST_RECHARGE};
  openList("btn_purple");
  EXPECT_THAT(cards(), IsEmpty());
  EXPECT_TRUE(sees("lb_nobody"));
  tapOn("btn_special");
  EXPECT_FALSE(sees("lb_nobody"));
  // A card without a button has no way to its hero at present. The one btn_go depends on the main
  // screen function that was opened above.
  EXPECT_THAT(cards(), ElementsAre("貂蝉", "孙尚香 btn_go", "赵云", "关羽"))
      << "the others' ways are still to be built, or shut";
  meet({ROLE_HERO, LI_DIAN, GUAN_YU});
  EXPECT_EQ(cards().back(), "关羽 btn_leave");
  EXPECT_EQ(textOf("lb_team"), "当前队伍人数：3/32") << "also who is not listed yet";
  hired({}, {}, {GUAN_YU});
  meet({ROLE_HERO, LI_DIAN});
  EXPECT_EQ(cards().back(), "关羽") << "he has become another";

  tapOn("btn_blue");
  // The player has no souls, yet the buttons are there: a lack of souls is told after the tap and
  // does not hide them.
  EXPECT_THAT(cards(), ElementsAre("周仓 btn_recruit", "王允 btn_recruit", "廖化 btn_recruit"));
  be(11, 1, 0);
  EXPECT_EQ(cards().size(), 6);
}

TEST_F(RecruitScreen, whoeverHasBecomeAnotherCanNotBeHad) {
  const RecruitHeroInfo& zhouCang = *table<RecruitHeroInfo>().find(ZHOU_CANG);
  // Exactly the price is enough, so the second check can fail for no other reason than the
  // upgrade.
  be(3, 1, zhouCang.heroSoul);
  EXPECT_TRUE(canRecruit(zhouCang));
  hired({}, {}, {ZHOU_CANG});
  EXPECT_FALSE(canRecruit(zhouCang));
}

TEST_F(RecruitScreen, aPageShowsWhatCanBeDone) {
  meet({ROLE_HERO, ZHOU_CANG});
  be(11, 1, 59);
  const auto shows = [this](std::string_view part) { return page().find(part)->visible(); };
  openPage(LI_DIAN);
  EXPECT_FALSE(find("con_heroList")->shown());
  EXPECT_FALSE(shows("btn_goto")) << "challenges are not open to him";
  model<UserModel>().userVo.openMainIconButtonIds = {CHALLENGES};
  // Nothing has changed but the open functions, which were written without an event. Calling be()
  // with the same numbers makes the page look again.
  be(11, 1, 59);
  EXPECT_TRUE(shows("btn_goto"));
  EXPECT_EQ(textOf("lb_needFight"), "通过挑战「桃园试炼」后可招募");
  // The condition is met once the player's challenge is past the one asked for, so moving from 1
  // to 2 swaps the condition for the recruit button.
  be(11, 2, 59);
  EXPECT_TRUE(shows("btn_recruit"));
  EXPECT_FALSE(shows("lb_needFight"));
  tap(*page().parent()->parent()->find("btn_guanbibutton"));
  stage.step();
  EXPECT_TRUE(find("con_heroList")->shown());

  // The list is still open underneath, so the event alone brings up the next page. This hero costs
  // 60, and 59 and 60 souls stand on either side of it.
  emit(EnterDetail{*table<RecruitHeroInfo>().find(WANG_YUN)});
  tap(*page().find("btn_recruit"));
  EXPECT_THAT(textOf("lb_infomation"), HasSubstr("蓝魂不足"));
  closeAlert();
  be(11, 2, 60);
  tap(*page().find("btn_recruit"));
  tapOn("btn_quedingbutton");
  EXPECT_THAT(sent(), ElementsAre("5 08 01 10 02"));
  hired({WANG_YUN});
  EXPECT_FALSE(isOpen(RECRUIT));
  EXPECT_TRUE(isOpen(SPECIAL_AWARD));
  EXPECT_FALSE(find("lb_heroDingwei")) << "his page has gone with the list";
}

TEST_F(RecruitScreen, theLessonLeadsToAHero) {
  be(1, 1, 40);
  model<GuideModel>().setGuidArr({{.questId = 1, .actionId = GuidActionId::RecruitHero}});
  open(RECRUIT);
  EXPECT_EQ(hint(), lang("guidZhaoMu2")) << "the list begins where somebody is";
  // This tab has nobody to offer at level 1, so the lesson first has to lead away from it. obey()
  // does what the hint asks, and the hint for a hero returns.
  tapOn("btn_purple");
  stage.pass(100ms);
  EXPECT_EQ(hint(), lang("guidZhaoMu1"));
  obey();
  stage.pass(100ms);
  EXPECT_EQ(hint(), lang("guidZhaoMu2"));
  model<GuideModel>().setGuidArr({});
  EXPECT_FALSE(hintInSight());
}

TEST_F(RecruitScreen, theTipTellsALockedHerosCondition) {
  // The tip is built by itself, without a stage, and the texts of its labels are joined. The cast
  // is needed because all() wants a node it could change.
  const auto reads = [](int hero) {
    std::string text;
    const TipRecruitHeroIcon tip(hero);
    for (const Label* line : all<Label>(const_cast<TipRecruitHeroIcon&>(tip))) text += line->text() + "\n";
    return text;
  };
  be(11, 1, 0);
  EXPECT_THAT(reads(LI_DIAN), HasSubstr("招募条件：\n通过挑战「桃园试炼」后可招募"));
  be(11, 2, 0);
  EXPECT_THAT(reads(LI_DIAN), Not(HasSubstr("招募条件")));
}

TEST_F(RecruitScreen, nobodyIsSentToFightWhoFindsNoRoomInTheSquad) {
  announceWhatIsNew();
  // The round without room comes first: an award opened by the other round would still be open and
  // spoil the check.
  for (const bool isRoom : {false, true}) {
    msg::HeroHireResMsg squad;
    isRoom ? squad.add_heros(LI_DIAN) : squad.add_absentheros(LI_DIAN);
    answer(squad);
    emit(HeroGranted{LI_DIAN});
    stage.pass(1s);
    EXPECT_EQ(isOpen(SPECIAL_AWARD), isRoom);
  }
}
