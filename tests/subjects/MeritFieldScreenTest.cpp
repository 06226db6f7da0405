/*
 * Plays the merit field from the server's side and checks what the player sees, what he sends and
 * when the line-up opens or closes. field() builds the server's message from a level and five
 * guards; enter() delivers it, opens the screen and empties the list of sent messages, so later
 * expectations cover the test's own taps. From there a test feeds in further answers, VIP counts
 * or the end of a battle and reads the stage again. The user and vip members are references into
 * the models, so a test can change the player's state without a message.
 */
#include <gmock/gmock.h>

#include "game/battle/FightModel.h"
#include "game/formation/FormationModel.h"
#include "game/guide/GuideModel.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Battle.h"
#include "proto/GuidActionId.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// Six places, where 0 is nobody: the 3 in the second place is met as hero 3 at position 2, so
// places count from 1, and the two other than 0 make two enemies.
constexpr auto STANDS = "0,3,0,0,0,5", BEATEN = "";

class MeritFieldScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    user.goldCoin = 100;
    user.vipLevel = 1;
  }

  static msg::SkyGodResMsg field(int level, const std::array<const char*, 5>& guards) {
    // The order of the guards matters: the one at index 0, left top, is fought as stronghold 1.
    msg::SkyGodResMsg field;
    field.set_level(level);
    field.set_lefttop(guards[0]);
    field.set_leftdown(guards[1]);
    field.set_righttop(guards[2]);
    field.set_rightdown(guards[3]);
    field.set_center(guards[4]);
    return field;
  }
  static constexpr std::array ALL = {STANDS, STANDS, STANDS, STANDS, STANDS};

  void enter(const msg::SkyGodResMsg& field) {
    // The field is answered first, so the screen opens on known guards. A failed ASSERT in here
    // leaves this helper but not the test that called it.
    answer(field);
    open(GONGXUN);
    ASSERT_TRUE(comes("btn_gongxunbutton"));
    sent();
  }
  // Each has a mark above him.
  int standing() {
    int guards = 0;
    for (const char* figure : {"KBDaoBing", "XShouQiBing"})
      for (Node* each : all<Node>(stage)) guards += each->name() == figure && each->cursor() != "";
    return guards;
  }
  // He lines up against the leftmost guard and comes back.
  void fight(bool isWin) { emit(BattleLeft{BattleType::Merit, isWin, false, false, 1}); }
  std::string said() {
    stage.pass(100ms);
    return isAlertOpen() ? textOf("lb_infomation") : "nothing";
  }

  UserVo& user = model<UserModel>().userVo;
  VipModel& vip = model<VipModel>();
};

}  // namespace

TEST_F(MeritFieldScreen, twoQuickTapsCollectOnce) {
  enter(field(21, ALL));
  EXPECT_EQ(textOf("lb_text1"), "21");
  EXPECT_TRUE(reads("免费采集：17功勋"));
  tapOn("btn_gongxunbutton");
  // No answer has come since the first tap, so the second one must not send again.
  tapOn("btn_gongxunbutton");
  // Message id 3, then its body in hex: 08 is the protobuf tag of field 1 as a varint, 1C its
  // value 28.
  EXPECT_THAT(sent(), ElementsAre("3 08 1C"));

  // The count is changed before the event, so that whoever hears the event reads the new count.
  // With one use counted, the next costs 10 gold and has to be confirmed.
  vip.addVipFunc(VipFunc::CollectMerit, 1);
  emit(VipCountUpData{});
  msg::PropertiesResMsg merit;
  merit.set_type(1);
  merit.set_minstone(17);
  answer(merit);
  EXPECT_EQ(user.minStone, 17);
  EXPECT_TRUE(reads("花费10元宝采集：17功勋"));
  tapOn("btn_gongxunbutton");
  EXPECT_EQ(said(), "是否花费10元宝采集功勋？");
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 1C"));

  vip.addVipFunc(VipFunc::CollectMerit, 5);
  emit(VipCountUpData{});
  EXPECT_TRUE(reads(lang("gongxun_pleaseLevelup")));
  merit.set_minstone(0);
  // The higher VIP level in the answer is enough to take the hint away, with no further
  // VipCountUpData.
  merit.set_viplevel(2);
  answer(merit);
  EXPECT_FALSE(reads(lang("gongxun_pleaseLevelup"))) << "he has risen";
}

