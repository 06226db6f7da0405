#pragma once

#include "engine/controls/Control.h"

// What a bar is made of. A full one has all of it, a thin one only a thumb.
struct ScrollBarParts {
  std::unique_ptr<Node> thumb, track, back, forth;
};

// Shows which part of a content is seen, and asks for another part when it is used.
class ScrollBar : public Control {
 public:
  explicit ScrollBar(ScrollBarParts parts);

  void vertical(bool vertical);
  float breadth() const;
  void show(float at, float seen, float whole);
  void onMove(std::function<void(float to)> moved) { moved_ = std::move(moved); }

 protected:
  void layOut() override;

 private:
  struct Part {
    Node* node = nullptr;
    Size natural;
  };
  Part take(std::unique_ptr<Node> node);
  float natural(const Part& part) const { return vertical_ ? part.natural.height : part.natural.width; }
  void place(const Part& part, float from, float length);
  void touched(Touch& touch);
  void dragThumb(const Touch& touch);

  Part track_, back_, forth_, thumb_;
  bool vertical_ = true;
  float at_ = 0, seen_ = 1, whole_ = 1;
  float thumbRoom_ = 0;  // how far the thumb can go
  float grabbed_ = 0;    // where it stood when the finger came down
  std::function<void(float)> moved_;
};
