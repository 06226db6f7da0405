#pragma once

#include "engine/platform/Time.h"

// How much of each step the loading of resources may take: little, so that the picture goes on moving. Where
// nobody looks, a test has it all done in the next step, or nothing.
void paceLoading(milliseconds ofEachStep = 8ms);
