#pragma once

#include "game/core/Table.h"

// Levels of the war souls; the last row is the top.
struct DanceSoulLvInfo : Row {
  static constexpr auto TABLE = "bookUpExp";
  static constexpr bool AS_IN_FILE = true;
  int level = column("level");
  int exp = column("exp");  // to the next level
};
