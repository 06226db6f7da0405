#pragma once

#include "engine/platform/Time.h"

// How much of each step the loading of resources may take: little, so that the picture goes on moving. Where
// nobody looks it may all be done in the next one, or nothing.
inline constexpr milliseconds ON_SCREEN = 8ms, IN_ONE_STEP = 1min;
void paceLoading(milliseconds ofEachStep = ON_SCREEN);
