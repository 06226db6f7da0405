#pragma once

#include <string>

#include "tools/paint/Bitmap.h"

// Paints a whole SVG document into a picture of that many pixels. Throws with the reason when it is none.
Bitmap paintSvg(const std::string& svg, int width, int height);
