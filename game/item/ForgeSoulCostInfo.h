#pragma once

#include "game/core/Table.h"

// What the n-th try of a day to turn experience into battle souls costs grows from this and from the player's
// level.
struct ForgeSoulCostInfo : Row {
  static constexpr auto TABLE = "exp2soul";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");  // the try
  int exp = column("exp");
};

inline int forgeSoulCost(int tryOfDay, int level) {
  const ForgeSoulCostInfo* row = table<ForgeSoulCostInfo>().find(tryOfDay);
  return row ? (row->exp + level) * (row->exp + level) * 5 : 0;
}
