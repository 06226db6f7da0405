#pragma once

#include "game/core/Table.h"

// An enemy of the underground palace.
struct DiGongPointInfo : Row {
  static constexpr auto TABLE = "templeNode";
  int id = column("id");
  std::string pointName = column("pointName");
  int pointLevel = column("pointLevel");
};
