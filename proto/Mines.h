#pragma once

#include <algorithm>
#include <cstdint>

// The gold mines, besides what their table says.

inline constexpr int PRICE_OF_DOUBLE_YIELD = 20;  // in gold
inline constexpr int MINE_ATTEMPTS_FOR_SALE = 5;  // a day, to everybody

// Coins in a hole that somebody has held for so many ms. It yields something with each full five minutes, and
// never holds more than the most. Some may have been in it before.
inline constexpr int64_t MINE_YIELDS_EVERY = 300'000;
inline constexpr int coinsInHole(int64_t held, int perTime, bool isDouble, int before, int most) {
  const int64_t times = std::max<int64_t>(0, held) / MINE_YIELDS_EVERY;
  return static_cast<int>(std::min<int64_t>(most, times * perTime * (isDouble ? 2 : 1) + before));
}

// What a fight for them brings or costs, by the rate in the table.
inline constexpr int shareOfHole(int coins, double rate) { return static_cast<int>(coins * rate); }
