/*
 * Checks the prices of the shipped tables against each other by bringing coins, gold and pieces to
 * a common measure. yieldForGold and bestForGold tell what gold brings in a building, inCoins
 * turns gold into coins by that, and elsewhere() uses both to find what an offer costs at another
 * source. faultOf compares an offer of the mystical store with that source and with its
 * neighbours; the tests run it over the real rows and over made-up ones. Further tests hold gifts,
 * lucky bags, the military office and the treasury to limits of their own. The fixture has to
 * choose the assets folder before a table is read.
 */
#include <gmock/gmock.h>

#include <limits>

#include "engine/platform/Files.h"
#include "game/award/AwardItemInfo.h"
#include "game/economy/BuildingInfo.h"
#include "game/economy/ProductInfo.h"
#include "game/economy/StoreItemInfo.h"
#include "game/games/TreasuryLvInfo.h"
#include "game/item/GemstoneGrowInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/ActivityGifts.h"
#include "proto/Awards.h"
#include "proto/Buildings.h"
#include "proto/Items.h"
#include "proto/Souls.h"
#include "server/activity/ActivityRow.h"
#include "server/item/Gems.h"
#include "server/welfare/Gifts.h"
#include "tests/server/MysticalPrices.h"

// Whoever pays somewhere should not find later that he got a fifth of what the next door sells.

using namespace testing;

namespace {

constexpr int LEVELS = 10;  // of a building
// Larger than any real price: min() replaces it by the first source found, and an offer compared
// with it passes.
constexpr double NOWHERE = std::numeric_limits<double>::max();

// Gives 0 for gems and talismans, which have an itemType, and for names that getItemByName does
// not find. Callers take 0 as having no kind.
int kindOf(const MysticalStoreItemInfo& goods) {
  const AwardItemInfo* kind = goods.itemType ? nullptr : getItemByName(goods.name);
  return kind ? kind->awardType : 0;
}

// ---- Prices in coins, for a player whose city has that level

int buildingFor(int kind) {
  const std::map<int, int> buildings = {{AwardKind::Coin, Building::Coin},
                                        {AwardKind::Merit, Building::Merit},
                                        {AwardKind::Peach, Building::BookFragments},
                                        {AwardKind::StrengthenStone, Building::StrengthenStones}};
  const auto building = buildings.find(kind);
  return building == buildings.end() ? 0 : building->second;
}

// What a work that is finished at once brings for each gold.
double yieldForGold(int product, int level) {
  const ProductInfo& work = *table<ProductInfo>().find(product);
  // Levels count from 1, the list from 0. The factor 1.0 keeps the fraction, and int64_t widens
  // the time before it is multiplied, so that the product can't overflow an int.
  return 1.0 * work.productNum.at(level - 1) / priceToFinish(work.timeLimit * int64_t{1000});
}

double bestForGold(int building, int level) {
  double best = 0;
  for (const int product : table<BuildingInfo>().find(building)->productId)
    best = std::max(best, yieldForGold(product, level));
  return best;
}

// If the best coin work gives 500 coins for each gold at this level, 20 gold and 1,000 coins make
// 11,000 coins.
double inCoins(double coins, double gold, int level) {
  return coins + gold * bestForGold(Building::Coin, level);
}

double priceOf(const MysticalStoreItemInfo& goods, int level) {
  return inCoins(goods.coinCost, goods.coinCost ? 0 : goods.ybCost, level);
}

// The cheapest piece in the mystical store.
double pieceThere(int kind, int level) {
  double cheapest = NOWHERE;
  for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>())
    if (kindOf(goods) == kind) cheapest = std::min(cheapest, priceOf(goods, level) / goods.number);
  return cheapest;
}

// With patience: most balls of a training are half full by the end.
double soulElsewhere(int kind) {
  constexpr int TIMES = 3;
  const int blue = TrainingPrice::BlueSouls,
            purple = TrainingPrice::PurpleSouls + TIMES * TrainingPrice::SoulsAgain;
  // Everything but blue souls is priced as purple here, so callers must ask for these two kinds
  // alone.
  return kind == AwardKind::BlueSoul ? blue / 40. : purple / 60.;
}

double talismanInStore(int quality, int level) {
  double cheapest = NOWHERE;
  for (const StoreItemInfo& item : table<StoreItemInfo>())
    if (item.type == ItemType::Talisman && table<TalismanInfo>().find(item.ids)->quality == quality)
      cheapest = std::min(cheapest, static_cast<CostType>(item.costType) == CostType::Coin
                                        ? item.cost
                                        : inCoins(0, item.cost, level));
  return cheapest;
}

