/*
 * A client buys and sells in the stores of a server whose clock stands still, so the hourly goods
 * are out of date only when a test dates them back. Each test describes a player as JSON, with his
 * purse, functions, palace or store, sends requests and reads the replies in order. A purchase is
 * judged by the coins told in PropertiesResMsg, by the item that follows or by a refusal. Where a
 * refusal should have another reason than money, the purse is well filled.
 */
#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Items.h"
#include "proto/Refusal.h"
#include "proto/campaign.pb.h"
#include "proto/item.pb.h"
#include "proto/store.pb.h"
#include "tests/server/Playing.h"
#include "tests/server/StandingClock.h"

using namespace testing;

namespace {

constexpr int PALACE = 39, MYSTICAL_STORE = 18;  // functions of the main screen

class StoreTest : protected StandingClock, public Playing {
 protected:
  // This is 500000 hours of 3600000 milliseconds exactly, the first moment of an hour.
  StoreTest() : StandingClock(1'800'000'000'000) {}  // its goods change with the hour

  // Places must run from 0 without gaps. Each call adds the sold ones to sold, which is not
  // emptied in between.
  std::vector<int> goods() {
    ask(Ask::MysticalGoods, {});
    const auto told = tom.hear<msg::MysticalStoreResMsg>();
    std::vector<int> ids;
    for (const msg::MysticalStoreItem& item : told->list()) {
      EXPECT_EQ(item.position(), ids.size());
      ids.push_back(item.itemid());
      if (item.issold()) sold.push_back(item.position());
    }
    return ids;
  }
  static json offer(int goods, const json& thing = json::object()) {
    return {{"goods", goods}, {"thing", thing}};
  }
  // The store with these in front, and nothing that a test asks for behind them.
  static json store(std::vector<json> offers, int64_t hoursAgo = 0) {
    while (offers.size() < 12) offers.push_back(offer(static_cast<int>(offers.size()) + 1));
    // An hour in the past makes the goods out of date. The offers that fill up get their place
    // plus one as number, so two given ones are followed by 3 to 12.
    return {{"hour", wallClock() / HOUR - hoursAgo}, {"offers", offers}};
  }

  std::vector<int> sold;  // places
};

}  // namespace

TEST_F(StoreTest, sellsForWhatItSays) {
  play({{"purse", {{"coin", 55000}}}, {"functions", {PALACE}}});
  EXPECT_EQ(tom.hear<msg::TempleResMsg>()->passlevel(), 1) << "it opens the store's goods";
  ask(Ask::BuyGoods, {1, ItemType::Weapon});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -5000);
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemtype(), ItemType::Weapon);
  // 50000 coins are left before this gem, and the next weapon for 5000 is refused, so the gem
  // costs more than 45000.
  ask(Ask::BuyGoods, {3, 999, 2});
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), 4) << "a red gem for the second place";
  ask(Ask::BuyGoods, {1, ItemType::Weapon});
  EXPECT_TRUE(refused()) << "the money is spent";
}

TEST_F(StoreTest, sellsNothingThatThePalaceStillHides) {
  play({{"purse", {{"coin", 1'000'000}, {"gemEssence", 1000}}},
        {"functions", {PALACE}},
        {"palace", {{"floor", 5}}}});
  // On floor 5 these stay hidden, among them places 3 and 9 for a gem and a request without a
  // place. The last purchase shows that other goods are sold.
  const std::vector<int> threeHoles = {10, ItemType::Talisman}, gemForThird = {22, 11};
  for (const std::vector<int>& hidden : {threeHoles, gemForThird, {3, 999, 3}, {3, 999, 9}, {3, 999}}) {
    ask(Ask::BuyGoods, hidden);
    EXPECT_TRUE(refused()) << hidden[0];
  }
  ask(Ask::BuyGoods, {9, ItemType::Talisman});
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), 1);
}

TEST_F(StoreTest, sellsNoGemsBeforeThePalaceOpens) {
  // Floor 6 is not enough when the palace function is missing.
  play({{"purse", {{"coin", 1'000'000}}}, {"functions", json::array()}, {"palace", {{"floor", 6}}}});
  ask(Ask::BuyGoods, {3, 999, 1});
  EXPECT_TRUE(refused());
}

TEST_F(StoreTest, takesNoMoneyForWhatFindsNoRoom) {
  std::vector<json> gems(BagSize::Gem, {{"type", ItemType::Gem}, {"row", 1}});
  play({{"purse", {{"coin", 1'000'000}}},
        {"functions", {PALACE, MYSTICAL_STORE}},
        {"items", gems},
        {"mysticalStore", store({offer(29, {{"type", ItemType::Gem}, {"row", 2}})})}});
  ask(Ask::BuyGoods, {3, 999, 1});
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::GemBagFull);
  ask(Ask::BuyMysticalGoods, {0});
  EXPECT_EQ(tom.hear<msg::ErrorResMsg>()->errorcode(), Refusal::GemBagFull);
  // Had a refused purchase taken money, its PropertiesResMsg would be heard here in place of the
  // weapon's.
  ask(Ask::BuyGoods, {1, ItemType::Weapon});
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->coin(), -5000) << "the first that is paid";
}

