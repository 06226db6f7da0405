/*
 * Keeps the goods of the mystical store and works out which are news to the player. Whoever wants
 * them joins askers_; the first one causes a request, repeated on TimeUpdate until goods come or
 * patience ends. Arriving goods go through put(), then the time of the next change is set, news
 * are marked, and last the askers are told. When that time passes, an open store asks again, while
 * a closed one only gets its badge refreshed.
 */
#include "game/economy/MysticalStoreModel.h"

#include <algorithm>
#include <vector>

#include "engine/platform/Log.h"
#include "engine/platform/Time.h"
#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/ServerTime.h"
#include "game/core/Settings.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/item/Received.h"
#include "game/net/GameSocket.h"
#include "game/net/Handles.h"
#include "game/player/UserModel.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"
#include "proto/store.pb.h"

namespace {

// The goods that lay there when the player last looked, by place, and when the next ones were to come.
constexpr auto SEEN = "mysticalStoreData";

// They change on the full hour.
int64_t nextRefreshTime(int64_t now) {
  const LocalTime time = localTime(now);
  // At 14:20:30 this adds 40 × 60 − 30 = 2370 seconds and gives 15:00:00. On the full hour itself
  // it gives the next one.
  return now - now % SECOND + ((60 - time.minute) * 60 - time.second) * SECOND;
}

const Handles<msg::StoreDescResMsg> descriptions{[](const msg::StoreDescResMsg& message) {
  auto& descriptions = model<MysticalStoreModel>().toolTipsV;
  for (const msg::ProItemStore& item : message.proitems()) {
    TalismanVo talisman = talismanOf(item);
    talisman.itemId = item.itemid();
    descriptions[item.position()] = std::move(talisman);
  }
  for (const msg::JewelStore& item : message.jewels()) {
    GemstoneVo gem = gemOf(item);
    gem.itemId = item.itemid();
    descriptions[item.position()] = std::move(gem);
  }
}};

// Whether something else lies there now.
bool put(const msg::MysticalStoreItem& message) {
  if (message.position() < 0 || message.position() >= MysticalStoreModel::PLACES) {
    trace("no place " + std::to_string(message.position()) + " in the mystical store");
    return false;
  }
  MysticalStoreItemVo& item = model<MysticalStoreModel>().itemV[message.position()];
  const bool isSold = message.issold() != 0;
  // The same goods in the same state keep their isXin. A sale counts as a change and sets it, but
  // isXin() passes over what is sold.
  if (item.id == message.itemid() && item.isSold == isSold) return false;
  item = {.id = message.itemid(), .isSold = isSold, .isXin = true};
  return true;
}

const Handles<msg::MysticalStoreResMsg> goods{[](const msg::MysticalStoreResMsg& message) {
  constexpr int64_t LATE = 2000;  // so that the server has changed them before it is asked
  MysticalStoreModel& store = model<MysticalStoreModel>();
  bool changed = false;
  // With || instead of |=, put() would be skipped for the places after the first change.
  for (const msg::MysticalStoreItem& item : message.list()) changed |= put(item);
  // Unchanged goods leave a time that is still set alone. After timeUp() it is 0, so it is set
  // again even if nothing has changed.
  if (changed || !store.refreshTime) store.refreshTime = Bounded(serverTime()) + message.seconds() + LATE;
  if (changed) {
    // Has to run before remember(), which overwrites the saved goods that markNews() compares
    // with.
    store.markNews();
    if (isOpen(MYSTICAL_STORE)) store.remember();
  }
  store.goodsHaveCome();
  emit(NewItemsGrounding{});
}};

}  // namespace

MysticalStoreModel::MysticalStoreModel() {
  on<TimeUpdate>([this](auto&) {
    if (isAsking()) keepAsking();
    if (refreshTime && refreshTime <= serverTime()) timeUp();
  });
  on<ConnectionLost>([this](auto&) { orders.clear(); });
  // Another player, or something has happened while the wire was cut.
  on<UserLoginDataOk>([this](auto&) {
    // Those who asked before the cut are still waiting, so the request and its count start anew
    // without another asker.
    if (isAsking()) return beginToAsk();
    if (refreshTime || isOpen(MYSTICAL_STORE)) askForGoods(*this);
  });
}

