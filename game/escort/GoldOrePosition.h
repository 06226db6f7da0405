#pragma once

#include <array>
#include <vector>

#include "engine/render/Geometry.h"

// Where the holes of each level stand on the slope, as the picture behind them shows it.
struct GoldOrePosition {
  static const std::array<std::vector<Point>, 7> POINT;   // from level 1 on
  static std::vector<Point> of(int level, size_t count);  // in rows, where it has more than these
};
