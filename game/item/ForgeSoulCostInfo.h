#pragma once

#include "game/core/Table.h"

// The n-th try of a day to turn experience into battle souls costs (exp + the player's level)² × 5.
struct ForgeSoulCostInfo : Row {
  static constexpr auto TABLE = "exp2soul";
  int id = column("id");  // the try
  int exp = column("exp");
};
