#pragma once

#include <cstdint>

// For looks and proposals. What counts in the game is decided by the server.
double randomShare();        // 0 to 1, never 1
int randomBelow(int count);  // 0 to count − 1
void seedRandom(uint32_t seed);  // for a test that wants the same again
