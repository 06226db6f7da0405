/*
 * Sells the goods of the store table and gives back magic weapons that the player has sold. Both
 * ways go through sell, which takes a delivery and a price and either completes the exchange or
 * leaves the player with his money. A successful purchase is answered with the buy-back list,
 * whichever way it went.
 */
#include <algorithm>

#include "game/economy/StoreItemInfo.h"
#include "game/item/GemstoneInfo.h"
#include "proto/Ask.h"
#include "proto/store.pb.h"
#include "server/Answers.h"
#include "server/Items.h"
#include "server/Rewards.h"

namespace {

constexpr int BUY_BACK_COST = 1000;                                    // coins
enum { BOUGHT_BACK = 3, TALISMAN = 4, GEM = 11, GEM_OF_COLOR = 999 };  // StoreItemInfo::type
enum { COINS = 1, GOLD = 2, ESSENCE = 3 };                             // StoreItemInfo::costType

void tellBuyBack(Session& session) {
  const std::vector<int>& sold = session.player.soldMagicWeapons;
  msg::StoreResMsg list;
  list.mutable_fblist()->Add(sold.begin(), sold.end());
  session.send(list);
}

const AnswersAsk buyBackList(Ask::BuyBackList,
                             [](Session& session, const msg::IntReqMsg&) { tellBuyBack(session); });

// What receive needs to hand over an item. A default one stands for goods that can't be delivered,
// and sell refuses it before payment.
struct Delivery {
  int type = 0;  // ItemType::…, 0 there is no such thing
  int row = 0;
};

// The plainest gem of a colour for a place of the talisman.
int gemOf(int color, int place) {
  // Colours count from 1, so colour 2 looks for "010". The first fitting row of the table wins,
  // and 0 means that there is none.
  constexpr const char* COLORS[] = {"100", "010", "001"};
  for (const GemstoneInfo& gem : table<GemstoneInfo>())
    if (color >= 1 && color <= 3 && gem.color == COLORS[color - 1] && gem.position == place) return gem.id;
  return 0;
}

// Place matters for GEM_OF_COLOR alone. If no gem fits, the case leaves the switch and ends in the
// empty delivery, like an unknown type.
Delivery deliveryOf(const StoreItemInfo& item, int place) {
  switch (item.type) {
    case ItemType::Weapon:
    case ItemType::Armor:
      return {item.type, 1};
    case TALISMAN:
      return {ItemType::Talisman, item.ids};
    case GEM:
      return {ItemType::Gem, item.ids};
    case GEM_OF_COLOR:
      if (const int gem = gemOf(item.ids, place)) return {ItemType::Gem, gem};
  }
  return {};
}

Purse priceOf(const StoreItemInfo& item) {
  switch (item.costType) {
    case COINS:
      return {.coin = item.cost};
    case GOLD:
      return {.gold = item.cost};
  }
  // Whatever isn't coins or gold is priced in gem essence.
  return {.gemEssence = item.cost};
}

// Whoever has no room left gets his money back.
bool sell(Session& session, const Delivery& delivery, const Purse& price) {
  // Payment comes before the item, so that a player who is short of money receives nothing.
  if (!delivery.type || !pay(session, price)) return false;
  if (receive(session, delivery.type, delivery.row)) return true;
  give(session, {.purse = price});
  return false;
}

void buyBack(Session& session, int row) {
  std::vector<int>& sold = session.player.soldMagicWeapons;
  const auto weapon = std::ranges::find(sold, row);
  // The weapon leaves the list after a successful sale alone, so a failed one can be tried again.
  // The iterator is kept across sell, which therefore must not change this list. Of several equal
  // rows one is erased.
  if (weapon == sold.end() || !sell(session, {ItemType::MagicWeapon, row}, {.coin = BUY_BACK_COST}))
    return session.refuse();
  sold.erase(weapon);
  tellBuyBack(session);
}

const AnswersAsk buyGoods(Ask::BuyGoods, [](Session& session, const msg::IntReqMsg& ask) {
  // The second number decides how the first is read: as the row of a sold weapon with BOUGHT_BACK,
  // otherwise as the id of a store item. The third is the talisman's place for a gem of a colour.
  if (numberOf(ask, 1) == BOUGHT_BACK) return buyBack(session, numberOf(ask, 0));
  const StoreItemInfo* item = table<StoreItemInfo>().find(numberOf(ask, 0));
  if (!item || !sell(session, deliveryOf(*item, numberOf(ask, 2)), priceOf(*item))) return session.refuse();
  tellBuyBack(session);  // the store takes it for the end of the purchase
});

}  // namespace
