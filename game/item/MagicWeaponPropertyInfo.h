#pragma once

#include "game/core/Table.h"

// Types 1 to 9 are amounts, 10 to 16 passive effects in grades, 17 is the kind of troops.
struct MagicWeaponPropertyInfo : Row {
  static constexpr auto TABLE = "magicWeaponProperty";
  static constexpr int GRADES = 5;
  int id = column("id");
  std::string name = column("name");
  std::string title = column("title");
  Listed<std::string> levels = columns("level", GRADES);  // of an amount: its caption first
  Listed<std::string> descriptions = columns("des", GRADES);
  // Our server's alone: the numbers in these descriptions.
  Listed<int> values = columns<int>("value", GRADES);
};
