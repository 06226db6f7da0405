/*
 * Adds a defense value to the columns that equipment rows share.
 */
#pragma once

#include "game/item/BaseEquipInfo.h"

struct ArmorInfo : BaseEquipInfo {
  static constexpr auto TABLE = "armor";
  int defense = column("defense");
};
