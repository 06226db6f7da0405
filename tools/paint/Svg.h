#pragma once

#include <string>

#include "tools/paint/Bitmap.h"

// Paints an SVG document into a picture of that many pixels. What its viewBox shows left of and above 0 0 is
// its bleed, and is cut off on every side. Throws with the reason when it is none.
Bitmap paintSvg(const std::string& svg, int width, int height);
