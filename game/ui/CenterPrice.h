#pragma once

#include <initializer_list>

#include "engine/controls/Label.h"

// A price in the middle of what lies below it: its icon, then the amount. Of several icons in one place, one
// is shown.
void centerPrice(std::initializer_list<Node*> icons, Label& amount, const Node& ground);
