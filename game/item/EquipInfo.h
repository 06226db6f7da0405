#pragma once

#include "game/item/ArmorInfo.h"
#include "game/item/WeaponInfo.h"
#include "proto/Items.h"

// Weapons and armour are rows of two tables with the same columns. Null: there is no such row.
inline const BaseEquipInfo* equipInfo(int type, int level) {
  if (type == ItemType::Weapon) return table<WeaponInfo>().find(level);
  if (type == ItemType::Armor) return table<ArmorInfo>().find(level);
  return nullptr;
}

// What the next level is; null at the top.
template <class Info>
const BaseEquipInfo* levelAbove(int level) {
  const Info* highest = getMaxEquipLevel<Info>();
  return highest && level < highest->level ? table<Info>().find(level + 1) : nullptr;
}
inline const BaseEquipInfo* nextEquipInfo(int type, int level) {
  if (type == ItemType::Weapon) return levelAbove<WeaponInfo>(level);
  if (type == ItemType::Armor) return levelAbove<ArmorInfo>(level);
  return nullptr;
}
