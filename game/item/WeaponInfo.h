/*
 * Adds the attack column of the weapon table to the equipment row it extends.
 */
#pragma once

#include "game/item/BaseEquipInfo.h"

struct WeaponInfo : BaseEquipInfo {
  static constexpr auto TABLE = "weapon";
  int attack = column("attack");
};
