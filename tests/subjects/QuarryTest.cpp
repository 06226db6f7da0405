/*
 * Plays the quarry panel against a server made of the test's own answers. A tap on a shovel starts
 * a dig, its request goes out a second later, and until the answer comes no other dig starts. The
 * answer has parts: gain() changes stones and shovels, then vein() gives the multiplier, perhaps
 * with a choice, and ends the wait. So a test taps, calls afterASecond(), and then answers with
 * gain() and vein() in that order.
 */
#include <gmock/gmock.h>

#include "game/economy/QuarryModel.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Modules.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"
#include "proto/item.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// The message's id, then its body in hex: 08 is the tag of protobuf field 1, 10 that of field 2.
// KEEP and TAKE differ only in field 2, which is 2 or 1.
constexpr auto SILVER = "3 08 18 10 01", KEEP = "3 08 1A 10 02", TAKE = "3 08 1A 10 01";

class QuarryTest : public PlayedScreen {
 protected:
  static UserVo& user() { return model<UserModel>().userVo; }

  void openQuarry() {
    open(QUARRY);
    ASSERT_TRUE(comes("btn_yincbutton"));
    stage.pass(100ms);
    // Drops what opening the panel sent, so that a test hears only what it does afterwards.
    sent();
  }
  static msg::MiningResMsg vein(int multiplier, int offer = 0) {
    msg::MiningResMsg dug;
    dug.set_stone(offer);
    dug.set_multi(multiplier);
    // An offer above 0 makes the answer a choice: vein(2) has none, vein(8, 80) waits for the
    // player to decide.
    dug.set_isselect(offer > 0);
    return dug;
  }
  void gain(int stones, int hoes = 0) {
    msg::PropertiesResMsg gains;
    gains.set_strengthenstone(stones);
    gains.set_hoe(hoes);
    answer(gains);
  }
  // What a second with a shovel makes the server hear.
  std::vector<std::string> afterASecond() {
    stage.pass(1s);
    return sent();
  }
  void aimFor(const char* target) {
    for (const Label* label : all<Label>(stage))
      if (label->text() == target) return tap(*label);
    FAIL() << target;
  }
};

}  // namespace

TEST_F(QuarryTest, aDigTakesASecondAndCanBeStopped) {
  user().hoe = 2;
  openQuarry();
  tapOn("btn_yincbutton");
  // If this quick second tap counted, it would stop the dig, and the third silver tap would start
  // one whose request the next second brings. The golden tap in between must do nothing either: a
  // question over the panel would make tapOn() fail.
  tap(*find("btn_yincbutton"));  // he only meant it well
  stage.pass(500ms);
  tap(*find("btn_jincbutton"));
  tapOn("btn_yincbutton");
  EXPECT_THAT(afterASecond(), IsEmpty());
  tapOn("btn_yincbutton");
  stage.pass(400ms);
  EXPECT_THAT(sent(), IsEmpty()) << "a full second again";
  EXPECT_THAT(afterASecond(), ElementsAre(SILVER));
  tapOn("btn_yincbutton");
  EXPECT_THAT(afterASecond(), IsEmpty()) << "the server has not answered yet";
  gain(0, -1);
  gain(3);
  answer(vein(2));
  EXPECT_THAT(rising(), ElementsAre("+3"));
  EXPECT_EQ(textOf("lb_text4"), "2");
  // The +3 is still rising, so the total waits. The 5 further down belong to no dig and count at
  // once: 3 + 5 = 8.
  EXPECT_EQ(textOf("lb_stoneNum"), "0");
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_stoneNum"), "3");
  gain(5);
  EXPECT_EQ(textOf("lb_stoneNum"), "8") << "they come from elsewhere";
}

TEST_F(QuarryTest, whoComesBackBeforeHeKnowsIsStillDigging) {
  user().hoe = 9;
  user().vipLevel = 1;
  user().goldCoin = 1000;
  openQuarry();
  tapOn("btn_jincbutton");
  stage.pass(100ms);
  tapOn("btn_quedingtwobutton");
  EXPECT_THAT(afterASecond(), SizeIs(1));
  close(QUARRY);
  openQuarry();
  EXPECT_TRUE(sees("img_jinzhitu"));
  tap(*find("btn_jincbutton"));
  EXPECT_EQ(question(), "") << "it is paid";
  tap(*find("btn_yincbutton"));
  EXPECT_THAT(afterASecond(), IsEmpty());
  gain(4);
  answer(vein(2));
  EXPECT_THAT(rising(), ElementsAre("+4"));
  EXPECT_FALSE(sees("img_jinzhitu"));
  EXPECT_FALSE(find("gains"));

  tapOn("btn_yincbutton");
  afterASecond();
  close(QUARRY);
  gain(0, -1);
  gain(3);
  answer(vein(2));
  ASSERT_TRUE(find("gains")) << "and who stays away reads it there";
  EXPECT_TRUE(reads("+3"));
}

