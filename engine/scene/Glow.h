#pragma once

#include "engine/scene/Node.h"

// Light around a node, in the node's own shape. It lies behind the node and goes with it.
void glow(Node& around, Color color = 0xFFE060);
