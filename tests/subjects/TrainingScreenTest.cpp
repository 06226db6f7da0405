/*
 * Plays the training ladder from both its windows: the panel with one card for each level, and the
 * drill ground where the opponents stand. A test builds the server's state with ladder(), goes in
 * through openPanel() or enterGround(), and then taps, sends a newer state or reports a finished
 * fight. No fight is played here; the tests read from FormationModel which one a tap has prepared.
 * The later tests check the order in which award, panel and ground follow each other when the
 * server's news come early or late.
 */
#include <gmock/gmock.h>

#include "game/battle/FightModel.h"
#include "game/formation/FormationModel.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Alert.h"
#include "game/ui/Modules.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/VipFunc.h"
#include "proto/campaign.pb.h"
#include "proto/player.pb.h"
#include "tests/subjects/BelowTask.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

constexpr int BOSS = 99;
constexpr Point FIRST_FOE{274, 177}, SECOND_FOE{397, 244};  // on the drill ground

class TrainingScreen : public PlayedScreen {
 protected:
  void SetUp() override {
    PlayedScreen::SetUp();
    // Enough for the ladder and for buying energy. The VIP level keeps its default, and one test
    // relies on that being too low.
    user.level = 30;
    user.goldCoin = 1000;
  }

  // Five levels from 30 on, the player at that point of that one. Their points are 31 to 36 and 1 to 9.
  static msg::TrialResMsg ladder(int level, int point, int energy = 10) {
    msg::TrialResMsg state;
    state.set_level(30);
    state.set_chapterids("1,2,3,4,5");
    state.set_nowchapterid(level);
    state.set_nownodeid(point);
    state.set_bossnodeid(BOSS);
    state.set_energy(energy);
    return state;
  }

  void openPanel(const msg::TrialResMsg& state) {
    // The state has to be there before the window opens. settle() then drops what opening has
    // sent, so that a test counts only its own messages.
    answer(state);
    open(TRAINING_UI);
    ASSERT_TRUE(comes("btn_kstgbutton"));
    settle();
  }
  void enterGround(const msg::TrialResMsg& state) {
    answer(state);
    open(TRAINING_SCENE);
    ASSERT_TRUE(comes("btn_xunlian2button"));
    settle();
  }
  void settle() {
    stage.pass(500ms);
    sent();
  }
  // Reports the end of a fight without playing one. The server's new state is not part of it, so a
  // test can send that later or not at all.
  void comeBack(int point, bool isWin) {
    emit(BattleLeft{.battleType = BattleType::Training, .isWin = isWin, .stronghold = point});
    stage.pass(200ms);
  }
  // Whether a line-up against somebody there has opened.
  bool canFight(Point opponent) {
    // Cleared first, or the line-up of an earlier call would pass for the answer to this tap.
    model<FormationModel>().fight = {};
    tap(opponent);
    const bool isThere = model<FormationModel>().fight.type == BattleType::Training;
    if (isThere) close(ZHENGFA);
    stage.pass(100ms);
    return isThere;
  }
  // Names the shown parts in a fixed order with a space between them, so a whole card compares as
  // one string. Slot and parts have to exist, even where they are hidden.
  std::string seenIn(std::string_view slot) const {
    std::string seen;
    for (const char* part : {"lb_exp", "img_yilingquzi", "img_liang"})
      if (find(slot)->find(part)->shown()) seen += std::string(seen.empty() ? "" : " ") + part;
    return seen;
  }

  UserVo& user = model<UserModel>().userVo;
};

}  // namespace

TEST_F(TrainingScreen, cardsTellHowFarThePlayerIs) {
  // Level 3 of five, at its second point, with energy 3. The cards before it are marked as done,
  // the third is lit, and the last two show only their experience. The fifth is for level 34, that
  // is 30 + 4.
  openPanel(ladder(3, 2, 3));
  const char* const slots[] = {"con_1", "con_2", "con_3", "con_4", "con_5"};
  std::vector<std::string> seen;
  for (const char* slot : slots) seen.push_back(seenIn(slot));
  EXPECT_THAT(seen, ElementsAre("img_yilingquzi", "img_yilingquzi", "lb_exp img_liang", "lb_exp", "lb_exp"));
  EXPECT_TRUE(reads("34级") && reads("+28900"));
  EXPECT_NEAR(middle(*find("btn_kstgbutton")).x, middle(*find("con_3")).x, 1);

  press("btn_kstgbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("training_lowVip"));
  press("btn_quxiaobutton");
  user.vipLevel = 4;
  press("btn_kstgbutton");
  press("btn_kstgbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 1E 10 03")) << "two taps pay once";
  // Energy 3 was enough for the last try and 2 is not, so the same button now offers to sell some.
  answer(ladder(3, 2, 2));
  press("btn_kstgbutton");
  EXPECT_EQ(textOf("lb_infomation"), "是否花费20元宝购买10点体力？");
  press("btn_quedingtwobutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 1D"));
  answer(ladder(3, 2, 12));
  EXPECT_THAT(rising(), IsEmpty());
  EXPECT_EQ(textOf("lb_text"), "2") << "ten more are on their way there";
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_text"), "12");
}

