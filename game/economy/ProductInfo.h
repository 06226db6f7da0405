#pragma once

#include <algorithm>
#include <cstdint>

#include "game/core/Table.h"

// What a building of the home city makes in one run. The lists go by the building's level.
struct ProductInfo : Row {
  static constexpr auto TABLE = "product";
  int id = column("id");
  Listed<int> productNum = column("productNum");
  Listed<int> cost = column("cost");    // provisions
  int timeLimit = column("timeLimit");  // seconds of the whole run
  int timeUnit = column("timeUnit");    // seconds to the farm's first yield

  // A run without pieces is one.
  int piece() const { return timeUnit > 0 && timeUnit <= timeLimit ? timeUnit : std::max(1, timeLimit); }

  // What a harvest brings after that time, where the whole run brings `full`: before its end, whole pieces.
  int harvest(int full, int64_t ms) const {
    const int64_t seconds = std::max<int64_t>(ms, 0) / 1000;
    if (seconds >= timeLimit) return full;
    return static_cast<int>(seconds / piece() * full / (timeLimit / piece()));
  }
};

// In gold, for what would still take so long: each half hour that has begun, and at least one.
inline int priceToFinish(int64_t ms) {
  return static_cast<int>(std::max<int64_t>(1, (ms / 60000 + 29) / 30));
}
