#pragma once

#include "game/core/Table.h"

// The lists hold one element for each enemy.
struct TrainingPointInfo : Row {
  static constexpr auto TABLE = "trialNode";
  static constexpr bool AS_IN_FILE = true;
  int pointId = column("pointId");
  std::string pointName = column("pointName");
  std::string modelRes = column("modelRes");  // empty: DaQiao
  Listed<int> formation = column("formation");
  Listed<int> generals = column("generals");
  Listed<int> addHp = column("addHp");
};
