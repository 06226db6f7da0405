/*
 * Keeps a store with a fixed number of places, whose goods are drawn from a table as hours pass,
 * or all anew when the player pays for it. New offers come in front and push the old ones out.
 * tell first lets the store catch up with the hour, then sends the things and after them the list
 * of goods. A bought offer keeps its place, marked as sold, until newer ones push it off.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/award/AwardItemInfo.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/item/TalismanInfo.h"
#include "proto/Ask.h"
#include "proto/Items.h"
#include "proto/VipFunc.h"
#include "proto/store.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/item/Gems.h"
#include "server/item/Items.h"
#include "server/player/Uses.h"

namespace {

constexpr int PLACES = MYSTICAL_PLACES, NEW_EACH_HOUR = 3;

int anyTalisman(int quality) {
  std::vector<int> rows;
  for (const TalismanInfo& talisman : table<TalismanInfo>())
    if (talisman.quality == quality) rows.push_back(talisman.id);
  return pick(rows);
}

MysticalOffer offerOf(const MysticalStoreItemInfo& goods) {
  MysticalOffer offer{.goods = goods.id};
  // Goods without an item type are plain amounts. Their thing stays without a type, and sell tells
  // them apart by that.
  if (!goods.itemType) return offer;
  const bool isGem = goods.itemType == ItemType::Gem;
  // The gem or talisman is drawn once, here, and kept in the offer, so the player buys the very
  // one he was shown.
  offer.thing = {.type = goods.itemType,
                 .row = isGem ? anyGem(goods.quality) : anyTalisman(goods.quality),
                 .level = goods.level};
  return offer;
}

// They come in front and push the others on, the last ones out of the store.
void bringNews(MysticalStore& store, int count) {
  std::vector<const MysticalStoreItemInfo*> choice;
  // Goods that are in the store now, sold ones included, are left out, and each one drawn is
  // erased below, so none is brought in twice.
  for (const MysticalStoreItemInfo& goods : table<MysticalStoreItemInfo>())
    if (!std::ranges::count(store.offers, goods.id, &MysticalOffer::goods)) choice.push_back(&goods);
  for (; count && !choice.empty(); --count) {
    const auto chosen = choice.begin() + roll(static_cast<int>(choice.size()));
    store.offers.insert(store.offers.begin(), offerOf(**chosen));
    choice.erase(chosen);
  }
  // Cuts off what was pushed out. If the table had too little to bring, it fills up with empty
  // offers instead, so that each place can be indexed.
  store.offers.resize(PLACES);
}

void followHour(MysticalStore& store) {
  const int64_t hour = wallClock() / HOUR, passed = hour - store.hour;
  if (passed == 0) return;
  store.hour = hour;
  // Two hours passed bring 6 new offers, and a long absence no more than the store holds. If the
  // clock went back, the count is held at 0 and the offers stay.
  bringNews(store, static_cast<int>(std::clamp<int64_t>(passed * NEW_EACH_HOUR, 0, PLACES)));
}

msg::StoreDescResMsg thingsIn(const MysticalStore& store) {
  msg::StoreDescResMsg things;
  for (int place = 0; place < PLACES; ++place) {
    const Item& thing = store.offers[place].thing;
    const auto tell = [&](const auto& state, auto& message) {
      message.set_position(place);
      message.set_itemid(thing.row);
      describe(state, message);
    };
    if (thing.type == ItemType::Gem) tell(thing, *things.add_jewels());
    if (thing.type == ItemType::Talisman) tell(stateOf({}, thing), *things.add_proitems());
  }
  return things;
}

void tell(Session& session) {
  MysticalStore& store = session.player.mysticalStore;
  followHour(store);
  session.send(thingsIn(store));  // first, since the goods are shown with it
  msg::MysticalStoreResMsg goods;
  goods.set_seconds(static_cast<int>(HOUR - wallClock() % HOUR));
  for (int place = 0; place < PLACES; ++place) {
    msg::MysticalStoreItem& item = *goods.add_list();
    item.set_position(place);
    item.set_itemid(store.offers[place].goods);
    item.set_issold(store.offers[place].isSold);
    item.set_ps("");
  }
  session.send(goods);
}

const AnswersAsk goods(Ask::MysticalGoods, [](Session& session, const msg::IntReqMsg&) { tell(session); });

const AnswersAsk otherGoods(Ask::RefreshMysticalGoods, [](Session& session, const msg::IntReqMsg&) {
  constexpr int MOST = 100;
  if (!buy(session, VipFunc::RefreshMysticalGoods, MOST)) return session.refuse();
  // What lies there now is out of the draw, so all places change as long as the table has enough
  // other goods.
  bringNews(session.player.mysticalStore, PLACES);
  tell(session);
});

// Amounts of something have its name.
int kindOf(const MysticalStoreItemInfo& goods) {
  const AwardItemInfo* kind = getItemByName(goods.name);
  return kind ? kind->awardType : 0;
}

// On false buyGoods just returns without an answer of its own, so the refusal for amounts is sent
// in here.
bool sell(Session& session, const MysticalOffer& offer, const MysticalStoreItemInfo& goods) {
  const Purse price{.coin = goods.coinCost, .gold = goods.ybCost};
  if (offer.thing.type) return sellTo(session, offer.thing, price);
  const Reward amount = rewardOf({{kindOf(goods), goods.number}});
  // Room is checked before payment, so nobody pays for an amount that his purse cannot take.
  if (!hasRoomFor(session.player, amount.purse) || !pay(session, price)) {
    session.refuse();
    return false;
  }
  give(session, amount);
  return true;
}

const AnswersAsk buyGoods(Ask::BuyMysticalGoods, [](Session& session, const msg::IntReqMsg& ask) {
  std::vector<MysticalOffer>& offers = session.player.mysticalStore.offers;
  const int place = numberOf(ask, 0);
  if (place < 0 || place >= std::ssize(offers) || offers[place].isSold) return session.refuse();
  const auto* goods = table<MysticalStoreItemInfo>().find(offers[place].goods);
  // An empty place ends here when its goods have no row in the table.
  if (!goods) return session.refuse();
  if (!sell(session, offers[place], *goods)) return;
  // Has to come before tell: at a new hour tell pushes the offers on, and place would then mean
  // another one.
  offers[place].isSold = true;
  tell(session);
});

}  // namespace
