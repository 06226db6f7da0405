#pragma once

#include "game/core/Table.h"

inline constexpr int MYSTICAL_PLACES = 12;  // where goods lie in the mystical store

struct MysticalStoreItemInfo : Row {
  static constexpr auto TABLE = "mstore2";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  std::string name = column("name");
  std::string icon = column("icon");  // empty for gems and talismans, which bring their own
  int quality = column("quality");
  int number = column("number");
  int coinCost = column("coinCost");
  int ybCost = column("ybCost");  // gold, when it is not sold for coins
  // Our server's alone:
  int itemType = column("itemType");  // ItemType::Gem or Talisman, any of that quality; 0: an amount
  int level = column("level");        // to which a gem is trained
};
