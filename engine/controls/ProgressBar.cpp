/*
 * Sizes a fill within its background by a value from 0 to 1. Both constructors leave the same
 * things behind, two children and the insets between them, from which layOut() works.
 */
#include "engine/controls/ProgressBar.h"

#include "engine/controls/Plate.h"
#include "engine/scene/Image.h"

ProgressBar::ProgressBar(float width, float height)
    : background_(add<Plate>(width, height)),
      fill_(add<Fill>(width, height, PLATE_EDGE)),
      inset_{2, 2, 2, 2} {
  resize({width, height});
}

ProgressBar::ProgressBar(NineSlice& fill, Node& background) : background_(background), fill_(fill) {
  Rect room = background.bounds(), inner = fill.bounds();
  // Measured before the two are moved into the bar and laid out anew.
  inset_ = {inner.x - room.x, inner.y - room.y, room.right() - inner.right(), room.bottom() - inner.bottom()};
  position(room.x, room.y);
  resize({room.width, room.height});
  background.moveTo(*this);
  fill.moveTo(*this);
  fill.fixEdges();
}

void ProgressBar::value(float value) {
  value_ = std::clamp(value, 0.f, 1.f);
  layOutLater();
}

void ProgressBar::layOut() {
  background_.position(0, 0);
  background_.size(size_.width, size_.height);
  // A width of 104 with insets of 2 leaves 100; at 0.25 the fill is 25 wide and starts at 2, or at
  // 77 from the right.
  const float room = size_.width - inset_.left - inset_.right, filled = room * value_;
  fill_.position(inset_.left + (fromRight_ ? room - filled : 0), inset_.top);
  fill_.size(filled, size_.height - inset_.top - inset_.bottom);
}
