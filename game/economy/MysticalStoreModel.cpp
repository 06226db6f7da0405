#include "game/economy/MysticalStoreModel.h"

#include <algorithm>
#include <vector>

#include "engine/platform/Log.h"
#include "game/core/Bounded.h"
#include "game/core/Countdowns.h"
#include "game/core/Settings.h"
#include "game/economy/MysticalStoreItemInfo.h"
#include "game/item/Received.h"
#include "game/net/Handles.h"
#include "game/net/Questions.h"
#include "game/net/ServerClock.h"
#include "game/ui/Badges.h"
#include "proto/Ask.h"
#include "proto/store.pb.h"

namespace {

constexpr auto SEEN = "mysticalStoreData";  // the goods that lay there when the player last looked

struct MysticalGoods {
  auto message() const { return request(Ask::MysticalGoods); }
  bool isAnswer(const msg::MysticalStoreResMsg&) const { return true; }
};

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
  if (item.id == message.itemid() && item.isSold == isSold) return false;
  item = {.id = message.itemid(), .isSold = isSold, .isXin = true};
  return true;
}

const Handles<msg::MysticalStoreResMsg> goods{[](const msg::MysticalStoreResMsg& message) {
  constexpr int64_t LATE = 2000;  // so that the server has changed them before it is asked
  MysticalStoreModel& store = model<MysticalStoreModel>();
  bool changed = false;
  for (const msg::MysticalStoreItem& item : message.list()) changed |= put(item);
  if (changed) {
    store.refreshTime = Bounded(serverTime()) + message.seconds() + LATE;
    store.markNews();
  }
  emit(NewItemsGrounding{});
}};

}  // namespace

MysticalStoreModel::MysticalStoreModel() {
  on<TimeUpdate>([this](auto&) {
    if (refreshTime && refreshTime <= serverTime()) timeUp();
  });
}

void MysticalStoreModel::timeUp() {
  refreshTime = 0;
  if (isOpen(MYSTICAL_STORE)) return askForGoods();
  menuIconshowXin = true;
  refreshBadge(MYSTICAL_STORE);
}

std::string MysticalStoreModel::iconRes(int place) const {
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

void MysticalStoreModel::seen() {
  std::vector<int> ids;
  for (MysticalStoreItemVo& item : itemV) {
    item.isXin = false;
    ids.push_back(item.id);
  }
  menuIconshowXin = false;
  saveVar(SEEN, ids);
  refreshBadge(MYSTICAL_STORE);
}

// New goods are put in front, and what the player has seen moves on.
void MysticalStoreModel::markNews() {
  const auto known = savedVar<std::vector<int>>(SEEN, {});
  for (int shift = 0; known.size() == PLACES && shift < PLACES - 1; ++shift) {
    const bool hasMoved = std::equal(itemV.begin() + shift, itemV.end() - 1, known.begin(),
                                     [](const auto& item, int id) { return item.id == id; });
    if (!hasMoved) continue;
    for (int place = shift; place < PLACES; ++place) itemV[place].isXin = false;
    break;
  }
  refreshBadge(MYSTICAL_STORE);
}

void MysticalStoreModel::askForGoods() const { ask(MysticalGoods{}); }
