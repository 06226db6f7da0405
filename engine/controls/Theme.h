#pragma once

#include <functional>
#include <memory>

#include "engine/controls/ScrollBar.h"
#include "engine/render/Text.h"

// What controls look and sound like where nobody says otherwise. The game sets it once, at its start; until
// then everything is plain and silent.
struct Theme {
  Theme();

  std::function<void()> click;                       // a button is pressed
  TextStyle caption;                                 // of buttons
  std::function<std::unique_ptr<Node>()> thinThumb;  // of a scroller
  std::function<ScrollBarParts()> fullBar;
  std::function<std::unique_ptr<Node>()> tickFrame, tick;
};
Theme& theme();