TEST_F(MeritFieldScreen, aGuardIsMetInTheLineUp) {
  enter(field(21, {STANDS, BEATEN, BEATEN, BEATEN, BEATEN}));
  EXPECT_EQ(standing(), 1);
  tap(Point{426 - 25, 379 - 75});
  const Fight& fight = model<FormationModel>().fight;
  EXPECT_EQ(fight.type, BattleType::Merit);
  EXPECT_EQ(fight.stronghold, 1);
  EXPECT_EQ(fight.mapId, 301);
  EXPECT_EQ(fight.pointLevel, 18);
  ASSERT_EQ(fight.enemies.size(), 2);
  EXPECT_EQ(fight.enemies[0].heroId, 3);
  EXPECT_EQ(fight.enemies[0].position, 2);
  // 318 + 18 * 62 = 1434: the guard's life follows pointLevel 18, not the field's level 21.
  EXPECT_EQ(fight.enemies[0].hp, 318 + 18 * 62);
  EXPECT_TRUE(isOpen(ZHENGFA));
}

TEST_F(MeritFieldScreen, whomHeHasBeatenStaysDownThoughNobodySaysSo) {
  enter(field(21, ALL));
  // No new field is answered here, so the win alone must bring the five guards down to four.
  fight(true);
  EXPECT_EQ(standing(), 4);
}

TEST_F(MeritFieldScreen, theLastWinNamesTheNewLevel) {
  enter(field(21, {STANDS, BEATEN, BEATEN, BEATEN, BEATEN}));
  fight(false);
  EXPECT_EQ(said(), "nothing");
  EXPECT_EQ(standing(), 1);
  // The new field arrives while the battle is still on; the level is announced when the battle is
  // left.
  answer(field(22, {BEATEN, BEATEN, BEATEN, BEATEN, BEATEN}));
  fight(true);
  EXPECT_THAT(said(), HasSubstr("22级"));
  tapOn("btn_quedingbutton");
  EXPECT_EQ(standing(), 0);
  answer(field(22, ALL));
  EXPECT_EQ(standing(), 5) << "it is midnight";
}

TEST_F(MeritFieldScreen, onlyOtherGuardsEndTheLineUp) {
  enter(field(21, ALL));
  tap(Point{426 - 25, 379 - 75});
  ASSERT_TRUE(comes("btn_kaishizdbutton"));
  reconnect();
  // The same field again must keep the line-up open; the other level further down closes it with a
  // message.
  answer(field(21, ALL));
  EXPECT_TRUE(isOpen(ZHENGFA)) << "a login has told what he knows";
  EXPECT_FALSE(reads(lang("battleRefused")));
  answer(field(22, ALL));
  EXPECT_FALSE(isOpen(ZHENGFA));
  EXPECT_TRUE(reads(lang("battleRefused")));
}

TEST_F(MeritFieldScreen, midnightLeavesThePlayersOwnLineUpToHim) {
  enter(field(21, ALL));
  // A line-up opened with EditOnly belongs to no guard, so a changed field has no reason to close
  // it.
  open(ZHENGFA, FormationMode::EditOnly);
  ASSERT_TRUE(comes("btn_baocunzxbutton"));
  answer(field(22, ALL));
  EXPECT_TRUE(isOpen(ZHENGFA));
  EXPECT_FALSE(reads(lang("battleRefused")));
}

TEST_F(MeritFieldScreen, theTutorialLeadsFromTheGiftToAGuard) {
  model<GuideModel>().setGuidArr({{GuidActionId::FightForMerit, GuidActionId::FightForMerit, 0}});
  model<GuideModel>().currentGuidId = GuidActionId::FightForMerit;
  enter(field(21, ALL));
  EXPECT_EQ(hint(), lang("guidgongxun1"));
  vip.addVipFunc(VipFunc::CollectMerit, 1);
  emit(VipCountUpData{});
  stage.pass(1s);
  EXPECT_EQ(hint(), lang("guidgongxun2"));
  obey();
  EXPECT_TRUE(isOpen(ZHENGFA));
}
