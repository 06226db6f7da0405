/*
 * Tests spendGold(), which asks before gold is spent, leads a player without enough of it to the
 * recharge and runs the purchase once he agrees. A purchase is either a callback, counted in
 * bought, or an order such as BuyBox that makes a request. The question stays live while open: it
 * follows the price and the player's gold, so the tests change these and let 100 ms pass before
 * they look.
 */
#include "game/player/Spending.h"

#include "game/player/UserModel.h"
#include "game/player/VipModel.h"
#include "game/ui/Alert.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"
#include "proto/home.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

// An order that tells what it will send. Orders for different floors make different requests,
// which is how one under way can be told from a new one.
struct BuyBox {
  int floor;
  auto message() const { return request(Ask::OpenPalaceBox, {floor}); }
};

class SpendingTest : public PlayedScreen {
 protected:
  static int64_t& gold() { return model<UserModel>().userVo.goldCoin; }

  void spend(const Price& price) {
    // The callback only counts and takes no gold, so the player's gold stays as the test set it.
    spendGold(player, price, "是否花费%value%元宝？", [this] { ++bought; });
    stage.pass(100ms);
  }
  void agree() {
    tapOn("btn_quedingtwobutton");
    stage.pass(100ms);
  }

  const Owner player;
  int bought = 0;
};

}  // namespace

TEST_F(SpendingTest, thePlayerIsAskedAndWhoeverIsPoorIsLedToTheRecharge) {
  gold() = 20;
  spend({ASKED_ALWAYS, 20});
  EXPECT_EQ(textOf("lb_infomation"), "是否花费20元宝？");
  EXPECT_FALSE(sees("img_dagoukuang")) << "he can't wish not to be asked";
  tapOn("btn_quxiaobutton");
  EXPECT_EQ(bought, 0);
  spend({VipFunc::RemoveGem, 20});
  EXPECT_TRUE(sees("img_dagoukuang"));
  agree();
  EXPECT_EQ(bought, 1);
  EXPECT_FALSE(isAlertOpen());

  // 20 gold was enough for a price of 20, so 21 is the first price out of reach.
  spend({ASKED_ALWAYS, 21});
  EXPECT_TRUE(sees("btn_qwczbutton"));
  EXPECT_FALSE(sees("btn_quedingtwobutton"));
}

TEST_F(SpendingTest, whoeverIsPoorReadsWhatItCosts) {
  readLanguage(R"(<language id="zh-CN"><text id="goldBuyNotice">需要%value%元宝。</text>
                  <text id="home_2">生产需要%value%元宝。</text></language>)");
  spend({ASKED_ALWAYS, 21});
  EXPECT_EQ(question(), "需要21元宝。");
  dismiss();
  // orElse() names another text for whoever is poor, in place of goldBuyNotice.
  spend(Price(ASKED_ALWAYS, 22).orElse("home_2"));
  EXPECT_EQ(question(), "生产需要22元宝。");
}

TEST_F(SpendingTest, theQuestionGoesWhenThePriceRisesOrNothingIsForSale) {
  gold() = 100;
  int64_t price = 10;
  const auto now = [&price] { return price; };
  // A fall from 10 to 9 only rewrites the question. A rise to 25 closes it although 100 gold would
  // do, because he was asked about less; so does a price of 0.
  for (const int64_t other : {25, 0}) {
    price = 10;
    spend({ASKED_ALWAYS, now});
    price = 9;
    stage.pass(100ms);
    EXPECT_EQ(textOf("lb_infomation"), "是否花费9元宝？");
    price = other;
    stage.pass(100ms);
    EXPECT_FALSE(isAlertOpen()) << other;
  }
  EXPECT_EQ(bought, 0);
}

TEST_F(SpendingTest, theNextUseOfAFunctionCostsWhatTheTableSays) {
  gold() = 1000;
  VipModel& vip = model<VipModel>();
  spend(VipFunc::BuyMorale);
  // Reads the price anew at each call, and hides the fixture's question() within this test.
  const auto question = [&vip] {
    return "是否花费" + std::to_string(*vip.calcGoldCoin(VipFunc::BuyMorale)) + "元宝？";
  };
  const std::string first = question();
  EXPECT_EQ(textOf("lb_infomation"), first);
  vip.addVipFunc(VipFunc::BuyMorale, 6);  // the answer to an earlier one
  // If both uses cost the same, the closing checked below would prove nothing.
  ASSERT_NE(question(), first);
  stage.pass(100ms);
  EXPECT_FALSE(isAlertOpen());
  EXPECT_EQ(bought, 0);
  spend({ASKED_ALWAYS, 0});
  EXPECT_EQ(textOf("lb_infomation"), "是否花费元宝？") << "where it says nothing";
}

TEST_F(SpendingTest, whatIsOnItsWayIsNotOfferedOnceMore) {
  gold() = 30;
  const auto buy = [this](int floor) {
    spendGold(player, {ASKED_ALWAYS, 20}, "是否花费%value%元宝？", BuyBox{floor});
    stage.pass(100ms);
    return isAlertOpen();
  };
  // 30 gold covers one box at 20, not two. The second is still offered, since nothing is taken
  // before the server answers.
  ASSERT_TRUE(buy(1));
  agree();
  const int32_t first = model<GameSocket>().latest();
  EXPECT_FALSE(buy(1));
  ASSERT_TRUE(buy(2)) << "but another one is";
  agree();
  const int32_t second = model<GameSocket>().latest();

  // The first purchase left 30 - 20 = 10, so when the second is refused the reason given is the
  // lack of gold.
  gold() = 10;
  answer(msg::BookResMsg(), first);
  answer(msg::ErrorResMsg(), second);
  EXPECT_EQ(question(), lang("goldBuyNotice")) << "the first has taken it";
  dismiss();
  gold() = 30;
  // With both answers in, floor 1 is no longer under way and can be offered again.
  EXPECT_TRUE(buy(1));
}
