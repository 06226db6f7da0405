/*
 * Looks a thing up in the table of its kind, to give its row, its quality and the colour of its
 * name. Both lookups switch on itemType, and quality() feeds color(). A kind or row that is not
 * known gives null or 0 rather than an error, so callers have to reckon with both.
 */
#include "game/item/ItemVo.h"

#include "game/core/QualityColor.h"
#include "game/item/ArmorInfo.h"
#include "game/item/GemstoneInfo.h"
#include "game/item/MagicWeaponInfo.h"
#include "game/item/TalismanInfo.h"
#include "game/item/WeaponInfo.h"
#include "proto/Items.h"

namespace {

template <class Info>
int qualityIn(int id) {
  const Info* info = table<Info>().find(id);
  return info ? info->quality : 0;
}

// Weapons and armour have their grade in equipQuality, and their rows are found by level; 0 when
// there is no such level.
template <class Info>
int equipQualityIn(int level) {
  const Info* info = table<Info>().find(level);
  return info ? info->equipQuality : 0;
}

}  // namespace

// A gem that lies in its bag has Bag::Gem here, one in a talisman that talisman's signalId.
bool ItemVo::isSet() const { return itemType == ItemType::Gem && containerId != Bag::Gem; }

const BaseItemInfo* ItemVo::baseItemInfo() const {
  switch (itemType) {
    case ItemType::Weapon:
      return table<WeaponInfo>().find(itemId);
    case ItemType::Armor:
      return table<ArmorInfo>().find(itemId);
    case ItemType::MagicWeapon:
      return table<MagicWeaponInfo>().find(itemId);
    case ItemType::Talisman:
      return table<TalismanInfo>().find(itemId);
    case ItemType::Gem:
      return table<GemstoneInfo>().find(itemId);
  }
  return nullptr;
}

int ItemVo::quality() const {
  switch (itemType) {
    case ItemType::Weapon:
      return equipQualityIn<WeaponInfo>(itemId);
    case ItemType::Armor:
      return equipQualityIn<ArmorInfo>(itemId);
    case ItemType::MagicWeapon:
      return qualityIn<MagicWeaponInfo>(itemId);
    case ItemType::Talisman:
      return qualityIn<TalismanInfo>(itemId);
    case ItemType::Gem:
      return qualityIn<GemstoneInfo>(itemId);
  }
  return 0;
}

uint32_t ItemVo::color() const { return getItemColor(quality()); }

// Gems have no case of their own and share the last pack with kinds that are not listed.
std::string iconPackOf(int itemType) {
  switch (itemType) {
    case ItemType::Weapon:
    case ItemType::Armor:
      return "UIResEquipICON";
    case ItemType::MagicWeapon:
      return "UIResMagicICON";
    case ItemType::Talisman:
      return "UIResTalismanICON";
  }
  return "ImageIcon";
}
