#pragma once

#include "engine/scene/Node.h"

// The name of the open map, for six seconds across the screen. It goes with its map.
void showChapter(const Node& map);

// The open map is done: its one button leads to the next chapter, or back to the challenges.
void openFinishPanel();
