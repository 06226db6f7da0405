/*
 * Checks to whom, how often and for how long the client repeats a recharge that the server has not
 * yet credited. The fixture puts one confirmed order on its way; the tests then move the clock of
 * the stage, speak as the server and compare the raw frames that come out. The saved "orders"
 * carry an order from one start of the game to the next.
 */
#include "game/net/Recharge.h"

#include "game/core/Countdowns.h"
#include "game/core/Settings.h"
#include "tests/net/Online.h"

namespace {

class RechargeTest : public Online {
 protected:
  void SetUp() override {
    // Emptied before rememberOrders, or an order kept by another test would be told here as well.
    saveVar("orders", nullptr);
    rememberOrders();
    play();
    startSecondTick();
    confirmRecharge("token", 1LL << 40);
  }

  static std::string pingAt(int64_t time) {
    msg::PingResMsg ping;
    ping.set_time(time);
    return frame(ping);
  }
  const std::string ping = pingAt(1);
};

}  // namespace

TEST_F(RechargeTest, IsToldFourTimes) {
  constexpr auto ORDER = "00 14 0A 05 74 6F 6B 65 6E 10 80 80 80 80 80 20";
  EXPECT_EQ(hex(hear()).substr(18), ORDER) << "at once";
  stage.pass(6s);
  EXPECT_EQ(silence(), "");
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(hex(hear()).substr(18), ORDER);
    server.say(ping);  // it lives, and knows of no payment yet
    // The frame of the order has 6 + 16 = 22 bytes, so 8 bytes can only be the answer to the ping.
    EXPECT_EQ(hear().size(), 8);
    stage.pass(4s);
  }
  for (int i = 0; i < 6; ++i, stage.pass(10s)) {
    server.say(ping);
    EXPECT_EQ(hear().size(), 8);
  }
}

TEST_F(RechargeTest, EndsWithTheConfirmation) {
  std::string told;
  tryRecharge("another", 2, [&told](std::optional<int> gold) { told += std::to_string(gold.value_or(0)); });
  hear();
  msg::PayResMsg credited;
  credited.set_orderid(1LL << 40);
  server.say(frame(credited));
  silence();
  stage.pass(8s);
  EXPECT_EQ(hex(hear()).substr(18), "00 14 0A 07 61 6E 6F 74 68 65 72 10 02") << "the other one goes on";
  // Crediting 2^40 does not call back for order 2. Its own confirmation comes twice below and
  // calls back once, or told would be "300300".
  EXPECT_EQ(told, "");
  credited.set_orderid(2);
  credited.set_itemnum(300);
  for (int i = 0; i < 2; ++i) server.say(frame(credited));
  silence();
  EXPECT_EQ(told, "300");
}

TEST_F(RechargeTest, IsToldAgainAfterABrokenConnection) {
  hear();
  server.hangUp();
  stage.pass(60s);
  play();
  stage.pass(8s);
  EXPECT_EQ(hex(hear()).substr(18, 5), "00 14");
}

TEST_F(RechargeTest, IsNotRememberedWhenNobodyHasPaid) {
  tryRecharge("free", 5);
  EXPECT_EQ(
      savedVar("orders", std::map<std::string, std::map<int64_t, std::string>>()).begin()->second.size(), 1);
}

TEST_F(RechargeTest, OutlastsTheGameForItsPlayer) {
  hear();
  // The models are forgotten first, so whatever is told afterwards comes from the saved orders.
  const auto startAnew = [this](const std::string& name) {
    forgetModels();
    server.hangUp();
    rememberOrders();
    Ticket ticket = tom();
    ticket.loginName = name;
    logIn(ticket);
    ASSERT_NE(hear(), "");
    server.say(playerInfo(0));
    silence();
    startSecondTick();
    stage.pass(8s);
  };
  startAnew("ann");
  EXPECT_EQ(silence(), "") << "it is not hers";
  startAnew("tom");
  EXPECT_EQ(hex(hear()).substr(18, 5), "00 14");

  msg::PayResMsg credited;
  credited.set_orderid(1LL << 40);
  server.say(frame(credited));
  silence();
  startAnew("tom");
  EXPECT_EQ(silence(), "");
}
