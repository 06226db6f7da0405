#pragma once

#include <vector>

#include "engine/scene/Tween.h"

// A map that is larger than the screen. The player drags it, and its edges never come into the screen.
// Whatever lies on the map is added to it.
class DragScrollSprite : public Node {
 public:
  // The screen shows the map's middle first, or another point of it.
  explicit DragScrollSprite(Size size) : DragScrollSprite(size, {size.width / 2, size.height / 2}) {}
  DragScrollSprite(Size size, Point shown);

  void draggable(bool draggable) { draggable_ = draggable; }
  // A drag takes the finger away from what lies on the map, unless that has a measure of its own for taps.
  void takesOver(bool takesOver) { takesOver_ = takesOver; }

  // The point that lies in the screen's left upper corner.
  Point corner() const { return Point{} - position(); }
  void moveTo(Point corner);
  // The player cannot drag it until it is there.
  void glideTo(Point corner, Tween::Time time = 1s, std::function<void()> done = {});

  // The corner nearest to this one from which these places of the map are in sight: on the screen, and not
  // behind what covers it. Where that can't be, as many of them as possible.
  Point cornerToSee(const std::vector<Rect>& places, const std::vector<Rect>& covered, Point near) const;

 protected:
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }

 private:
  void touched(const Touch& touch);
  void letGo();
  Point inside(Point corner) const;

  Size size_;
  Point wanted_;  // the corner, also while a large screen can't show it
  bool draggable_ = true, takesOver_ = true;
  Ref<Tween> glide_;
  std::optional<int> finger_;
  bool dragging_ = false;
  Point grabbed_;  // the corner when the finger came down
};
