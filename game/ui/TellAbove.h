#pragma once

#include <string>

// A notice at the upper edge of the screen, beside whatever box or award opens in its middle. What alert()
// only tells comes there too while the box asks or tells something else.
void tellAbove(const std::string& text);
