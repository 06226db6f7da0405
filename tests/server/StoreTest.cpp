#include "proto/Ask.h"
#include "proto/item.pb.h"
#include "proto/store.pb.h"
#include "tests/server/Playing.h"

using testing::ElementsAre;

using StoreTest = Playing;

TEST_F(StoreTest, sellsForWhatItSays) {
  play({{"purse", {{"coin", 55000}}}});
  ask(Ask::BuyGoods, {1, ItemType::Weapon});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -5000);
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemtype(), ItemType::Weapon);
  ask(Ask::BuyGoods, {3, 999, 2});
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), 4) << "a red gem for the second place";
  ask(Ask::BuyGoods, {1, ItemType::Weapon});
  EXPECT_TRUE(refused()) << "the money is spent";
}

TEST_F(StoreTest, givesSoldMagicWeaponsBack) {
  play({{"purse", {{"coin", 5000}}}, {"soldMagicWeapons", {1, 4}}});
  ask(Ask::BuyBackList, {});
  EXPECT_THAT(tom.hear<msg::StoreResMsg>()->fblist(), ElementsAre(1, 4));
  ask(Ask::BuyGoods, {4, 3});
  EXPECT_THAT(tom.hear<msg::StoreResMsg>()->fblist(), ElementsAre(1));
  ask(Ask::BuyGoods, {4, 3});
  EXPECT_TRUE(refused());
}

TEST_F(StoreTest, theMysticalStoreHasOneOfEach) {
  play({{"purse", {{"coin", 10'000'000}, {"gold", 10'000}}}});
  ask(Ask::MysticalGoods, {});
  const auto goods = tom.hear<msg::MysticalStoreResMsg>();
  EXPECT_EQ(goods->list_size(), 12);
  ask(Ask::BuyMysticalGoods, {5});
  EXPECT_EQ(tom.hear<msg::MysticalStoreResMsg>()->list(5).issold(), 1);
  ask(Ask::BuyMysticalGoods, {5});
  EXPECT_TRUE(refused());
  ask(Ask::BuyMysticalGoods, {12});
  EXPECT_TRUE(refused());
}
