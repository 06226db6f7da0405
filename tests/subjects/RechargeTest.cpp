/*
 * Follows a payment and what comes of it: the order, the VIP panel with its bar, and the gift for
 * a first recharge. With a platform shop in place, opening FILLMONEY hands the shop an order and
 * the server hears nothing; without one, the request goes to the server. The panels change when
 * the test, as the server, sends new amounts, levels or activity states.
 */
#include <gmock/gmock.h>

#include "game/activity/ExcitingActivityModel.h"
#include "game/core/PlatformRun.h"
#include "game/league/BundModel.h"
#include "game/player/UserModel.h"
#include "game/ui/Modules.h"
#include "game/welfare/FillMoney.h"
#include "proto/Activities.h"
#include "proto/Awards.h"
#include "proto/player.pb.h"
#include "proto/welfare.pb.h"
#include "tests/subjects/PlayedScreen.h"

using namespace testing;

namespace {

class Recharge : public PlayedScreen {
 protected:
  // Shop refers to a vector that lives in the test's body and is gone by now, so the run is taken
  // away before anything else happens.
  void TearDown() override {
    usePlatformRun(nullptr);
    PlayedScreen::TearDown();
  }
  // Tells how far the gift is: "0" leaves it to be earned, "1" lets it be claimed, and "2" closes
  // the panel.
  void tellFirstRecharge(const char* state) {
    msg::ActiveInfoResMsg news;
    news.set_actionid(0);
    msg::OneActive& activity = *news.add_activeinfo();
    activity.set_activeid(Activity::FirstRecharge);
    activity.add_param(state);
    answer(news);
    stage.step();
  }
};

class Shop : public PlatformRun {
 public:
  explicit Shop(std::vector<PayOrder>& orders) : orders_(orders) {}
  void platformPay(const PayOrder& order) override { orders_.push_back(order); }
  bool hasShop() const override { return true; }

 private:
  std::vector<PayOrder>& orders_;
};

}  // namespace

TEST_F(Recharge, aShopHearsWhoBuys) {
  std::vector<PayOrder> orders;
  usePlatformRun(std::make_unique<Shop>(orders));
  UserVo& user = model<UserModel>().userVo;
  user.userId = 10001;
  user.serverId = 3;
  user.name = "刘玄德";
  user.goldCoin = 250;
  BundModel& league = model<BundModel>();
  league.bundInfo.name = "桃园";
  open(FILLMONEY);
  open(FILLMONEY);
  EXPECT_EQ(orders.size(), 1) << "a quick second tap buys nothing";
  stage.pass(1100ms);
  // The league's name was there before the first order; without an id he belongs to none, so only
  // the second order names it.
  league.myBund.leagueId = 7;
  open(FILLMONEY);
  ASSERT_EQ(orders.size(), 2);
  EXPECT_FALSE(isOpen(FILLMONEY));
  EXPECT_NE(orders[0].orderId, orders[1].orderId);
  EXPECT_THAT(orders[0].orderId, MatchesRegex("[0-9]{13}_10001_.*_3_[0-9]{4,5}"));
  EXPECT_EQ(orders[0].name + orders[0].userBalance + orders[0].partyName, "刘玄德250") << "no league";
  EXPECT_EQ(orders[1].partyName, "桃园");
  EXPECT_EQ(orders[1].attach, "tom,3");
  EXPECT_THAT(sent(), IsEmpty()) << "the shop's own page reports a payment";
}

