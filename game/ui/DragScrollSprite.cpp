/*
 * Keeps a map node at the negative of its corner, the map point in the screen's upper left. Moves
 * store the corner asked for in wanted_ and place the node by what inside() allows of it, so a
 * resize can work from the original wish again. Touches go through touched() and end in moveTo()
 * as well. While a glide runs no new drag begins, and glideTo() lets go of the finger that holds
 * the map.
 */
#include "game/ui/DragScrollSprite.h"

#include <algorithm>

#include "engine/scene/Stage.h"

namespace {

constexpr float SLIP = 10;  // a finger that moves less still taps what lies on the map

// A map that is smaller than the screen lies in its middle.
float within(float corner, float map, float screen) {
  // A map of 1000 on a screen of 800 has room 200, so its corner runs from 0 to 200. A map of 600
  // has room -200 and gets -100, which leaves 100 free on each side.
  float room = map - screen;
  return std::round(room > 0 ? std::clamp(corner, 0.f, room) : room / 2);
}

}  // namespace

DragScrollSprite::DragScrollSprite(Size size, Point shown) : size_(size) {
  moveTo({shown.x - stage().width() / 2, shown.y - stage().height() / 2});
  stage().onResize(*this, [this] {
    // moveTo() would stop a running glide, so a resize leaves that one alone.
    if (!glide_) moveTo(wanted_);
  });
  onTouch([this](Touch& touch) { touched(touch); });
}

void DragScrollSprite::moveTo(Point corner) {
  if (glide_) glide_->stop();
  wanted_ = corner;
  Point at = inside(corner);
  position(-at.x, -at.y);
}

void DragScrollSprite::glideTo(Point corner, Tween::Time time, std::function<void()> done) {
  if (glide_) glide_->stop();
  letGo();
  wanted_ = corner;
  Point at = inside(corner);
  glide_ = tween(*this, time, Ease::InOut).x(-at.x).y(-at.y).then(std::move(done));
}

Point DragScrollSprite::inside(Point corner) const {
  return {within(corner.x, size_.width, stage().width()), within(corner.y, size_.height, stage().height())};
}

Point DragScrollSprite::cornerToSee(const std::vector<Rect>& places, const std::vector<Rect>& covered,
                                    Point near) const {
  constexpr float STEP = 10;
  const Rect screen{0, 0, stage().width(), stage().height()};
  const auto isSeen = [&](Rect place, Point corner) {
    place.x -= corner.x;
    place.y -= corner.y;
    return place.common(screen) == place &&
           std::ranges::all_of(covered, [&](const Rect& each) { return place.common(each).empty(); });
  };
  // Pairs compare by the hidden count first, so a far corner that shows one place more beats a
  // near one.
  const auto cost = [&](Point corner) {
    const auto hidden = std::ranges::count_if(places, [&](auto& place) { return !isSeen(place, corner); });
    return std::pair(hidden, (corner - near).length());
  };
  near = inside(near);
  Point best = near;
  auto least = cost(best);
  // From the far edges on: places that lie there need all of the map.
  for (float x = size_.width - screen.width; x >= 0; x -= STEP)
    for (float y = size_.height - screen.height; y >= 0; y -= STEP)
      if (const auto here = cost({x, y}); here < least) {
        best = {x, y};
        least = here;
      }
  return best;
}

void DragScrollSprite::letGo() {
  finger_.reset();
  dragging_ = false;
}

void DragScrollSprite::touched(const Touch& touch) {
  if (touch.phase == Phase::Began && !finger_ && draggable_ && !glide_) {
    finger_ = touch.finger;
    grabbed_ = corner();
  }
  // An empty finger_ equals no finger, so the moves of a touch that was refused at its start end
  // here too.
  if (finger_ != touch.finger) return;
  if (touch.phase == Phase::Ended || touch.phase == Phase::Cancelled) return letGo();
  if (touch.phase != Phase::Moved) return;
  // Measured from where the finger came down, to go with grabbed_: from x 300 to 250 is -50, and
  // the corner grows by 50.
  Point way = touch.at - touch.began;
  if (!dragging_ && way.length() <= SLIP) return;
  if (!std::exchange(dragging_, true) && takesOver_) stage().takeOver(touch.finger, *this);
  moveTo(grabbed_ - way);
}
