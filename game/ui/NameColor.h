#pragma once

#include "engine/controls/Label.h"

// Writes a name in the colour of its quality, with an edge that it stands out from, whatever lies behind.
void colorName(Label& name, Color color);
