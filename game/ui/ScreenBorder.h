#pragma once

#include "engine/scene/Node.h"

// Darkens the edges of the screen: over a scene's map, below its controls.
void buildScreenBorder(Node& scene);
