#pragma once

#include "game/core/Table.h"

struct StoreItemInfo : Row {
  static constexpr auto TABLE = "store";
  int id = column("id");  // the place in the table, from 1
  std::string name = column("name");
  std::string icon = column("icon");
  int cost = column("cost");
  int costType = column("costType");  // 1 coins, 2 gold, 3 gem essence
  int tab = column("tab");            // from 1
  // 1 weapon, 2 armour, 4 talisman, 11 gem, 999 a gem of a colour for a chosen place.
  int type = column("type");
  int ids = column("ids");  // the item that is delivered
};
