#pragma once

#include "game/core/Table.h"

struct LvAndExpInfo : Row {
  static constexpr auto TABLE = "exp";
  static constexpr bool AS_IN_FILE = true;
  int level = column("level");
  int exp = column("exp");  // fills this level; the player's experience starts again at 0 in each
};
