#include "engine/controls/TickBox.h"

#include "engine/controls/Theme.h"

TickBox::TickBox(bool ticked) : TickBox(theme().tickFrame(), theme().tick(), ticked) {}

TickBox::TickBox(std::unique_ptr<Node> frame, std::unique_ptr<Node> tick, bool ticked)
    : tick_(adopt(std::move(tick))) {
  Node& box = adopt(std::move(frame), 0);
  resize(box.size());
  tick_.position(2, 1);
  tick_.visible(ticked);
  onTouch([this](const Touch& touch) {
    if (touch.phase != Phase::Began || !enabled()) return;
    this->ticked(!this->ticked());
    flipped_.call();
  });
}
