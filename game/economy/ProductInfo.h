#pragma once

#include "game/core/Table.h"

// What a building of the home city makes in one run. The lists go by the building's level.
struct ProductInfo : Row {
  static constexpr auto TABLE = "product";
  int id = column("id");
  std::vector<int> productNum = column("productNum");
  std::vector<int> cost = column("cost");  // provisions
  int timeLimit = column("timeLimit");     // seconds of the whole run
  int timeUnit = column("timeUnit");       // seconds to the farm's first yield
};
