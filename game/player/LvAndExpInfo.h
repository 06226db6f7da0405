#pragma once

#include "game/core/Table.h"

struct LvAndExpInfo : Row {
  static constexpr auto TABLE = "exp";
  int level = column("level");
  int exp = column("exp");  // fills this level; the player's experience starts again at 0 in each
};
