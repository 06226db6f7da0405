#pragma once

#include <string>
#include <vector>

#include "tools/paint/Rows.h"
#include "tools/paint/Ways.h"

// The SVG of a landscape, on a ground of its colours or on one that somebody drew. Nothing stands on the
// road. The same row always gives the same picture.
std::string landscape(const Row& scene, const std::vector<Spot>& road, const std::string& drawn = "");