TEST_F(Recharge, withoutAShopTheServerHearsAtOnceAndAnOpenPanelFollows) {
  open(VIP);
  ASSERT_TRUE(comes("btn_chongzhihbutton"));
  stage.pass(500ms);
  EXPECT_EQ(textOf("lb_bar"), "0/100");
  sent();
  tapOn("btn_chongzhihbutton");
  EXPECT_THAT(sent(), ElementsAre(StartsWith("20 0A")));
  // Longer than the pause that swallows a quick second tap, so what holds this one back is the
  // unanswered order.
  stage.pass(1100ms);
  tapOn("btn_chongzhihbutton");
  EXPECT_THAT(sent(), IsEmpty()) << "it is still on its way";

  msg::PropertiesResMsg news;
  news.set_type(AwardShowType::None);
  news.set_yuanbao(300);
  news.set_payamount(300);
  news.set_viplevel(1);
  answer(news);
  stage.step();
  EXPECT_EQ(textOf("lb_nowLv"), "1");
  // Level 1 begins at 100 and level 2 at 500: he has 300 - 100 = 200 of 500 - 100 = 400, and 500 -
  // 300 = 200 are still to pay.
  EXPECT_EQ(textOf("lb_bar"), "200/400");
  EXPECT_EQ(textOf("lb_noteLevelUp"), "再充值200元宝，即可成为VIP2");

  const auto reply = [this](int64_t order) {
    msg::PayResMsg credited;
    credited.set_orderid(order);
    answer(credited);
    stage.step();
  };
  reply(0);
  EXPECT_TRUE(reads("这里没有接入支付，不会扣款。"));
}

TEST_F(Recharge, theBarLeadsToTheNextLevel) {
  open(VIP);
  ASSERT_TRUE(comes("lb_bar"));
  EXPECT_FALSE(sees("btn_dxczbutton")) << "no text message pays";
  EXPECT_FALSE(sees("lb_t4")) << "no activity has the gifts that the chest would lead to";
  struct Case {
    int level, paid;
    const char *bar, *note;
  };
  // The bar counts from where the present level begins, and not below 0: level 5 begins at 5000,
  // so 100 paid shows 0, while 10000 - 100 = 9900 are missing. After level 10 nothing follows, so
  // there is neither a second number nor a note.
  for (const auto& [level, paid, bar, note] :
       {Case{0, 150, "150/100", "再充值0元宝，即可成为VIP1"},    // the server has not raised him yet
        Case{5, 100, "0/5000", "再充值9900元宝，即可成为VIP6"},  // a trial
        Case{10, 200500, "500", nullptr}}) {
    model<UserModel>().userVo.vipLevel = level;
    model<UserModel>().userVo.payAmount = paid;
    emit(UserBaseDataChange{});
    EXPECT_EQ(textOf("lb_bar"), bar);
    EXPECT_EQ(sees("lb_noteLevelUp"), note != nullptr);
    // note may be null, and a string must not be compared with a null pointer.
    EXPECT_TRUE(!note || textOf("lb_noteLevelUp") == note) << textOf("lb_noteLevelUp");
  }
}

TEST_F(Recharge, theLevelLastLookedAtIsThereAgain) {
  const auto look = [this] {
    open(VIP);
    EXPECT_TRUE(comes("lb_txt"));
    stage.pass(500ms);
    return textOf("lb_txt");
  };
  EXPECT_EQ(look(), "1");
  const Point words = middle(*find("con_2"));  // a finger on the privileges turns to the next level, too
  press(words);
  for (int step = 1; step <= 5; ++step) {
    move(words + Point{-30.f * static_cast<float>(step), 0});
    stage.step();
  }
  lift(words + Point{-150, 0});
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_txt"), "2");
  tapOn("btn_youjtbutton");
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_txt"), "3");
  tapOn("btn_zuojtbutton");
  stage.pass(1s);
  EXPECT_EQ(textOf("lb_txt"), "2");
  close(VIP);
  EXPECT_EQ(look(), "2");
}

TEST_F(Recharge, theGiftIsClaimedOnceAndItsPanelGoes) {
  tellFirstRecharge("0");
  open(FIRST_RECHARGE_GIFT);
  ASSERT_TRUE(comes("btn_qwczbutton"));
  stage.pass(500ms);
  EXPECT_FALSE(sees("btn_lqjlbutton"));
  tellFirstRecharge("1");
  sent();
  tapOn("btn_lqjlbutton");
  // The button is still in reach until the server answers, yet a second tap must not claim again.
  tapOn("btn_lqjlbutton");
  EXPECT_THAT(sent(), ElementsAre("3 08 30 10 C6 D9 CC 09"));
  tellFirstRecharge("2");
  EXPECT_FALSE(isOpen(FIRST_RECHARGE_GIFT));
}
