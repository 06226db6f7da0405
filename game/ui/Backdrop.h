#pragma once

#include <string>

#include "engine/scene/Node.h"

// A landscape behind a screen, large enough for any stage. It shows as soon as it has been loaded. Where
// something stands on it, it is to be drawn no smaller than it is.
Node& addBackdrop(Node& screen, const std::string& file, float leastScale = 0);
