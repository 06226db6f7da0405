#include "game/net/Recharge.h"

#include "game/core/Countdowns.h"
#include "tests/net/Online.h"

namespace {

class RechargeTest : public Online {
 protected:
  void SetUp() override {
    play();
    startSecondTick();
    confirmRecharge("token", 1LL << 40);
  }
};

}  // namespace

TEST_F(RechargeTest, IsToldThreeTimes) {
  stage.pass(6s);
  EXPECT_EQ(silence(), "");
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(hex(hear()).substr(18), "00 14 0A 05 74 6F 6B 65 6E 10 80 80 80 80 80 20");
    EXPECT_EQ(silence(), "");
    stage.pass(4s);
  }
  stage.pass(60s);
  EXPECT_EQ(silence(), "");
}

TEST_F(RechargeTest, EndsWithTheConfirmation) {
  stage.pass(7s);
  EXPECT_NE(hear(), "");
  msg::PayResMsg credited;
  credited.set_orderid(1LL << 40);
  server.say(frame(credited));
  silence();
  stage.pass(60s);
  EXPECT_EQ(silence(), "");
}
