#pragma once

#include "engine/scene/Stage.h"

// A node with a size of its own instead of a scale. It lays itself out once a step when something changed.
class Control : public Node {
 public:
  bool enabled() const { return enabled_; }
  void enabled(bool enabled) {
    if (enabled == enabled_) return;
    enabled_ = enabled;
    layOutLater();
  }

  // What counts for its parent is its size, whatever its children do.
  std::optional<Rect> extent() const override {
    settle();
    return area();
  }

 protected:
  std::optional<Rect> area() const override { return Rect{0, 0, size_.width, size_.height}; }
  void fitWidth(float width) override { resize({width, size_.height}); }
  void fitHeight(float height) override { resize({size_.width, height}); }
  void resize(Size size) {
    if (size == size_) return;
    size_ = size;
    layOutLater();
  }

  Size size_;

 private:
  bool enabled_ = true;
};
