#pragma once

#include <cstdint>

// Gold that the arena takes, besides what the table of prices says.

inline constexpr int MISSED_ARENA_AWARD = 10;  // of a day before the latest

// To end the pause after a challenge: 1 for each minute that is left, begun or whole, and 5 at most.
inline constexpr int priceOfArenaPause(int64_t left) {  // in ms
  constexpr int64_t MINUTE = 60'000, MOST = 5;
  const int64_t minutes = (left + MINUTE - 1) / MINUTE;
  return static_cast<int>(left <= 0 ? 0 : minutes < MOST ? minutes : MOST);
}
