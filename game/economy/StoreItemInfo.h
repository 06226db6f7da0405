#pragma once

#include "game/core/Table.h"

enum class CostType { Coin = 1, GoldCoin, Piece2 };  // the last is gem essence

struct StoreItemInfo : Row {
  static constexpr auto TABLE = "store";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");  // the place in the table, from 1
  std::string name = column("name");
  std::string icon = column("icon");
  int cost = column("cost");
  int costType = column("costType");                   // a CostType
  int tab = column("tab");                             // from 1
  static constexpr int GEM = 11, GEM_OF_COLOUR = 999;  // for a place that the player chooses
  int type = column("type");                           // one of these, ItemType::Weapon, Armor or Talisman
  int ids = column("ids");                             // the item that is delivered
};
