#pragma once

#include <string>
#include <vector>

#include "tools/paint/Rows.h"

struct Spot {
  double x = 0, y = 0;
};

// "12,40 80,60": places in a landscape.
std::vector<Spot> spots(const std::string& text);

// The SVG of a landscape, on a ground of its colours or on one that somebody drew. Nothing stands on the
// road. The same row always gives the same picture.
std::string landscape(const Row& scene, const std::vector<Spot>& road, const std::string& drawn = "");
