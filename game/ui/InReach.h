#pragma once

#include "engine/scene/Node.h"

// Whether a finger that comes down there meets it: that is on the screen, and nothing lies over it.
bool isInReach(const Node& node, Point onStage);
bool isInReach(const Node& node);  // in its middle