// Plain ones are there for coins.
double gemInStore(int quality, int level) {
  constexpr int PLAIN = 2;
  double cheapest = NOWHERE;
  for (const StoreItemInfo& item : table<StoreItemInfo>()) {
    const bool isForCoins = static_cast<CostType>(item.costType) == CostType::Coin;
    // Prices that are not in coins are counted in Piece2 here, and not in gold as in
    // talismanInStore.
    const double price = isForCoins ? item.cost : item.cost * pieceThere(AwardKind::Piece2, level);
    if ((item.type == StoreItemInfo::GEM_OF_COLOUR && quality == PLAIN) ||
        (item.type == StoreItemInfo::GEM && table<GemstoneInfo>().find(item.ids)->quality == quality))
      cheapest = std::min(cheapest, price);
  }
  return cheapest;
}

double trainedGem(const MysticalStoreItemInfo& goods, int level) {
  constexpr double FRAGMENTS = TrainingPrice::GemFragments, EXP = 13.5;  // that they bring
  double price = gemInStore(goods.quality, level);
  // A gem of level 3 pays for the steps from 1 and from 2, a gem of level 1 for none. Each step
  // takes its exp divided by EXP in batches of FRAGMENTS pieces: 27 exp are two batches.
  for (int reached = 1; reached < goods.level; ++reached)
    price +=
        getGemstoneGrow(reached, goods.quality)->exp / EXP * FRAGMENTS * pieceThere(AwardKind::Piece1, level);
  return price;
}

// All of an offer, bought where else it is always to be had.
double elsewhere(const MysticalStoreItemInfo& goods, int level) {
  const int kind = kindOf(goods);
  if (goods.itemType == ItemType::Talisman) return talismanInStore(goods.quality, level);
  if (goods.itemType == ItemType::Gem) return trainedGem(goods, level);
  if (kind == AwardKind::BlueSoul || kind == AwardKind::PurpleSoul) return goods.number * soulElsewhere(kind);
  if (kind == AwardKind::Piece2)
    return goods.number * talismanInStore(1, level) / materialsOfTalisman(1).essence;
  // Whose city has grown gets more there, and sees it. For coins it sells nothing.
  const int building = goods.coinCost ? 0 : buildingFor(kind);
  // The gold is what the pieces cost in a city of level 1, but it is turned into coins at the
  // given level. If a work brings 4 pieces for each gold, 200 pieces are 50 gold. Without a
  // building there is nothing to compare with, and the offer passes.
  return building ? inCoins(0, goods.number / bestForGold(building, 1), level) : NOWHERE;
}

// Why nobody should buy it, or nothing.
std::string faultOf(const MysticalStoreItemInfo& goods) {
  constexpr int SHOWN = 10'000;  // coins are told in so many
  if (goods.coinCost % SHOWN) return "costs more than the store says";
  if (kindOf(goods) == AwardKind::Gold) return "sells gold";
  // At each level an offer must be at least 5 percent cheaper than elsewhere: against 10,000 coins
  // it may cost 9,500.
  for (int level = 1; level <= LEVELS; ++level)
    if (priceOf(goods, level) > .95 * elsewhere(goods, level))
      return "costs " + std::to_string(priceOf(goods, level)) + " coins, elsewhere " +
             std::to_string(elsewhere(goods, level));
  for (const MysticalStoreItemInfo& other : table<MysticalStoreItemInfo>()) {
    // Kind 0 is left out, or else unlike gems and talismans would be compared.
    if (kindOf(goods) && kindOf(other) == kindOf(goods) && unitPrice(goods) > 2 * unitPrice(other))
      return "costs twice as much as the same beside it";
    const bool isLess = other.name == goods.name && other.quality <= goods.quality &&
                        other.level == goods.level && other.number < goods.number &&
                        !other.coinCost == !goods.coinCost;
    // Level 1 is enough, since both prices are in the same currency and the value of gold changes
    // both alike.
    if (isLess && priceOf(goods, 1) / goods.number > priceOf(other, 1) / other.number)
      return "is dearer than the smaller amount";
  }
  return "";
}

// In gold, when each piece of it is bought in the mystical store.
double worthThere(const Reward& reward) {
  double worth = 0;
  for (const auto& [kind, count] : amountsOf(reward)) {
    // Gold starts at its own value, so that after the division below a piece of gold counts as 1.
    double piece = kind == AwardKind::Gold ? coinsForGold() : NOWHERE;
    for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>())
      if (kindOf(goods) == kind) piece = std::min(piece, unitPrice(goods));
    worth += count * piece / coinsForGold();
  }
  return worth;
}

// Takes the rest, such as quality and level, from the first row of the table, which therefore
// can't be empty.
MysticalStoreItemInfo offer(const char* name, int number, int coins, int gold) {
  MysticalStoreItemInfo goods = *table<MysticalStoreItemInfo>().begin();
  goods.name = name;
  goods.number = number;
  goods.coinCost = coins;
  goods.ybCost = gold;
  return goods;
}

