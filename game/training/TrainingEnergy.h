#pragma once

#include "engine/controls/Label.h"

// The player's energy in a label of the view. What he gains rises to it first, from there up to that height.
void showEnergy(Node& view, Label& label, Point from, float top);

void buyEnergy(const Owner& owner);  // or tells why he can't
