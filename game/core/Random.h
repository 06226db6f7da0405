#pragma once

#include <cstdint>
#include <iterator>
#include <utility>

// For looks and proposals. What counts in the game is decided by the server.
double randomShare();        // 0 to 1, never 1
int randomBelow(int count);  // 0 to count − 1
template <class List>
void shuffle(List& list) {
  for (auto left = static_cast<int>(std::size(list)); left > 1; --left)
    std::swap(list[left - 1], list[randomBelow(left)]);
}
void seedRandom(uint32_t seed);  // for a test that wants the same again