// A harvest may have filled the granary since the client looked.
TEST_F(StoreTest, sellsNoProvisionsThatFindNoRoom) {
  constexpr int PROVISIONS = 22, SOLDIERS_GIFT = 1;
  // There is room for 499 more anima. A portion that does not fit is refused by the store, the
  // board and the gift alike, not cut down.
  play({{"purse", {{"coin", 1'000'000}, {"gold", 1000}, {"anima", MOST_ANIMA - 499}}},
        {"mysticalStore", store({offer(PROVISIONS)})},
        {"boardGame", {{"goods", {PROVISIONS}}}}});
  ask(Ask::BuyMysticalGoods, {0});
  EXPECT_TRUE(refused());
  ask(Ask::BoardGame, {BoardAction::BuyGoods, 0, PROVISIONS});
  EXPECT_TRUE(refused());
  ask(Ask::TakeGift, {GiftType::ForGold, SOLDIERS_GIFT});
  EXPECT_TRUE(refused());
}

TEST_F(StoreTest, givesSoldMagicWeaponsBack) {
  play({{"purse", {{"coin", 5000}}}, {"soldMagicWeapons", {1, 4}}});
  ask(Ask::BuyBackList, {});
  EXPECT_THAT(tom.hear<msg::StoreResMsg>()->fblist(), ElementsAre(1, 4));
  ask(Ask::BuyGoods, {4, 3});
  EXPECT_THAT(tom.hear<msg::StoreResMsg>()->fblist(), ElementsAre(1));
  // The same request fails now, as 4 has left the list.
  ask(Ask::BuyGoods, {4, 3});
  EXPECT_TRUE(refused());
}

TEST_F(StoreTest, takesMagicWeaponsForNineTenthsOfTheirMerit) {
  play({{"items",
         {{{"id", 1},
           {"type", ItemType::MagicWeapon},
           {"row", 4},
           {"level", 3},
           {"container", Bag::Equip}}}}});
  msg::MagicStageReqMsg sale;
  sale.set_signalid(1);
  sale.set_msgtype(MagicAction::Sell);
  tom.send(sale);
  EXPECT_THAT(tom.hear<msg::StoreResMsg>()->fblist(), ElementsAre(4)) << "at once";
  // 31 * 9 / 10 is 27.9, rounded down.
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->minstone(), 27) << "of 31";
}

TEST_F(StoreTest, theMysticalStoreHasOneOfEach) {
  play({{"purse", {{"coin", 10'000'000}, {"gold", 10'000}}}});
  const std::vector<int> ids = goods();
  EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), 12);
  ask(Ask::BuyMysticalGoods, {5});
  EXPECT_EQ(tom.hear<msg::MysticalStoreResMsg>()->list(5).issold(), 1);
  ask(Ask::BuyMysticalGoods, {5});
  EXPECT_TRUE(refused());
  // Twelve goods have places 0 to 11, so 12 is the first beyond them.
  ask(Ask::BuyMysticalGoods, {12});
  EXPECT_TRUE(refused());
}

TEST_F(StoreTest, aFewNewMysticalGoodsComeEachHour) {
  json before = store({offer(21), offer(22)}, 2);
  before["offers"][1]["isSold"] = true;
  play({{"mysticalStore", before}, {"purse", {{"gold", 1000}}}});
  const std::vector<int> ids = goods();
  // Six new goods stand in front. The first six old ones move from places 0 to 5 to places 6 to
  // 11, the other six drop out, and 22, sold at place 1, is now at 7.
  EXPECT_EQ(std::vector(ids.begin() + 6, ids.end()), (std::vector{21, 22, 3, 4, 5, 6}));
  EXPECT_THAT(sold, ElementsAre(7)) << "the stamp moves with it";
  EXPECT_EQ(goods(), ids) << "until the next hour";
  ask(Ask::RefreshMysticalGoods, {});
  // This reply has to be taken out first, or goods() would read it instead of its own.
  tom.hear<msg::MysticalStoreResMsg>();
  for (const int id : goods()) EXPECT_FALSE(std::ranges::count(ids, id)) << "gold brings other ones";
}

TEST_F(StoreTest, mysticalGoodsAreWhatTheyShow) {
  const json gem = {{"type", ItemType::Gem}, {"row", 5}, {"level", 3}};
  const json talisman = {{"type", ItemType::Talisman}, {"row", 4}};
  play({{"purse", {{"coin", 10'000'000}, {"gold", 10'000}}},
        {"mysticalStore", store({offer(31, gem), offer(37, talisman), offer(25), offer(26)})}});
  ask(Ask::MysticalGoods, {});
  const auto things = tom.hear<msg::StoreDescResMsg>();
  ASSERT_EQ(things->jewels_size(), 1);
  EXPECT_EQ(things->jewels(0).level(), 3);
  ASSERT_EQ(things->proitems_size(), 1);
  EXPECT_EQ(things->proitems(0).position(), 1);
  EXPECT_TRUE(tom.hear<msg::MysticalStoreResMsg>()) << "after what it is shown with";

  ask(Ask::BuyMysticalGoods, {0});
  EXPECT_EQ(tom.hear<msg::JewelDescListResMsg>()->jewel(0).level(), 3);
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemid(), 5);
  ask(Ask::BuyMysticalGoods, {1});
  EXPECT_EQ(tom.hear<msg::ItemInfoResMsg>()->itemtype(), ItemType::Talisman);
  ask(Ask::BuyMysticalGoods, {2});
  // The first of two such messages is dropped; the fragments come in the second.
  tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->piece1(), 600) << "fragments of gems";
  ask(Ask::BuyMysticalGoods, {3});
  tom.hear<msg::PropertiesResMsg>();
  EXPECT_EQ(tom.hear<msg::PropertiesResMsg>()->piece2(), 200) << "and their essence";
}
