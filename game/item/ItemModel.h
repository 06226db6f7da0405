#pragma once

#include <string_view>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"
#include "game/item/GemstoneVo.h"
#include "game/item/ItemVo.h"
#include "game/item/MagicWeaponTipVo.h"
#include "game/item/TalismanVo.h"

struct EquipUpdateSuccess {  // an item has changed
  int signalId;
};
struct EquipSellSuccess {  // an item is gone, for whatever reason
  int signalId;
};

// A cell after a move.
struct ItemPlace {
  int signalId = -1;  // what lies there now, -1 nothing
  int containerId = 0;
  int containerIndex = 0;
  bool operator==(const ItemPlace&) const = default;
};
struct EquipExchangePositionSuccess {
  std::vector<ItemPlace> places;
};

// What the server worked out anew
struct UpdateTalismanTip {
  int signalId;
};
struct TrainGemstoneRes {
  int signalId;
};
struct MagicUpgradeSuccess {
  int signalId;
};
struct MagicDegradeSuccess {
  int signalId;
};

class ItemModel : public Model {
 public:
  const OrderedMap<int, ItemVo>& allItemList() const { return items; }
  const ItemVo* getItem(int signalId) const { return items.find(signalId); }
  const ItemVo* getDataItem(int itemType, int itemId) const;
  // What lies in a bag or on a hero, and in a talisman. Its signalId is -1 when there is nothing.
  ItemVo getCell(int containerId, int containerIndex) const;
  ItemVo getGem(int talismanId, int hole) const;

  std::vector<const ItemVo*> getHeroItemList(int heroId) const;  // weapon, armour, magic weapon, talisman
  bool isHeroEquip(int itemType, int heroId) const;
  int getMagicWeaponHeroId(int heroId) const;  // the only hero who may wear what this one wears, 0 anybody
  int getBagItemCount(int bag) const;
  bool holdsGems(int talismanId) const;
  int getGemstoneCount(std::string_view color, int talismanId) const;  // colours as GemstoneInfo has them

  // By signalId. They stay when the item is gone.
  OrderedMap<int, TalismanVo> talismans;
  OrderedMap<int, GemstoneVo> gemstones;
  OrderedMap<int, MagicWeaponTipVo> magicWeapons;

  // Takes the place of what is known of the item.
  void putItem(const ItemVo& item) { items.put(item.signalId, item); }
  bool removeItem(int signalId);

 private:
  OrderedMap<int, ItemVo> items;
};
