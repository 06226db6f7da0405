#pragma once

#include <functional>

#include "engine/scene/Node.h"

// Whether a finger that comes down there meets it: that is on the screen, and nothing lies over it.
bool isInReach(const Node& node, Point onStage);
bool isInReach(const Node& node);  // in its middle

// Whether any of it is shown in that place of the stage, be it covered or not.
bool isShownIn(const Node& node, const Rect& place);

// The Enter key, whoever has the focus. What lies over the node keeps it from there.
void onEnter(Node& node, std::function<void()> pressed);
