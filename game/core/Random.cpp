#include "game/core/Random.h"

#include <random>

double randomShare() {
  static std::mt19937 generator{std::random_device{}()};
  return std::uniform_real_distribution<>()(generator);
}

int randomBelow(int count) { return static_cast<int>(randomShare() * count); }
