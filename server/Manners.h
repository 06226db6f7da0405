#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/platform/Time.h"

// What somebody may do so many times at one go. Each time comes back after a while.
class Allowance {
 public:
  constexpr Allowance(int most, int64_t eachAfter) : lasts_((most - 1) * eachAfter), eachAfter_(eachAfter) {}

  bool isSpent() const { return wholeAt_ > wallClock() + lasts_; }
  void spend() { wholeAt_ = std::max(wholeAt_, wallClock()) + eachAfter_; }
  bool take() {  // false: it is spent
    const bool isLeft = !isSpent();
    if (isLeft) spend();
    return isLeft;
  }

 private:
  int64_t lasts_, eachAfter_;  // ms
  int64_t wholeAt_ = 0;        // server clock in ms
};

// How much of a player others have to bear. Nobody who plays notices the last two; they are there for whoever
// would drown others. They outlast his connection.
struct Manners {
  Allowance linesToMany{1, 3 * SECOND};
  Allowance linesToOne{10, 3 * SECOND};  // and other words, such as that he wants a friend
  Allowance deeds{40, SECOND};           // that others hear of at once
};
