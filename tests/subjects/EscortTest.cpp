/*
 * Feeds cart, timetable and gold mine messages to the escort models and checks what they keep and
 * announce. The fixture records DeliveryUpdate and DeliveryClose in heard, so a test can tell how
 * often the road has changed. Times are plain numbers chosen for easy sums, and the test that
 * needs a running clock drives it itself.
 */
#include "engine/platform/Time.h"
#include "game/core/ServerTime.h"
#include "game/escort/DeliveryModel.h"
#include "game/escort/GoldOreModel.h"
#include "game/player/VipInfo.h"
#include "game/player/VipModel.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/connection.pb.h"
#include "proto/road.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class EscortTest : public Playing {
 protected:
  EscortTest() { note<DeliveryUpdate, DeliveryClose>(); }

  static msg::OneTransResMsg cart(int64_t owner, int64_t start) {
    msg::OneTransResMsg cart;
    // The cart of owner 2 has the id 20. Closing a cart goes by this id, not by the owner's.
    cart.set_transid(owner * 10);
    cart.set_userid(owner);
    cart.set_createtime(start);
    return cart;
  }

  std::vector<int> deviations() const {
    std::vector<int> places;
    for (const auto& [owner, cart] : delivery.carts()) places.push_back(cart.deviation);
    return places;
  }

  DeliveryModel& delivery = model<DeliveryModel>();
};

}  // namespace

TEST_F(EscortTest, cartsOfOneMomentStandInARowAndStayThere) {
  // The second round sends the same carts again. They must neither be added twice nor change their
  // places, though each message is announced: two rounds of four make eight updates.
  for (int round = 0; round < 2; ++round)
    for (const int owner : {1, 2, 3, 4}) handle(cart(owner, 5000));
  // Each cart stands 200 beyond the one before, but the fourth stops at 450 instead of 600.
  EXPECT_THAT(deviations(), ElementsAre(0, 200, 400, 450));
  EXPECT_EQ(std::ranges::count(heard, "DeliveryUpdate"), 8);
}

TEST_F(EscortTest, cartsKeepTheirDistanceOnlyWhenTheyAreClose) {
  handle(cart(1, 5000));
  // Starting 5 later takes 50 off the usual 200. The third cart starts 25 after the second, which
  // is far enough for it to stand at 0.
  handle(cart(2, 5005));
  handle(cart(3, 5030));
  EXPECT_THAT(deviations(), ElementsAre(0, 150, 0));
}

TEST_F(EscortTest, cartsLeaveTheRoad) {
  handle(cart(1, 0));
  handle(cart(2, 100));
  heard.clear();
  msg::CloseTransResMsg gone;
  // One id comes twice and one belongs to no cart. Still one cart leaves and one event is heard.
  for (const int64_t id : {20, 20, 99}) gone.add_transid(id);
  handle(gone);
  EXPECT_THAT(heard, ElementsAre("DeliveryClose"));
  EXPECT_EQ(delivery.carts().size(), 1);
}

TEST_F(EscortTest, runsAtTwoTimesOfTheDay) {
  int64_t now = 100;
  driveWallClock([&now] { return now; });
  setServerTime(now);
  EXPECT_FALSE(delivery.isDelivery()) << "nobody has said when";
  msg::TheTimeResMsg times;
  // The times are 0, 100 and so on up to 800. The fifth to the eighth, counted from zero, are
  // start and end of two runs: 500 to 600 and 700 to 800. A start belongs to its run, an end does
  // not.
  for (int i = 0; i < 9; ++i) times.add_time(i * 100);
  handle(times);
  const std::pair<int64_t, bool> cases[] = {
      {499, false}, {500, true}, {600, false}, {700, true}, {800, false}};
  for (const auto& [time, isOpen] : cases) {
    now = time;
    EXPECT_EQ(delivery.isDelivery(), isOpen) << time;
  }
  // The clock reads a local variable, so it has to be released before the test returns.
  driveWallClock({});
}

TEST_F(EscortTest, theMinesTellWhoDigsWhere) {
  msg::IntResMsg overview;
  overview.set_msgtype(Told::GoldMine);
  // The texts are told apart by their order: the list of roles, the player's own index, then the
  // name.
  for (const char* text : {"3,1,0", "2", ""}) overview.add_strparams(text);
  handle(overview);
  GoldOreModel& mines = model<GoldOreModel>();
  EXPECT_THAT(mines.baseVo.roleList, ElementsAre(3, 1, 0));
  EXPECT_EQ(mines.baseVo.myIndex, 2);
  EXPECT_EQ(mines.baseVo.bundName, "无");

  model<VipModel>().addVipFunc(VipFunc::BuyGoldMine, 1);
  model<VipModel>().addVipFunc(VipFunc::GoldMine, 2);
  // The row for level 0 gives the daily number. One more was bought and two are used, so one less
  // than that number is left.
  EXPECT_EQ(mines.getSurplusNum(), table<VipInfo>().find(0)->goldMineTimes + 1 - 2);
}
