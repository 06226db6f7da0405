#pragma once

#include "engine/scene/Node.h"

// Stands its children side by side.
class HBox : public Node {
 public:
  explicit HBox(float gap = 0) : gap_(gap) {}

  void layout() {  // after they came or changed
    float x = 0;
    for (int i = 0; i < children(); ++i) {
      child(i).x(x);
      x += child(i).width() + gap_;
    }
  }

 private:
  float gap_;
};