void MysticalStoreModel::timeUp() {
  // Cleared first, or every further TimeUpdate would find the time past and come here again.
  refreshTime = 0;
  if (isOpen(MYSTICAL_STORE)) return askForGoods(*this);
  menuIconshowXin = true;
  refreshBadge(MYSTICAL_STORE);
}

void MysticalStoreModel::askForGoods(const Owner& owner, std::function<void(bool)> told) {
  // Must come before the asker joins, because isAsking() only looks whether askers_ is empty.
  // Later askers share the request under way.
  if (!isAsking()) beginToAsk();
  askers_.emplace_back(owner, std::move(told));
}

void MysticalStoreModel::beginToAsk() {
  waited_ = 0;
  send(request(Ask::MysticalGoods));
}

// The first second was not a whole one.
void MysticalStoreModel::keepAsking() {
  constexpr int PATIENCE = 6, REPEATS = 3;
  // With waited_ from 0, the first call returns, the 7th, 13th and 19th send the request again,
  // and the 25th gives up and tells the askers false.
  if (waited_++ % PATIENCE || waited_ == 1) return;
  if (waited_ > (REPEATS + 1) * PATIENCE) return tellAskers(false);
  send(request(Ask::MysticalGoods));
}

void MysticalStoreModel::tellAskers(bool haveCome) {
  // The list is emptied before the calls, so an asker that asks again from its callback starts a
  // new round and doesn't change the list being walked.
  for (const Callback<bool>& asker : std::exchange(askers_, {})) asker(haveCome);
}

std::string MysticalStoreModel::iconRes(int place) const {
  // The table's icon comes first. Without one, the description received for that place names the
  // gem or talisman, and until it has come the result is empty. The place indexes itemV, so it
  // must lie from 0 to 11.
  const auto* info = table<MysticalStoreItemInfo>().find(itemV[place].id);
  if (info && !info->icon.empty()) return info->icon;
  const auto description = toolTipsV.find(place);
  if (description == toolTipsV.end()) return "";
  const BaseItemInfo* item = nullptr;
  if (const auto* gem = std::get_if<GemstoneVo>(&description->second)) item = gem->gemstoneInfo();
  if (const auto* talisman = std::get_if<TalismanVo>(&description->second)) item = talisman->talismanInfo();
  return item ? item->icon : "";
}

bool MysticalStoreModel::isXin() const {
  return menuIconshowXin ||
         std::ranges::any_of(itemV, [](const auto& item) { return item.isXin && !item.isSold; });
}

void MysticalStoreModel::remember() const {
  std::vector<int64_t> seen;
  for (const MysticalStoreItemVo& item : itemV) seen.push_back(item.id);
  seen.push_back(nextRefreshTime(serverTime()));
  // While every place is empty, nothing is saved, which keeps the record of the last look.
  if (std::ranges::any_of(itemV, &MysticalStoreItemVo::id)) saveVar(SEEN, seen);
}

void MysticalStoreModel::seen() {
  for (MysticalStoreItemVo& item : itemV) item.isXin = false;
  menuIconshowXin = false;
  refreshBadge(MYSTICAL_STORE);
}

// New goods are put in front, and what the player has seen moves on.
void MysticalStoreModel::markNews() {
  const auto known = savedVar<std::vector<int64_t>>(SEEN, {});
  // Tries the smallest shift first, so that as few goods as possible count as new. The record must
  // hold twelve ids and the time. If A to L were known and X, Y, A to J lie there now, shifts 0
  // and 1 fail and 2 matches: places 2 to 11 lose their mark, while X and Y keep it. If no shift
  // matches, the marks stay as put() left them.
  for (int shift = 0; known.size() > PLACES && shift < PLACES - 1; ++shift) {
    const bool hasMoved = std::equal(itemV.begin() + shift, itemV.end() - 1, known.begin(),
                                     [](const auto& item, int64_t id) { return item.id == id; });
    if (!hasMoved) continue;
    for (int place = shift; place < PLACES; ++place) itemV[place].isXin = false;
    break;
  }
  refreshBadge(MYSTICAL_STORE);
}
