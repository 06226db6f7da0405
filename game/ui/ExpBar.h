#pragma once

#include "engine/controls/Label.h"

// How much experience there is of what the next level takes: "40/148". The adviser has one, and the league.
class ExpBar : public Node {
 public:
  ExpBar();

  void setExp(int current, int maximum);  // without a maximum it is full and says nothing

 private:
  static constexpr float WIDTH = 377, RIM = 3;

  Node &track_, &fill_, &caption_;
  Label& text_;
};
