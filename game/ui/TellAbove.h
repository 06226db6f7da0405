#pragma once

#include <string>

// A notice at the upper edge of the screen, beside whatever box or award opens in its middle.
void tellAbove(const std::string& text);

// What has come of a wish, wherever the player is by then: in the box, or beside it while that asks or tells
// him something else.
void tellOutcome(const std::string& text);
