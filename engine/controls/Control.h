#pragma once

#include "engine/scene/Stage.h"

// A node with a size of its own instead of a scale. It lays itself out once a step when something changed.
class Control : public Node {
 public:
  bool enabled() const { return enabled_; }
  void enabled(bool enabled) { change(enabled_, enabled); }

  // What counts for its parent is its size, whatever its children do.
  std::optional<Rect> extent() const override { return area(); }

 protected:
  std::optional<Rect> area() const override {
    settle();
    return Rect{0, 0, size_.width, size_.height};
  }
  void fitWidth(float width) override { resize({width, given_.height}); }
  void fitHeight(float height) override { resize({given_.width, height}); }
  void resize(Size size) {
    if (size == given_) return;
    size_ = given_ = size;
    layOutLater();
  }

  // For setters.
  template <class T>
  void change(T& member, const T& value) {
    if (member == value) return;
    member = value;
    layOutLater();
  }

  // For layOut(): where it was given no width or height, it takes what it needs.
  void need(Size needed) {
    size_ = {given_.width > 0 ? given_.width : needed.width,
             given_.height > 0 ? given_.height : needed.height};
  }

  Size size_, given_;

 private:
  bool enabled_ = true;
};
