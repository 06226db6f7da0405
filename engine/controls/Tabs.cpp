/*
 * Makes one choice out of several buttons: a tap calls choose(), which disables that button,
 * enables the others and then tells the number.
 */
#include "engine/controls/Tabs.h"

// Needs at least one button: at(0) throws on an empty list.
Tabs::Tabs(std::vector<std::reference_wrapper<Button>> buttons, std::function<void(int)> chosen)
    : Lease(buttons.at(0)), buttons_(std::move(buttons)), tell_(std::move(chosen)) {
  int tab = 0;
  for (Button& button : buttons_) button.onTap(*this, [this, tab = tab++] { choose(tab); });
}

void Tabs::choose(int tab) {
  if (tab == chosen_) return;
  chosen_ = tab;
  for (int i = 0; Button & button : buttons_) button.enabled(i++ != tab);
  tell_(tab);
}
