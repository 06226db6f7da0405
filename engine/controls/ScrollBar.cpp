/*
 * Places a thumb between two arrows by what show() was told, and turns touches into wishes for
 * another position. Touches do not change at_: they call moved_ with the wanted place, which may
 * lie outside the content, and the thumb follows when show() is called again. onMove() must come
 * before the first touch, as calling an empty std::function throws.
 */
#include "engine/controls/ScrollBar.h"

#include "engine/controls/Button.h"

namespace {

constexpr float ARROW_SPEED = 6;  // units a step while an arrow is held

std::unique_ptr<Node> plainThumb() {
  auto thumb = std::make_unique<Button>();
  thumb->size(12, 24);
  thumb->silent();
  return thumb;
}

}  // namespace

ScrollBar::ScrollBar(ScrollBarParts parts)
    : track_(take(std::move(parts.track))),
      back_(take(std::move(parts.back))),
      forth_(take(std::move(parts.forth))),
      thumb_(take(parts.thumb ? std::move(parts.thumb) : plainThumb())) {
  onTouch([this](Touch& touch) { touched(touch); });
  layOutLater();
}

ScrollBar::Part ScrollBar::take(std::unique_ptr<Node> node) {
  if (!node) return {};
  Node& added = adopt(std::move(node));
  // The size is noted now because place() stretches the node later, while breadth() and the
  // thumb's least length need the original.
  return {&added, added.size()};
}

void ScrollBar::vertical(bool vertical) {
  vertical_ = vertical;
  layOutLater();
}

float ScrollBar::breadth() const {
  float widest = 0;
  for (const Part* part : {&track_, &back_, &forth_, &thumb_})
    widest = std::max(widest, vertical_ ? part->natural.width : part->natural.height);
  return widest;
}

void ScrollBar::show(float at, float seen, float whole) {
  at_ = at;
  seen_ = seen;
  whole_ = whole;
  layOutLater();
}

void ScrollBar::layOut() {
  float from = natural(back_), length = (vertical_ ? size_.height : size_.width) - from - natural(forth_);
  place(back_, 0, natural(back_));
  place(forth_, from + length, natural(forth_));
  place(track_, from, length);

  float hidden = whole_ - seen_;
  thumb_.node->visible(hidden > 0);
  if (hidden <= 0) return;
  // With a length of 200, 100 seen of 400 gives a thumb of 50, and at 150 it stands 75 along its
  // room of 150. Of 4000 it would be 5, so its natural length takes over, but no more than the
  // track has.
  float thumb = std::min(length, std::max(natural(thumb_), length * seen_ / whole_));
  thumbRoom_ = length - thumb;
  place(thumb_, from + thumbRoom_ * std::clamp(at_ / hidden, 0.f, 1.f), thumb);
}

void ScrollBar::place(const Part& part, float from, float length) {
  if (!part.node) return;
  if (vertical_) {
    part.node->position((size_.width - part.natural.width) / 2, from);
    part.node->height(length);
  } else {
    part.node->position(from, (size_.height - part.natural.height) / 2);
    part.node->width(length);
  }
}

void ScrollBar::touched(Touch& touch) {
  if (touch.phase == Phase::Rolled) return;  // the scroller's
  touch.stop();                              // what lies around it is not dragged along
  auto on = [&](const Part& part) { return part.node && touch.target && part.node->holds(*touch.target); };
  // Stationary counts too, so an arrow goes on while the finger rests on it.
  bool held = touch.phase == Phase::Began || touch.phase == Phase::Stationary;
  if (on(thumb_)) return dragThumb(touch);
  if (on(back_) && held) return moved_(at_ - ARROW_SPEED);
  if (on(forth_) && held) return moved_(at_ + ARROW_SPEED);
  // Other phases on an arrow end here as well, so only a fresh touch on the track turns a page.
  if (touch.phase != Phase::Began) return;
  Point thumb = thumb_.node->position(), at = touch.in(*this);
  bool before = vertical_ ? at.y < thumb.y : at.x < thumb.x;
  moved_(before ? at_ - seen_ : at_ + seen_);  // the track beside the thumb: one page
}

void ScrollBar::dragThumb(const Touch& touch) {
  if (touch.phase == Phase::Began) grabbed_ = at_;
  if (touch.phase != Phase::Moved || thumbRoom_ <= 0) return;
  // Both points are in the bar's own coordinates. The way is measured from where the finger came
  // down, so steps add up no error.
  Point way = touch.in(*this) - fromStage(touch.began);
  // With 300 hidden and a room of 150, 10 units of the finger move the content by 20.
  moved_(grabbed_ + (vertical_ ? way.y : way.x) * (whole_ - seen_) / thumbRoom_);
}
