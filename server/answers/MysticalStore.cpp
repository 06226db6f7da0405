/*
 * Offers each player his own random goods, which change with the hour or when he pays for a
 * refresh. The stock lives in the player: the hour it was filled in, the item ids by place and the
 * places already sold. Requests that succeed end in tell, which renews a stock of another hour
 * before sending it.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/award/AwardItemInfo.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "proto/Ask.h"
#include "proto/store.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/Uses.h"

namespace {

// fill has to push this many goods, because tell indexes them up to here without a check.
constexpr int PLACES = 12;
constexpr int64_t HOUR = 3'600'000;  // ms

// Amounts of something have its name and a picture.
int kindOf(const MysticalStoreItemInfo& item) {
  // The result 0 means that the item can't be handed out. fill leaves such items out, so what it
  // puts on offer has a kind for rewardOf.
  const auto& kinds = table<AwardItemInfo>();
  const auto kind = std::ranges::find(kinds, item.name, &AwardItemInfo::awardName);
  return item.icon.empty() || kind == kinds.end() ? 0 : kind->awardType;
}

void fill(MysticalStore& store) {
  std::vector<int> choice;
  for (const MysticalStoreItemInfo& item : table<MysticalStoreItemInfo>())
    if (kindOf(item)) choice.push_back(item.id);
  // Assigning a whole new store also clears the goods and the sold places of the old one.
  store = {.hour = wallClock() / HOUR};
  for (int place = 0; place < PLACES; ++place)
    store.goods.push_back(choice[roll(static_cast<int>(choice.size()))]);
}

void tell(Session& session) {
  MysticalStore& store = session.player.mysticalStore;
  if (store.hour != wallClock() / HOUR) fill(store);
  msg::MysticalStoreResMsg goods;
  goods.set_seconds(static_cast<int>(HOUR - wallClock() % HOUR));
  for (int place = 0; place < PLACES; ++place) {
    msg::MysticalStoreItem& item = *goods.add_list();
    item.set_position(place);
    item.set_itemid(store.goods[place]);
    item.set_issold(std::ranges::count(store.sold, place) > 0);
    item.set_ps("");
  }
  session.send(goods);
}

const AnswersAsk goods(Ask::MysticalGoods, [](Session& session, const msg::IntReqMsg&) { tell(session); });

const AnswersAsk otherGoods(Ask::RefreshMysticalGoods, [](Session& session, const msg::IntReqMsg&) {
  constexpr int MOST = 100;
  if (!buy(session, VipFunc::RefreshMysticalGoods, MOST)) return session.refuse();
  fill(session.player.mysticalStore);
  tell(session);
});

const AnswersAsk buyGoods(Ask::BuyMysticalGoods, [](Session& session, const msg::IntReqMsg& ask) {
  // The place counts in the stock as it was last filled, since the hour is not compared before the
  // purchase but in tell afterwards.
  MysticalStore& store = session.player.mysticalStore;
  const int place = numberOf(ask, 0);
  const bool isThere = place >= 0 && place < static_cast<int>(store.goods.size());
  const auto* item = isThere ? table<MysticalStoreItemInfo>().find(store.goods[place]) : nullptr;
  // pay stands last, so a wrong or sold place costs nothing. Places are marked as sold and not
  // item ids: the draw may repeat an item, and its twin elsewhere stays for sale.
  if (!item || std::ranges::count(store.sold, place) ||
      !pay(session, {.coin = item->coinCost, .gold = item->ybCost}))
    return session.refuse();
  store.sold.push_back(place);
  give(session, rewardOf({{kindOf(*item), item->number}}), AwardShowType::Panel);
  tell(session);
});

}  // namespace
