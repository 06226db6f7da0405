/*
 * Drives the farm, the gem store, the mystical store and the reputation levels with server
 * messages and a clock that the test moves by hand. The fixture makes the wall clock read its own
 * field now. Tests then either call pass, which moves that field and emits TimeUpdate, or set the
 * time directly. The mystical store also keeps data in a saved variable, which has to be cleared
 * so that one test does not remember the goods of another.
 */
#include "engine/platform/Time.h"
#include "game/core/Countdowns.h"
#include "game/core/Format.h"
#include "game/core/ServerTime.h"
#include "game/core/Settings.h"
#include "game/economy/MysticalStoreModel.h"
#include "game/economy/ProduceModel.h"
#include "game/economy/ProductInfo.h"
#include "game/economy/ReputationLvVo.h"
#include "game/economy/StoreModel.h"
#include "game/economy/StoreProcessInfo.h"
#include "game/player/UserModel.h"
#include "game/training/DiGongModel.h"
#include "proto/Buildings.h"
#include "proto/home.pb.h"
#include "proto/store.pb.h"
#include "tests/subjects/Playing.h"

using namespace testing;

namespace {

class EconomyTest : public Playing {
 protected:
  EconomyTest() {
    // The clock reads now through this, so the destructor has to take the function away before the
    // fixture is gone.
    driveWallClock([this] { return now; });
    setServerTime(now);
  }
  ~EconomyTest() override {
    driveWallClock({});
    saveVar("mysticalStoreData", nullptr);
  }

  // Takes seconds, while now counts milliseconds. Without the TimeUpdate, models that wait for the
  // event would not notice that time has passed.
  void pass(int64_t seconds) {
    now += seconds * 1000;
    emit(TimeUpdate{});
  }

  static msg::MysticalStoreResMsg goods(const std::vector<int>& ids) {
    msg::MysticalStoreResMsg goods;
    for (const int id : ids) {
      msg::MysticalStoreItem& item = *goods.add_list();
      // The item is already in the list here, so the size less one is its index, and the first
      // gets position 0.
      item.set_position(goods.list_size() - 1);
      item.set_itemid(id);
    }
    goods.set_seconds(HOUR);
    return goods;
  }

  int64_t now = 1'000'000'000;
  MysticalStoreModel& mystical = model<MysticalStoreModel>();
};

}  // namespace

TEST_F(EconomyTest, theFarmCanBeHarvestedInSteps) {
  using State = ProductVo::State;
  note<ProductStateChange>();
  const ProductInfo& crop = *table<ProductInfo>().find(ProductVo::FARM_PRODUCT);
  msg::BuildingResMsg farm;
  farm.set_itemid(Building::Anima);
  farm.set_productid(crop.id);
  farm.set_level(2);
  farm.set_producetime(now);
  handle(farm);
  const ProduceModel& city = model<ProduceModel>();
  // This reference is used again after the second message, so the model has to update the product
  // in place and not replace it.
  const ProductVo& running = *city.getCurrentProduct(Building::Anima);
  EXPECT_EQ(running.state(), State::Producing);
  // The amounts are indexed from zero, so level 2 reads productNum[1].
  EXPECT_EQ(city.getCurrentProductNum(crop.id, Building::Anima), crop.productNum[1]);
  // At exactly timeUnit seconds one change has been heard. The second one, and with it the state
  // Ready, takes one second more.
  pass(crop.timeUnit);
  EXPECT_EQ(heard.size(), 1);
  pass(1);
  EXPECT_EQ(heard.size(), 2);
  EXPECT_EQ(running.state(), State::Ready);
  EXPECT_EQ(running.nongTianEndTime() - running.produceStartTime, crop.timeLimit * 1000LL);

  farm.set_producetime(0);
  // No production time means an idle building, and a level far too high gives the lock level 0.
  farm.set_level(1000);
  handle(farm);
  EXPECT_EQ(running.state(), State::Idle);
  EXPECT_EQ(city.getCurrentLockLevel(Building::Anima), 0);
}

