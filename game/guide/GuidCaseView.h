#pragma once

#include <string>

#include "engine/scene/Node.h"

// A framed hint of the tutorial that points at something. There is one at a time on all screens, and it takes
// no touches: what lies below stays usable.
struct GuidCase {
  bool pointsLeft = false;  // else to the right
  bool isUp = true;         // the pointer is at its upper edge, else at the lower one
};
void openGuid(Node& on, Point at, const std::string& text, const GuidCase& look = {});
void openGuid(Node& on, const Node& target, const std::string& text,
              const GuidCase& look = {});  // at its middle
void deleteGuid();
