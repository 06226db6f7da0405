#pragma once

#include "tools/tour/Tour.h"

// Waits for the story that follows, and taps through it and those that come after it.
void hearOut(Tour& tour);
