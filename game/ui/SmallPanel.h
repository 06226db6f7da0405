#pragma once

#include <functional>
#include <string>

// A short notice that needs no choice: the small message panel with an OK button, one panel for each text.
struct SmallPanelText {
  SmallPanelText(std::string txt, std::function<void()> fun) : txt(std::move(txt)), fun(std::move(fun)) {}
  std::string txt;
  std::function<void()> fun;  // when OK is pressed
};

void openSmallPanel(std::string text, std::function<void()> pressed = {});
