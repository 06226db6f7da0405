#pragma once

#include <functional>
#include <vector>

#include "engine/controls/Button.h"

// Buttons of which one is chosen. That one is disabled: its look shows it, and it cannot be tapped again.
//   Tabs tabs{{btn_purple, btn_blue}, [this](int tab) { show(tab); }};
class Tabs : public Lease {
 public:
  Tabs(std::vector<std::reference_wrapper<Button>> buttons, std::function<void(int tab)> chosen);

  int chosen() const { return chosen_; }
  void choose(int tab);  // as a tap does

 private:
  std::vector<std::reference_wrapper<Button>> buttons_;
  std::function<void(int)> tell_;
  int chosen_ = -1;
};
