#pragma once

#include <optional>

#include "engine/scene/Node.h"

// Where a node lies on the screen, whatever size that has: at an edge or around the middle of each axis. An
// offset below 1 is a share of the screen.
//   grabFloat(panel, {.right = 10, .middleY = 0});
struct FloatPlace {
  std::optional<float> left, middleX, right;
  std::optional<float> top, middleY, bottom;
  bool byPoint = false;  // its size does not count, only its origin
  Size centred;          // the edges are those of an area of this size in the middle of a larger screen
};
void grabFloat(Node& node, const FloatPlace& place);