TEST_F(EconomyTest, theStoreSellsMoreTheDeeperThePlayerHasCome) {
  StoreModel& store = model<StoreModel>();
  EXPECT_EQ(store.selectable(), 0);
  EXPECT_EQ(store.getGemsByPosition().size(), 6);
  const StoreProcessInfo& third = *table<StoreProcessInfo>().find(3);
  // Reaching the process of row 3 exactly is enough to open it.
  model<DiGongModel>().passLevel = third.process;
  EXPECT_EQ(store.selectable(), 2);
  EXPECT_GT(store.getGemsByPosition().size(), 6);
  // One chosen level narrows the gems to six again, and its protecting item comes from the row
  // below: 3 is chosen, row 2 is read.
  store.selectedXing = 3;
  EXPECT_EQ(store.getGemsByPosition().size(), 6);
  EXPECT_EQ(store.getProtectItem().at(0)->name, table<StoreProcessInfo>().find(2)->protectItem);
}

TEST_F(EconomyTest, newGoodsPushTheOldOnesOn) {
  const std::vector<int> seen = {11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22};
  // Puts ids in front of the old goods and cuts the result to twelve places: {1, 2} gives 1, 2, 11
  // to 20, and 21 and 22 drop out.
  const auto followedBySeen = [&](std::vector<int> ids) {
    ids.insert(ids.end(), seen.begin(), seen.end());
    ids.resize(12);
    return ids;
  };
  // The last of these, 11, was among the old goods too, yet it is expected to be new like the
  // rest, since the old list does not simply go on behind the others.
  const std::vector<int> others = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 23, 11};
  const std::pair<std::vector<int>, std::vector<int>> changes[] = {
      {followedBySeen({1, 2}), {1, 2}}, {others, others}, {seen, {}}};
  for (const auto& [ids, news] : changes) {
    handle(goods(seen));
    EXPECT_TRUE(mystical.isXin());
    // remember keeps the goods to compare with, and seen takes the announcement back. Both have to
    // happen before the next goods arrive.
    mystical.remember();
    mystical.seen();
    EXPECT_FALSE(mystical.isXin());
    handle(goods(ids));
    std::vector<int> fresh;
    for (const MysticalStoreItemVo& item : mystical.itemV)
      if (item.isXin) fresh.push_back(item.id);
    EXPECT_EQ(fresh, news);
    // Both the list and the saved copy are emptied, or the next round would be compared with the
    // goods of this one.
    mystical.itemV = {};
    saveVar("mysticalStoreData", nullptr);
  }
}

TEST_F(EconomyTest, goodsThatChangeWhileNobodyLooksAreAnnounced) {
  handle(goods({1}));
  mystical.seen();
  // The goods are still quiet after 3601 seconds, and the next second announces them.
  pass(3601);
  EXPECT_FALSE(mystical.isXin());
  pass(1);
  EXPECT_TRUE(mystical.isXin());
}

TEST_F(EconomyTest, theStoreRemembersWhenTheNextGoodsCome) {
  handle(goods({1}));
  for (const int64_t minutes : {0, 30, 59}) {
    const int64_t hour = getTimerFromStr("2013/10/21/13/0");
    // At 13:00, 13:30 and 13:59, each with 999 milliseconds on top, the saved time is the full
    // hour that follows, 14:00.
    setServerTime(now = hour + minutes * MINUTE + 999);
    mystical.remember();
    EXPECT_EQ(savedVar("mysticalStoreData").back(), hour + HOUR) << minutes;
  }
}

TEST_F(EconomyTest, placesThatDoNotExistAreLeftOut) {
  msg::MysticalStoreResMsg wrong = goods({1});
  // The places run from 0 to 11, so these are the nearest wrong ones on either side. Were either
  // accepted, isXin would be true.
  for (const int position : {-1, 12}) {
    wrong.mutable_list(0)->set_position(position);
    handle(wrong);
  }
  EXPECT_FALSE(mystical.isXin());
}

TEST_F(EconomyTest, reputationOpensLevelByLevel) {
  model<UserModel>().userVo.prestigeLevel = 2;
  const auto levels = getReputationLvs();
  // The player's own level, 2, is the last index that is open.
  EXPECT_TRUE(levels[2].isOpen);
  EXPECT_FALSE(levels[3].isOpen);
  EXPECT_EQ(levels[1].itemAwardType, ReputationLvVo::Award::Fabao);
  EXPECT_EQ(levels[0].itemAwardType, ReputationLvVo::Award::None);
}
