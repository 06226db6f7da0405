/*
 * Shows a tick in a frame and flips it by touch. The tick's visibility is the whole state, so
 * there is no flag to keep in step with it; flip() changes it first and tells the listeners
 * afterwards.
 */
#include "engine/controls/TickBox.h"

#include "engine/controls/Scroller.h"
#include "engine/controls/Theme.h"

namespace {

bool isInScroller(const Node& node) {
  for (const Node* above = node.parent(); above; above = above->parent())
    if (dynamic_cast<const Scroller*>(above)) return true;
  return false;
}

}  // namespace

TickBox::TickBox(bool ticked) : TickBox(theme().tickFrame(), theme().tick(), ticked) {}

TickBox::TickBox(std::unique_ptr<Node> frame, std::unique_ptr<Node> tick, bool ticked)
    : tick_(adopt(std::move(tick))) {
  Node& box = adopt(std::move(frame), 0);
  resize(box.size());
  tick_.position(2, 1);
  tick_.visible(ticked);
  onTouch([this](const Touch& touch) {
    const bool isTap = touch.phase == Phase::Ended && area()->contains(touch.in(*this));
    // Inside a scroller the first touch may become a drag, so it waits for a finger lifted within
    // the area.
    if (isInScroller(*this) ? isTap : touch.phase == Phase::Began) flip();
  });
}

void TickBox::flip() {
  if (!enabled()) return;
  ticked(!ticked());
  flipped_.call();
}
