#pragma once

#include <vector>

#include "server/World.h"

// The ladder of the arena. Each rank from 1 to the last has one holder.

int rankOf(const World& world, int64_t player);  // 0: he is not on it

struct Rung {
  int rank = 0;
  const Player* holder = nullptr;
};
Rung firstRung(const World& world);

// Whom he can challenge, by rank: seven who stand above him, or the others of the first eight.
std::vector<Rung> rivalsOf(const World& world, int64_t player);

// Within a deed.
void joinLadder(World& world, int64_t player);  // behind the last; who is on it stays where he is
void swapPlaces(World& world, int64_t one, int64_t other);