class PricesTest : public Test {
 protected:
  PricesTest() { readFilesFrom({PROJECT_ROOT "/assets"}); }
};

}  // namespace

TEST_F(PricesTest, theMysticalStoreCheatsNobody) {
  for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>())
    EXPECT_EQ(faultOf(goods), "") << "tables/mstore2.tsv, row " << goods.id;
}

TEST_F(PricesTest, anOfferThatCheatsIsFound) {
  // 50,000 coins are about 167 for each of 300 souls, but 1,667 for each of 30.
  EXPECT_EQ(faultOf(offer("蓝魂", 300, 50'000, 0)), "");
  EXPECT_THAT(faultOf(offer("蓝魂", 30, 50'000, 0)), HasSubstr("elsewhere"));
  EXPECT_THAT(faultOf(offer("紫魂", 80, 0, 180)), HasSubstr("elsewhere"));
  EXPECT_THAT(faultOf(offer("功勋", 100, 0, 180)), HasSubstr("elsewhere"));
  EXPECT_THAT(faultOf(offer("兵书残卷", 10, 0, 30)), HasSubstr("elsewhere"));
  // For coins, elsewhere() has no price for these stones, so it is the comparison within the store
  // that finds 8,000 coins apiece.
  EXPECT_THAT(faultOf(offer("强化石", 5, 40'000, 0)), HasSubstr("twice"));
  EXPECT_THAT(faultOf(offer("元宝", 10, 10'000, 0)), HasSubstr("gold"));
  EXPECT_THAT(faultOf(offer("声望", 100, 55'000, 0)), HasSubstr("says"));
  EXPECT_THAT(faultOf(offer("声望", 200, 110'000, 0)), HasSubstr("smaller"));
}

TEST_F(PricesTest, giftsForGoldAreWorthMore) {
  // A gift whose contents are worth 100 gold may cost 95 at most.
  for (const GiftForGold& gift : GIFTS_FOR_GOLD)
    EXPECT_LE(gift.gold, .95 * worthThere({.purse = gift.contents})) << gift.name;
}

TEST_F(PricesTest, noLuckyBagIsNearlyEmpty) {
  double least = NOWHERE, most = 0;
  for (const int award : activityValues(LuckyBag::ROW)) {
    least = std::min(least, worthThere(rewardOf(award)));
    most = std::max(most, worthThere(rewardOf(award)));
  }
  EXPECT_GE(least, most / 10) << "tables/activeParam.tsv, row " << LuckyBag::ROW;
}

// Each takes longer than the one before, and its player comes less often.
TEST_F(PricesTest, inTheMilitaryOfficeLongWorkIsNoDearer) {
  const std::vector<int>& works = table<BuildingInfo>().find(Building::BookFragments)->productId;
  for (int level = 1; level <= LEVELS; ++level)
    for (size_t i = 1; i < works.size(); ++i) {
      const auto provisions = [&](int work) {
        const ProductInfo& info = *table<ProductInfo>().find(work);
        return 1.0 * info.cost.at(level - 1) / info.productNum.at(level - 1);
      };
      // Along the list the yield for gold may not fall and the provisions for a piece may not
      // rise; equal values pass.
      EXPECT_GE(yieldForGold(works[i], level), yieldForGold(works[i - 1], level)) << "level " << level;
      EXPECT_LE(provisions(works[i]), provisions(works[i - 1])) << "level " << level;
    }
}

// Nobody knows which he will turn. Of those for gold, all together are worth it.
TEST_F(PricesTest, eachCardOfTheTreasuryIsWorthItsPrice) {
  const auto worth = [](const ItemCount& card) {
    const int kind = card.id, building = buildingFor(kind);
    const double piece = kind == AwardKind::BlueSoul || kind == AwardKind::PurpleSoul ? soulElsewhere(kind)
                         : building ? inCoins(0, 1 / bestForGold(building, LEVELS), LEVELS)
                                    : pieceThere(kind, LEVELS);
    return card.count * piece;
  };
  for (const TreasuryLvInfo& house : table<TreasuryLvInfo>()) {
    double all = 0;
    for (const ItemCount& card : house.cards) {
      EXPECT_GE(worth(card), house.drawCoin) << "house " << house.level << ", kind " << card.id;
      all += worth(card);
    }
    // A blind turn brings the average card, and the price may be up to 1.3 times that: 13,000
    // coins where the cards are worth 10,000 on average.
    for (const int gold : house.yuanbao)
      EXPECT_LE(inCoins(0, gold, LEVELS), 1.3 * all / static_cast<double>(house.cards.size()))
          << "house " << house.level;
  }
}
