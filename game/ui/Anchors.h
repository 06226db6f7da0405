#pragma once

#include "engine/scene/Stage.h"

// Layouts are drawn for a stage of 800 × 450. On a larger one an anchored node keeps its distance from an
// edge or from the middle, also inside another anchored one.
enum class Anchor { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// At once, from the place that its layout gave it, and whenever the stage's size changes.
void anchor(Node& node, Anchor anchor);
