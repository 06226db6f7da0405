#pragma once

#include <string>

// A notice at the upper edge of the screen, beside whatever box or award opens in its middle.
void tellAbove(const std::string& text);
