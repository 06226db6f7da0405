#pragma once

#include <functional>
#include <string>

// A short notice that needs no choice: the small message panel with an OK button, one panel for each text.
struct SmallPanelText {
  std::string txt;
  std::function<void()> fun;  // when OK is pressed
  bool hasButton = true;
};

void openSmallPanel(std::string text, std::function<void()> pressed = {});
