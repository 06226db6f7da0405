#pragma once

#include "game/core/Table.h"

// 1 gold mine, 2 farm, 3 temple, 4 military office, 5 blacksmith.
struct BuildingInfo : Row {
  static constexpr auto TABLE = "building";
  int id = column("id");
  Listed<int> productId = column("productId");
  Listed<int> unlockLevel = column("unlockLevel");  // the player's level for building level i + 1
};
