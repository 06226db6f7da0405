#pragma once

#include "game/app/Tour.h"

// From the icon to a new hero and his first story.
void walkFirstRoad(Tour& tour);