TEST_F(QuarryTest, silverShovelsDigOnUntilTheVeinIsRichEnough) {
  user().hoe = 9;
  openQuarry();
  aimFor("龙脉16倍时停止采石");
  tapOn("btn_yincbutton");
  for (const int multiplier : {2, 4, 8, 16}) {
    EXPECT_THAT(afterASecond(), ElementsAre(SILVER)) << multiplier;
    answer(vein(multiplier));
  }
  EXPECT_THAT(afterASecond(), IsEmpty());

  close(QUARRY);
  answer(vein(1));
  user().hoe = 1;
  openQuarry();
  tapOn("btn_yincbutton");
  EXPECT_THAT(afterASecond(), ElementsAre(SILVER));
  // 1 - 1 leaves no shovel, so the digging ends although 2 is far below the 16 aimed for.
  gain(2, -1);
  answer(vein(2));
  EXPECT_THAT(afterASecond(), IsEmpty()) << "that was the last shovel";
}

TEST_F(QuarryTest, theChoiceThatWasLeftOpenComesFirst) {
  user().hoe = 9;
  user().strengthenStone = 7;
  model<QuarryModel>().dragUntilMuti = 32;
  handle(vein(8, 80));
  openQuarry();
  EXPECT_EQ(textOf("lb_left"), "×80");
  tap(*find("btn_yincbutton"));
  EXPECT_THAT(afterASecond(), IsEmpty());

  tapOn("img_xibiank2");
  EXPECT_THAT(sent(), ElementsAre(KEEP));
  tap(*find("btn_yincbutton"));
  EXPECT_THAT(afterASecond(), IsEmpty()) << "the choice is not answered yet";
  msg::ErrorResMsg no;
  no.set_errorcode(0);
  answer(no);
  ASSERT_TRUE(sees("img_xibiank2")) << "he still has to choose";
  tapOn("img_xibiank2");
  EXPECT_THAT(sent(), ElementsAre(KEEP));
  gain(5);
  answer(vein(8));
  EXPECT_THAT(rising(), ElementsAre("+5"));
  EXPECT_EQ(textOf("lb_text4"), "8");
  EXPECT_FALSE(sees("img_xibiank2"));

  tapOn("btn_yincbutton");
  EXPECT_THAT(afterASecond(), ElementsAre(SILVER));
  answer(vein(8, 80));
  tap(*find("img_bubaoliulmtu"));
  EXPECT_THAT(sent(), ElementsAre(TAKE));
  // This choice came up in the middle of a run, so the run resumes by itself, as 1 is below the
  // target of 32. After the first choice, with no run begun, it took a tap.
  answer(vein(1));
  EXPECT_THAT(afterASecond(), ElementsAre(SILVER)) << "and on it goes";
}

TEST_F(QuarryTest, goldenShovelsCostGoldAndAVipLevel) {
  const struct {
    int vip, gold;
    const char *reads, *presses;
  } cases[] = {{0, 100, "使用金铲需要VIP1。", "btn_quedingbutton"},
               {1, 0, "元宝不足，请去充值。", "btn_quxiaobutton"},
               {1, 100, "是否花费10元宝使用金铲？", "btn_quedingtwobutton"}};
  for (const auto& [vip, gold, question, button] : cases) {
    user().vipLevel = vip;
    user().goldCoin = gold;
    openQuarry();
    tapOn("btn_jincbutton");
    stage.pass(100ms);
    EXPECT_EQ(textOf("lb_infomation"), question);
    tapOn(button);
    // The bool counts as 0 or 1: only the last case, 1 && 100, sends a request.
    EXPECT_THAT(afterASecond(), SizeIs(vip && gold));
    close(QUARRY);
    stage.step();
  }
}

TEST_F(QuarryTest, onlyWhoeverCanRiseIsLedToAHigherVipLevel) {
  constexpr int HIGHEST = 10;
  // A level that neither player has, so both are refused: 9 can still rise, 10 cannot.
  model<VipModel>().addVipFunc(VipFunc::GoldHoe, 100);
  openQuarry();
  for (const int vip : {HIGHEST - 1, HIGHEST}) {
    user().vipLevel = vip;
    tapOn("btn_jincbutton");
    EXPECT_EQ(question(), lang(vip < HIGHEST ? "quarry_vipLevelUp" : "vip_noneLeft"));
    EXPECT_EQ(sees("btn_quxiaobutton"), vip < HIGHEST);
    dismiss();
  }
}
