/*
 * Answers what lies where by walking the one list of items, so there is no second index to keep in
 * step when an item moves. A place is a containerId and a containerIndex, whether the container is
 * a bag, a hero or a talisman.
 */
#include "game/item/ItemModel.h"

#include <algorithm>

#include "game/item/GemstoneInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "proto/Items.h"

namespace {

// The container's number is not enough to find a thing: isSet tells a gem in its hole from what
// lies in a cell. When nothing is found, the result still carries the place that was asked for.
ItemVo lyingAt(const OrderedMap<int, ItemVo>& items, int containerId, int containerIndex, bool isSet) {
  for (const auto& [signalId, item] : items)
    if (item.containerId == containerId && item.containerIndex == containerIndex && item.isSet() == isSet)
      return item;
  return {.signalId = -1, .containerId = containerId, .containerIndex = containerIndex};
}

}  // namespace

const ItemVo* ItemModel::getDataItem(int itemType, int itemId) const {
  for (const auto& [signalId, item] : items)
    if (item.itemType == itemType && item.itemId == itemId) return &item;
  return nullptr;
}

ItemVo ItemModel::getCell(int containerId, int containerIndex) const {
  return lyingAt(items, containerId, containerIndex, false);
}

ItemVo ItemModel::getGem(int talismanId, int hole) const { return lyingAt(items, talismanId, hole, true); }

// The pointers lead into the model's own list, so use them before it changes. Things of one type
// keep the order of that list.
std::vector<const ItemVo*> ItemModel::getHeroItemList(int heroId) const {
  std::vector<const ItemVo*> worn;
  for (const auto& [signalId, item] : items)
    if (item.isWornBy(heroId)) worn.push_back(&item);
  std::ranges::stable_sort(worn, {}, &ItemVo::itemType);
  return worn;
}

bool ItemModel::isHeroEquip(int itemType, int heroId) const {
  return std::ranges::any_of(getHeroItemList(heroId),
                             [itemType](const ItemVo* item) { return item->itemType == itemType; });
}

int ItemModel::getMagicWeaponHeroId(int heroId) const {
  for (const ItemVo* item : getHeroItemList(heroId)) {
    if (item->itemType != ItemType::MagicWeapon) continue;
    const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item->itemId);
    // The first magic weapon decides. One without a row in the table binds the hero to nobody.
    return info ? info->heroId : 0;
  }
  return 0;
}

int ItemModel::getBagItemCount(int bag) const {
  return static_cast<int>(
      std::ranges::count_if(items, [bag](const auto& entry) { return entry.second.containerId == bag; }));
}

bool ItemModel::holdsGems(int talismanId) const {
  return std::ranges::any_of(items, [talismanId](const auto& entry) {
    return entry.second.isSet() && entry.second.containerId == talismanId;
  });
}

int ItemModel::getGemstoneCount(std::string_view color, int talismanId) const {
  int count = 0;
  for (const auto& [signalId, item] : items) {
    if (item.itemType != ItemType::Gem || item.containerId != talismanId) continue;
    const GemstoneInfo* info = table<GemstoneInfo>().find(item.itemId);
    // The whole code has to match: a gem of "011" counts for "011" alone.
    if (info && info->color == color) ++count;
  }
  return count;
}

bool ItemModel::removeItem(int signalId) {
  // Has to be asked before the removal.
  const bool known = items.find(signalId);
  items.remove(signalId);
  return known;
}
