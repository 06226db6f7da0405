#pragma once

#include <string>

// What a mouse looks like on the screen: the arrow (an empty name), the hand, or a picture's file, whose
// left upper corner points.
inline constexpr auto HAND = "hand";
void showCursor(const std::string& name);
