/*
 * Sells the goods of the ordinary store and lets a player buy back magic weapons that he sold. A
 * request for goods goes from the table row to a thing, then to the check whether this player may
 * have it, and last to the price and sellTo. Magic weapons branch off at the start, since they
 * come from the player's own list and not from the table.
 */
#include <algorithm>

#include "game/economy/StoreItemInfo.h"
#include "game/economy/StoreProcessInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/store.pb.h"
#include "server/Answers.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"

namespace {

const AnswersAsk buyBackList(Ask::BuyBackList,
                             [](Session& session, const msg::IntReqMsg&) { tellBuyBack(session); });

// Its type is 0 when there is no such thing.
Item thingOf(const StoreItemInfo& item, int place) {
  // place comes from the client and matters only for gems of a colour, where it picks the gem.
  switch (item.type) {
    case ItemType::Weapon:
    case ItemType::Armor:
      return {.type = item.type, .row = 0};  // it has its first level still to come
    case ItemType::Talisman:
      return {.type = ItemType::Talisman, .row = item.ids};
    case StoreItemInfo::GEM:
      return {.type = ItemType::Gem, .row = item.ids};
    case StoreItemInfo::GEM_OF_COLOUR:
      // Without such a gem this leaves the switch and returns the empty item, which buyGoods
      // refuses.
      if (const GemstoneInfo* gem = plainGem(item.ids, place)) return {.type = ItemType::Gem, .row = gem->id};
  }
  return {};
}

// Gems for a place of the talisman, and talismans with so many places, lie behind a floor of the underground
// palace.
int placeOf(const Item& thing) {
  if (const auto* gem = thing.type == ItemType::Gem ? table<GemstoneInfo>().find(thing.row) : nullptr)
    return gem->position;
  const auto* talisman = thing.type == ItemType::Talisman ? table<TalismanInfo>().find(thing.row) : nullptr;
  return talisman ? talisman->hole : 0;
}

bool isOnSale(const Player& player, const Item& thing) {
  const int place = placeOf(thing);
  const StoreProcessInfo* step = table<StoreProcessInfo>().find(place);
  // Things with place 0 are open to all. For the others the floor has to be past the step: a
  // process of 5 asks for floor 6. A place without a step is not sold.
  return place == 0 || (step && hasFunction(player, "btn_tanbao") && step->process < player.palace.floor);
}

Purse priceOf(const StoreItemInfo& item) {
  switch (static_cast<CostType>(item.costType)) {
    case CostType::Coin:
      return {.coin = item.cost};
    case CostType::GoldCoin:
      return {.gold = item.cost};
    // Piece2 and any cost type not named here are paid in gem essence.
    case CostType::Piece2:
      break;
  }
  return {.gemEssence = item.cost};
}

void buyBack(Session& session, int row) {
  std::vector<int>& sold = session.player.soldMagicWeapons;
  const auto weapon = std::ranges::find(sold, row);
  if (weapon == sold.end()) return session.refuse();
  // If the sale fails the weapon stays in the list. The iterator is used again below, so sellTo
  // must not change that list.
  if (!sellTo(session, {.type = ItemType::MagicWeapon, .row = row}, {.coin = MAGIC_WEAPON_PRICE})) return;
  // Removes one entry only, so of two equal weapons sold the other can still be bought back.
  sold.erase(weapon);
  tellBuyBack(session);
}

const AnswersAsk buyGoods(Ask::BuyGoods, [](Session& session, const msg::IntReqMsg& ask) {
  // The second number decides what the first one means: the row of a magic weapon or a row of the
  // store's table.
  if (numberOf(ask, 1) == ItemType::MagicWeapon) return buyBack(session, numberOf(ask, 0));
  const StoreItemInfo* item = table<StoreItemInfo>().find(numberOf(ask, 0));
  const Item thing = item ? thingOf(*item, numberOf(ask, 2)) : Item();
  if (!thing.type || !isOnSale(session.player, thing)) return session.refuse();
  if (sellTo(session, thing, priceOf(*item))) tellBuyBack(session);  // the store takes it for the end
});

}  // namespace

void tellBuyBack(Session& session) {
  const std::vector<int>& sold = session.player.soldMagicWeapons;
  msg::StoreResMsg list;
  list.mutable_fblist()->Add(sold.begin(), sold.end());
  session.send(list);
}
