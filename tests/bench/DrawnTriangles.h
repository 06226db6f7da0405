#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/render/Painter.h"

// All triangles of one picture, taken from the graphics card's own state while the painter draws them. They
// can be drawn again as often as one likes, by nothing but the calls that it takes, as long as their textures
// live.
class DrawnTriangles {
 public:
  explicit DrawnTriangles(const std::function<void()>& draw);

  void draw() const;  // with the vertex format, indices and blending that the painter has left

 private:
  friend void note(int indices, const void* first);
  struct Call {
    int texture, indices;
    std::array<int, 4> clip;
  };
  std::vector<Painter::Vertex> corners_;
  std::vector<Call> calls_;
};
