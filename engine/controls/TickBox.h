#pragma once

#include "engine/controls/Control.h"

// Flips when a finger comes down on it; in what scrolls, with a tap.
class TickBox : public Control {
 public:
  explicit TickBox(bool ticked = false);  // in the theme's looks
  TickBox(std::unique_ptr<Node> frame, std::unique_ptr<Node> tick, bool ticked = false);

  bool ticked() const { return tick_.visible(); }
  void ticked(bool ticked) { tick_.visible(ticked); }  // onFlip() does not hear of it
  void onFlip(std::function<void()> flipped) { flipped_.add(*this, std::move(flipped)); }

 private:
  void flip();

  Node& tick_;
  Listeners<> flipped_;
};
