#pragma once

#include <functional>
#include <string>

#include "game/ui/NumberHelp.h"

// What comes, rises and goes by itself.

// A gain or a loss, over a screen. `done` hears of its end.
struct Rise {
  Point from;
  float to;  // how high
  std::chrono::milliseconds time{1000};
};
Node& floatNumber(Node& screen, int64_t change, const Rise& rise, Icon icon = Icon::None,
                  std::function<void()> done = {});

// A notice, with markup, in a box, which stands for two thirds of a second, or as long as it takes to read.
// The next one takes its place.
Node& floatAlert(Node& screen, const std::string& text);
