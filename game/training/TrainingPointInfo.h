#pragma once

#include "game/core/Table.h"

// The lists hold one element for each enemy.
struct TrainingPointInfo : Row {
  static constexpr auto TABLE = "trialNode";
  int pointId = column("pointId");
  std::string pointName = column("pointName");
  std::string modelRes = column("modelRes");  // empty: DaQiao
  std::vector<int> formation = column("formation");
  std::vector<int> generals = column("generals");
  std::vector<int> addHp = column("addHp");
};
