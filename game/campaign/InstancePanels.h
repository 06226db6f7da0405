#pragma once

#include "engine/scene/Node.h"

// The name of the open map, for six seconds across the screen, below what its enemy calls, as soon as nothing
// else covers the map. What is added to the map later lies above it, such as the controls with their hints.
void showChapter(Node& map);

// The open map is done: its one button leads to the next chapter, or back to the challenges.
void openFinishPanel();
