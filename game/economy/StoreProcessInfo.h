#pragma once

#include "game/core/Table.h"

// What the shop sells once the player has come deeper into the underground palace than `process`.
struct StoreProcessInfo : Row {
  static constexpr auto TABLE = "storeProcess";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");  // gems for this place, talismans for this slot
  int process = column("process");
  std::string protectItem = column("protectItem");  // the name of a StoreItemInfo
};
