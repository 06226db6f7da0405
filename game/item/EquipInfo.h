#pragma once

#include "game/item/ArmorInfo.h"
#include "game/item/WeaponInfo.h"
#include "proto/Numbers.h"

// Weapons and armour are rows of two tables with the same columns. Null: there is no such row.
inline const BaseEquipInfo* equipInfo(int type, int level) {
  if (type == ItemType::Weapon) return table<WeaponInfo>().find(level);
  if (type == ItemType::Armor) return table<ArmorInfo>().find(level);
  return nullptr;
}