TEST_F(TrainingScreen, energyIsNotAlwaysForSale) {
  openPanel(ladder(1, 31, 20));
  press("btn_goumaibutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("training_buyEnergyLimit"));
  press("btn_quedingbutton");
  // 19 is just below the limit of 20, so the next refusal has another reason. Neither of them may
  // reach the server.
  answer(ladder(1, 31, 19));
  model<VipModel>().addVipFunc(VipFunc::BuyTrainingEnergy, 1);
  press("btn_goumaibutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("training_buyEnergyVipLimit"));
  EXPECT_THAT(sent(), IsEmpty());
}

TEST_F(TrainingScreen, theBossComesAfterTheLevels) {
  // The ladder is for level 30. A player 10 levels below it is turned away from the boss, and one
  // 9 below is let in.
  user.level = 20;
  openPanel(ladder(5, BOSS));
  press("btn_kstzbutton");
  EXPECT_EQ(textOf("lb_infomation"), lang("training_lowLevel"));
  press("btn_quedingbutton");
  user.level = 21;
  press("btn_kstzbutton");
  EXPECT_EQ(model<FormationModel>().fight.stronghold, BOSS);
  EXPECT_EQ(model<FormationModel>().fight.pointLevel, 30);
  EXPECT_FALSE(isOpen(TRAINING_UI));
  close(ZHENGFA);
  stage.pass(100ms);
  EXPECT_TRUE(isOpen(TRAINING_UI)) << "he has thought better of it";

  // This time the fight is really begun, so closing the line-up must not bring the panel back.
  // Only the server's error does.
  press("btn_kstzbutton");
  ASSERT_TRUE(comes("btn_kaishizdbutton"));
  press("btn_kaishizdbutton");
  close(ZHENGFA);
  stage.pass(100ms);
  EXPECT_FALSE(isOpen(TRAINING_UI)) << "the fight is on its way";
  server.say(frame(msg::ErrorResMsg()));
  EXPECT_TRUE(soon([] { return isOpen(TRAINING_UI); }));
}

TEST_F(TrainingScreen, aPassedLadderOnlySaysSo) {
  msg::TrialResMsg passed = ladder(0, 0);
  openPanel(ladder(5, BOSS));
  // The news close the open panel and leave a message in its place. Opening it again later gives
  // the same message and no panel.
  passed.set_passed(1);
  answer(passed);
  ASSERT_TRUE(comes("lb_infomation"));
  EXPECT_EQ(textOf("lb_infomation"), lang("training_passed"));
  EXPECT_FALSE(isOpen(TRAINING_UI));
  press("btn_quedingbutton");
  open(TRAINING_UI);
  ASSERT_TRUE(comes("lb_infomation"));
  EXPECT_FALSE(isOpen(TRAINING_UI));
}

TEST_F(TrainingScreen, anAwardThatComesLateIsShownAtOnce) {
  openPanel(ladder(1, 31));
  close(TRAINING_UI);
  msg::PropertiesResMsg award;
  award.set_type(AwardShowType::Training);
  award.set_exp(1800);
  answer(award);
  EXPECT_TRUE(isOpen(REWARD));
}

TEST_F(TrainingScreen, theTaskLiesOverNothing) {
  enterGround(ladder(1, 31));
  EXPECT_EQ(belowTask(), "");
}

TEST_F(TrainingScreen, onlyTheNextOpponentFights) {
  enterGround(ladder(1, 31));
  EXPECT_TRUE(canFight(FIRST_FOE));
  EXPECT_FALSE(canFight(SECOND_FOE));
  // The server still has to confirm the victory. Only its new state, at point 32, moves the turn
  // from the first opponent to the second.
  comeBack(31, true);  // and the news come later
  answer(ladder(1, 32));
  EXPECT_FALSE(canFight(FIRST_FOE));
  EXPECT_TRUE(canFight(SECOND_FOE));
  EXPECT_TRUE(canFight(SECOND_FOE - Point{16, 52})) << "his mark, though their general stands behind it";

  // A defeat changes nothing on the ladder, so he can be fought again without any news from the
  // server.
  comeBack(32, false);
  EXPECT_TRUE(reads(lang("training_defeated")));
  press("btn_quedingbutton");
  EXPECT_TRUE(canFight(SECOND_FOE));

  // With no energy left, the tap brings the offer to buy some instead of the line-up.
  answer(ladder(1, 32, 0));
  EXPECT_FALSE(canFight(SECOND_FOE));
  EXPECT_EQ(textOf("lb_infomation"), "是否花费20元宝购买10点体力？");
}

TEST_F(TrainingScreen, whoHasWonALevelSeesTheNext) {
  enterGround(ladder(1, 33));
  // Point 33 ends level 1 and 34 begins level 2, so the panel opens by itself. Tapping the card
  // leads back to the ground, where the first place is again the one to fight.
  answer(ladder(2, 34));
  ASSERT_TRUE(comes("btn_kstgbutton"));
  settle();
  EXPECT_EQ(seenIn("con_2"), "lb_exp img_liang");
  press("con_2");
  EXPECT_FALSE(isOpen(TRAINING_UI));
  EXPECT_TRUE(canFight(FIRST_FOE));
  EXPECT_EQ(model<TrainingModel>().nowNodeId, 34);

  // The level changes here too, from 2 to 8, but because the whole ladder is new and not because
  // of a victory. The panel stays closed and the ground shows the new opponents.
  msg::TrialResMsg next = ladder(8, 16);  // at midnight
  next.set_chapterids("8,9,10,11,12");
  answer(next);
  EXPECT_FALSE(isOpen(TRAINING_UI));
  EXPECT_TRUE(canFight(FIRST_FOE));
}

TEST_F(TrainingScreen, whatTheLastFightHasBroughtComesBeforeTheNextLevel) {
  enterGround(ladder(1, 33));
  msg::PropertiesResMsg award;
  award.set_type(AwardShowType::Training);
  award.set_exp(1800);
  answer(award);
  // The new level would open the panel at once, but the award is still on show. The panel has to
  // wait until that is closed, however long it takes.
  answer(ladder(2, 34));
  ASSERT_TRUE(isOpen(REWARD));
  stage.pass(1s);
  EXPECT_FALSE(isOpen(TRAINING_UI));
  close(REWARD);
  stage.pass(100ms);
  EXPECT_TRUE(isOpen(TRAINING_UI));
}
