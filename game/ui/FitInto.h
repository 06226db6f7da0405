#pragma once

#include "engine/controls/Label.h"

// Words that can be too long for their place: they wrap, get smaller than this size where they have to, and
// stand in its middle.
void fitInto(const Rect& room, Label& words, float size);
