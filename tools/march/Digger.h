#pragma once

#include "server/Player.h"

// How somebody fares in a gold mine who comes at nine and at seven, harvests, and tries any hole until one is
// his.
struct Digging {
  int fights = 0, won = 0;
  int taken = 0, kept = 0;  // holes, and those that he had until they were full
};

Digging dig(const Player& like, int level, int days);
