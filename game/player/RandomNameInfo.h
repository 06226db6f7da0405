#pragma once

#include "game/core/Table.h"

// Three lists side by side; each ends above its first empty cell.
struct RandomNameInfo : Row {
  static constexpr auto TABLE = "randomName";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  std::string familyName = column("familyName");
  std::string manName = column("manName");
  std::string womanName = column("womanName");
};
