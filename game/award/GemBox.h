#pragma once

#include "engine/scene/Clip.h"

// A treasure chest that opens at once, with its sound. Its pack is loaded by whoever shows it.
class GemBox : public Node {
 public:
  GemBox();
  Clip& mov_openBox;
};
