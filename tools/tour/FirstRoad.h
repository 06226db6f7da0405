#pragma once

#include "tools/tour/Tour.h"

// From the icon to a new hero and his first story.
void walkFirstRoad(Tour& tour);
