#pragma once

#include <random>

inline std::mt19937& dice() {  // all that the server throws; a test may seed them
  static std::mt19937 dice{std::random_device{}()};
  return dice;
}

// A number from 0 on and below `sides`.
inline int roll(int sides) { return std::uniform_int_distribution(0, sides - 1)(dice()); }

inline bool chance(int percent) { return roll(100) < percent; }

template <class List>
const auto& pick(const List& list) {  // which is not empty
  return list[roll(static_cast<int>(list.size()))];
}
