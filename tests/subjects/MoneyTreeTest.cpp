/*
 * Shakes the money tree as a player would and checks the count he may choose, its price, the
 * question before paying and the coins that float up. openTree() opens the screen and drops what
 * was sent on the way; type() enters a count, gain() answers with changes in coins and gold, and
 * tellUses() sets how many exchanges are used up today. One exchange costs 2 gold, and with none
 * used five are left, which is where most expected prices come from.
 */
#include <gmock/gmock.h>

#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "proto/VipFunc.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class MoneyTreeTest : public PlayedScreen {
 protected:
  static UserVo& user() { return model<UserModel>().userVo; }

  void SetUp() override {
    PlayedScreen::SetUp();
    user().level = 1;
    user().goldCoin = 100;
  }
  void openTree() {
    open(MONEY_TREE);
    ASSERT_TRUE(comes("btn_duihuanbutton"));
    stage.pass(100ms);
    sent();
  }
  void type(const char* digits) {
    tap(*find("img_ci"));
    // The field has to hold the keyboard before digits can be typed; without this check the next
    // line would use a null typist.
    ASSERT_TRUE(stage.typist());
    stage.typist()->typed(digits);
    stage.step();
  }
  void gain(int coins, int gold = 0, int32_t answered = LATEST) {
    msg::PropertiesResMsg gains;
    gains.set_coin(coins);
    // Gold is a change, not a balance: -10 turns 100 into 90. Zero leaves the field unset.
    if (gold) gains.set_yuanbao(gold);
    server.say(frame(gains, answered));
    sent();
  }
  void tellUses(int exchanges) {
    msg::ConsumeListResMsg uses;
    uses.add_list()->set_funcid(VipFunc::MoneyTree);
    uses.mutable_list(0)->set_nowcount(exchanges);
    answer(uses);
  }
};

}  // namespace

TEST_F(MoneyTreeTest, onlyTheTreesAnswerFloatsCoins) {
  openTree();
  EXPECT_EQ(textOf("lb_txt2"), "5");
  // 12 is cut to the five that are left, so the price is 5 * 2 = 10.
  type("12");
  EXPECT_EQ(textOf("lb_txt4"), "10") << "five are left";
  EXPECT_EQ(textOf("lb_txt5"), "42212");

  tapOn("btn_duihuanbutton");
  stage.pass(100ms);
  EXPECT_EQ(textOf("lb_infomation"), "是否花费10元宝摇动招财树？");
  EXPECT_THAT(sent(), IsEmpty());
  tapOn("btn_quedingtwobutton");
  tapOn("btn_duihuanbutton");
  // Field 2, tagged 10, carries the count: 05.
  EXPECT_THAT(sent(), ElementsAre("3 08 0C 10 05")) << "and a hasty finger pays once";

  // Coins that answer no request must neither float up nor touch the chosen count.
  gain(5000, 0, BY_ITSELF);
  EXPECT_THAT(rising(), IsEmpty()) << "a mail's coins";
  EXPECT_EQ(textOf("lb_txt4"), "10");
  tellUses(5);
  gain(42212, -10);
  EXPECT_THAT(rising(), ElementsAre("+42212"));
  EXPECT_EQ(textOf("lb_txt2"), "0");
  EXPECT_EQ(textOf("lb_yuanbao"), "90");
  tapOn("btn_duihuanbutton");
  EXPECT_TRUE(reads("今天的兑换次数已用完，明天再来摇吧。"));
  EXPECT_THAT(sent(), IsEmpty());

  tellUses(0);
  EXPECT_EQ(textOf("lb_txt2"), "5") << "it is tomorrow";
  EXPECT_EQ(textOf("lb_txt4"), "2");
}

TEST_F(MoneyTreeTest, anAnswerLeavesTheCountThatHeHasChosenMeanwhile) {
  openTree();
  for (const bool choosesAnew : {false, true}) {
    type("2");
    tapOn("btn_duihuanbutton");
    stage.pass(100ms);
    tapOn("btn_quedingtwobutton");
    // Chosen after paying but before the answer, a third exchange keeps its price of 6; otherwise
    // the count falls back to one, for 2.
    if (choosesAnew) tapOn("btn_jiabutton");
    gain(5000, -4);
    EXPECT_EQ(textOf("lb_txt4"), choosesAnew ? "6" : "2");
  }
}

TEST_F(MoneyTreeTest, whoHasLeftTheTreeSeesWhatItBrings) {
  openTree();
  tapOn("btn_duihuanbutton");
  stage.pass(100ms);
  tapOn("btn_quedingtwobutton");
  // The answer comes after the screen is gone, so the floating coins can't depend on it.
  close(MONEY_TREE);
  stage.pass(500ms);
  gain(8300, -2);
  EXPECT_THAT(rising(), ElementsAre(StartsWith("+")));
}

TEST_F(MoneyTreeTest, coinsThatComeWriteNothingIntoTheFieldInHisHand) {
  openTree();
  tap(*find("img_ci"));
  // Had the answer written its 1 into the field, the typed 3 would make 13, cut to five at a price
  // of 10.
  gain(5000);
  stage.typist()->typed("3");
  EXPECT_EQ(textOf("lb_txt4"), "6") << "and not the price of 13";
}

TEST_F(MoneyTreeTest, theQuestionGoesWhenItsPriceChanges) {
  openTree();
  type("5");
  tapOn("btn_duihuanbutton");
  stage.pass(100ms);
  ASSERT_TRUE(sees("btn_quedingtwobutton"));
  // Nothing has changed for a count of five, so the question stays. Three uses leave only two, and
  // the price of 10 no longer holds.
  tellUses(0);
  stage.step();
  EXPECT_TRUE(sees("btn_quedingtwobutton"));
  tellUses(3);
  stage.steps(2);
  EXPECT_FALSE(find("btn_quedingtwobutton"));
}

TEST_F(MoneyTreeTest, theCountStaysWithinWhatIsLeftToday) {
  // Two used leave three, so the price moves between 2 for one exchange and 6 for three, and taps
  // beyond either end change nothing.
  tellUses(2);
  openTree();
  const struct {
    const char *does, *price;
  } cases[] = {{"btn_jianbutton", "2"},
               {"btn_jiabutton", "4"},
               {"btn_jiabutton", "6"},
               {"btn_jiabutton", "6"},
               {"btn_jianbutton", "4"}};
  for (const auto& [button, price] : cases) {
    tapOn(button);
    EXPECT_EQ(textOf("lb_txt4"), price) << button;
  }
  type("0");
  EXPECT_EQ(textOf("lb_txt4"), "2");
  // Seven used of five must show 0 and not -2.
  tellUses(7);
  close(MONEY_TREE);
  openTree();
  EXPECT_EQ(textOf("lb_txt2"), "0") << "a higher VIP level has run out";
  tapOn("btn_duihuanbutton");
  EXPECT_TRUE(reads("请提升VIP等级，获取更多的兑换次数"));
}

TEST_F(MoneyTreeTest, whoeverLacksGoldIsLedToTheRecharge) {
  // One exchange costs 2, so a single gold is just too little.
  user().goldCoin = 1;
  openTree();
  tapOn("btn_duihuanbutton");
  stage.pass(100ms);
  EXPECT_TRUE(sees("btn_qwczbutton"));
  EXPECT_THAT(sent(), IsEmpty());
}
