#pragma once

#include "game/item/BaseItemInfo.h"

struct MagicWeaponInfo : BaseItemInfo {
  static constexpr auto TABLE = "magicWeapon";
  int id = column("id");
  int quality = column("quality");
  int heroId = column("heroId");  // the only one who may wear it; 0 anybody, 900 the player's role
  std::string desc1 = column("desc1");
  // What each level adds: a MagicWeaponPropertyInfo and its value, {0, 0} for nothing. Level n is at n - 1.
  Listed<std::array<int, 2>> levels = columns<std::array<int, 2>>("level", 32);
};
