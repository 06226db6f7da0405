/*
 * Finds the best thing in the bags for a hero by giving each candidate a worth of three numbers,
 * compared from the left. Kinds differ in what the numbers mean, but only things of one kind are
 * ever compared. The unarmed checks build on this search: an empty slot counts only if the search
 * finds something for it.
 */
#include "game/item/BestItem.h"

#include <algorithm>
#include <array>
#include <climits>
#include <optional>
#include <tuple>

#include "game/hero/HeroModel.h"
#include "game/item/ItemModel.h"
#include "game/item/MagicWeaponInfo.h"
#include "proto/Items.h"

namespace {

using Worth = std::tuple<int, int, int>;
constexpr Worth HIS_OWN{INT_MAX, 0, 0};  // a magic weapon that nobody else may wear

std::optional<Worth> worthOfMagicWeapon(const ItemVo& item, int heroId) {
  const MagicWeaponInfo* info = table<MagicWeaponInfo>().find(item.itemId);
  // No worth at all means that he can't wear it: the row is missing or names another hero.
  if (!info || (info->heroId && info->heroId != heroId)) return std::nullopt;
  if (info->heroId) return HIS_OWN;
  const MagicWeaponTipVo* state = model<ItemModel>().magicWeapons.find(item.signalId);
  // Level goes before item id: level 3 with id 12 beats level 2 with id 40.
  return Worth{state ? state->level : 0, item.itemId, 0};
}

Worth worthOfTalisman(const ItemVo& item) {
  const TalismanVo* state = model<ItemModel>().talismans.find(item.signalId);
  const TalismanInfo* info = table<TalismanInfo>().find(item.itemId);
  // Gemstones set in it count first, then holes, then quality, so {2, 3, 1} beats {1, 5, 4}.
  return {state ? state->gemstoneCount : 0, info ? info->hole : 0, info ? info->quality : 0};
}

std::optional<Worth> worthOf(const ItemVo& item, int heroId) {
  if (item.itemType == ItemType::MagicWeapon) return worthOfMagicWeapon(item, heroId);
  // The item id of weapons and armour is their level, so the higher id is the better one.
  return item.itemType == ItemType::Talisman ? worthOfTalisman(item) : Worth{item.itemId, 0, 0};
}

}  // namespace

// Of equals the first, but the last of those that are made for him.
const ItemVo* getBestBagItem(int itemType, int heroId) {
  const ItemVo* best = nullptr;
  Worth most;
  for (const auto& [signalId, item] : model<ItemModel>().allItemList()) {
    if (item.itemType != itemType || (item.containerId != Bag::Equip && item.containerId != Bag::Talisman))
      continue;
    const auto worth = worthOf(item, heroId);
    // The best so far is compared only once there is one, so a first thing of worth {0, 0, 0} is
    // still taken.
    if (!worth || (best && *worth <= most && *worth != HIS_OWN)) continue;
    best = &item;
    most = *worth;
  }
  return best;
}

bool isUnarmed(int heroId) {
  return std::ranges::any_of(
      std::array{ItemType::Weapon, ItemType::Armor, ItemType::MagicWeapon}, [heroId](int type) {
        // The hero's id serves as the container, and a kind's slot is its type less one. The cheap
        // look at the slot comes before the search through all items.
        return model<ItemModel>().getCell(heroId, type - 1).signalId == -1 && getBestBagItem(type, heroId);
      });
}

bool isSomebodyUnarmed() {
  return std::ranges::any_of(model<HeroModel>().getUpFormation(),
                             [](const HeroVo* hero) { return isUnarmed(hero->id); });
}
