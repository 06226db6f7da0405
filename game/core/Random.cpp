/*
 * Both draws share one generator, seeded from the device at first use, so seedRandom() makes their
 * sequence repeat.
 */
#include "game/core/Random.h"

#include <random>

namespace {

std::mt19937& generator() {
  static std::mt19937 generator{std::random_device{}()};
  return generator;
}

}  // namespace

double randomShare() { return std::uniform_real_distribution<>()(generator()); }

int randomBelow(int count) { return static_cast<int>(randomShare() * count); }

void seedRandom(uint32_t seed) { generator().seed(seed); }
