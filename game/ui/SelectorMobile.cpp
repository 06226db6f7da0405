/*
 * Drags move the strip with the finger, and letGo() then picks an item by distance and by the
 * finger's last step. Taps, drags and calls from outside all end in scrollToIndex(), which sets
 * now_ at once and glides there. last_ follows only when the strip rests, so that a flick is
 * counted from where the strip last stood.
 */
#include "game/ui/SelectorMobile.h"

namespace {

constexpr float SPEED = 500;     // units a second
constexpr float SLIP = 8;        // a finger that moves less still taps
constexpr float FLICK = 5;       // the finger's last step is longer
constexpr float RELUCTANCE = 5;  // the item that stood in the middle counts as so many times as far away

}  // namespace

SelectorMobile::SelectorMobile(float width, float height, float pitch)
    : strip_(add<MotionFilterCon>()), pitch_(pitch) {
  resize({width, height});
  clip(Rect{0, 0, width, height});
  onPan(*this, {.started =
                    [this] {
                      if (!glide_) return;
                      glide_->stop();
                      comeToRest();  // so that the next flick leads on
                    },
                .moved =
                    [this](Point by) {
                      step_ = by.x;
                      strip_.x(strip_.x() + by.x);
                    },
                .ended = [this](Touch& touch) { letGo(touch); }});
}

Node& SelectorMobile::addItem(std::unique_ptr<Node> item) {
  int index = count();
  Node& added = strip_.adopt(std::move(item));
  added.position(pitch_ * static_cast<float>(index), 0);
  onTap(added, {.distance = SLIP}, [this, index](Touch&) { scrollToIndex(index); });
  // The chosen item is centred as soon as it exists; with now_ at 0, that is the first one added.
  if (index == now_) scrollToIndex(index, true);
  return added;
}

void SelectorMobile::scrollToIndex(int index, bool directly) {
  if (index < 0 || index >= count()) return;
  if (glide_) glide_->stop();
  now_ = index;
  // An item 80 wide at 200, on a strip at 0 in a control 300 wide, is off by 240 - 150 = 90, so
  // the strip goes to -90.
  float goal = strip_.x() - offset(index);
  if (directly) {
    // A direct move tells no listener; only comeToRest() does.
    last_ = index;
    return strip_.x(goal);
  }
  glide_ = tween(strip_, std::abs(offset(index)) / SPEED * 1s).x(goal).then([this] { comeToRest(); });
}

void SelectorMobile::comeToRest() {
  last_ = now_;
  settled_.call(now_);
}

float SelectorMobile::offset(int index) const {
  const Node& item = strip_.child(index);
  return strip_.x() + item.x() + item.width() / 2 - std::trunc(size_.width / 2);
}

void SelectorMobile::letGo(const Touch& touch) {
  const bool isTakenOver = touch.phase == Phase::Cancelled;
  if (isTakenOver || (touch.at - touch.began).length() < SLIP) return scrollToIndex(now_);
  // Without items there is no child whose offset could be measured.
  if (count() == 0) return;
  int next = getNearestIndex();
  // A finger going right leads to lower indices. The flick moves at least one on from last_, but a
  // longer drag keeps its result: from 3, a nearest of 3 becomes 2, while a nearest of 1 stays 1.
  if (step_ > FLICK) next = std::min(next, std::max(last_ - 1, 0));
  if (step_ < -FLICK) next = std::max(next, std::min(last_ + 1, count() - 1));
  scrollToIndex(next);
}

int SelectorMobile::getNearestIndex() const {
  // With equal items 120 apart, a drag of more than 20 is enough to leave the old one: there 5 *
  // 20 equals the 100 that are left to its neighbour.
  auto distance = [this](int index) { return std::abs(offset(index)) * (index == last_ ? RELUCTANCE : 1); };
  int nearest = 0;
  for (int i = 1; i < count(); ++i)
    if (distance(i) < distance(nearest)) nearest = i;
  // Beyond an end there is nothing else to choose.
  if (offset(0) > 0) return 0;
  return offset(count() - 1) < 0 ? count() - 1 : nearest;
}
