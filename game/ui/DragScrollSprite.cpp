#include "game/ui/DragScrollSprite.h"

#include "engine/scene/Stage.h"

namespace {

constexpr float SLIP = 10;  // a finger that moves less still taps what lies on the map

// A map that is smaller than the screen lies in its middle.
float within(float corner, float map, float screen) {
  float room = map - screen;
  return std::round(room > 0 ? std::clamp(corner, 0.f, room) : room / 2);
}

}  // namespace

DragScrollSprite::DragScrollSprite(Size size, Point shown) : size_(size) {
  moveTo({shown.x - stage().width() / 2, shown.y - stage().height() / 2});
  stage().onResize(*this, [this] {
    if (!glide_) moveTo(corner());
  });
  onTouch([this](Touch& touch) { touched(touch); });
}

void DragScrollSprite::moveTo(Point corner) {
  if (glide_) glide_->stop();
  Point at = inside(corner);
  position(-at.x, -at.y);
}

void DragScrollSprite::glideTo(Point corner, Tween::Time time, std::function<void()> done) {
  if (glide_) glide_->stop();
  letGo();
  Point at = inside(corner);
  glide_ = tween(*this, time, Ease::InOut).x(-at.x).y(-at.y).then(std::move(done));
}

Point DragScrollSprite::inside(Point corner) const {
  return {within(corner.x, size_.width, stage().width()), within(corner.y, size_.height, stage().height())};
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
  if (finger_ != touch.finger) return;
  if (touch.phase == Phase::Ended || touch.phase == Phase::Cancelled) return letGo();
  if (touch.phase != Phase::Moved) return;
  Point way = touch.at - touch.began;
  if (!dragging_ && way.length() <= SLIP) return;
  if (!std::exchange(dragging_, true) && takesOver_) stage().takeOver(touch.finger, *this);
  moveTo(grabbed_ - way);
}
