#pragma once

#include "engine/scene/Node.h"

// The name of the open map, for six seconds across the screen, as soon as nothing else covers the map. It
// goes with it.
void showChapter(const Node& map);

// The open map is done: its one button leads to the next chapter, or back to the challenges.
void openFinishPanel();
