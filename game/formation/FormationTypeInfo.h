#pragma once

#include "game/core/Table.h"

// Its place in the table chooses the sign.
struct FormationTypeInfo : Row {
  static constexpr auto TABLE = "zhenfa";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  std::string name = column("name");
  Listed<int> openPosition = column("openPosition");  // seats 0 to 15 in the order in which they open
  double attributeValue = column("attributeValue");
  std::string desc = column("desc");
  std::string icon = column("icon");
};
