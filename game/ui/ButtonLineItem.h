#pragma once

#include "engine/controls/Control.h"

// The base of rows that lie on red while they are selected, with a line below each.
class ButtonLineItem : public Control {
 public:
  ButtonLineItem(float width, float height);
  void selected(bool selected) { background_.visible(selected); }

 protected:
  void layOut() override;

 private:
  Node &background_, &line_;
};

// Such as do so while the mouse is over them, too.
class LitLineItem : public ButtonLineItem {
 public:
  using ButtonLineItem::ButtonLineItem;
  void lit(bool lit) { selected(lit); }
};
