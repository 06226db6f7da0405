#pragma once

#include <functional>

#include "server/battle/Fight.h"
#include "tools/march/Lord.h"

// How far the campaign lets a player come who thinks about what he does, and one who does not. Whoever
// changes enemies, heroes, prices or awards sees here what it means.

// A point where he fights, as it was for the first time.
struct Station {
  int point = 0;
  int day = 0, level = 0;  // of his
  Army army;               // likewise
  double won = 0;          // of all tries with it
  double rounds = 0;       // on average
  double soldiers = 0;     // that he has left after a win
  int tries = 0;           // until he had really won, on the same day or later
  bool isWon = false;
};

struct Road {
  std::vector<Station> storyline, challenges;
};

struct Plan {
  Manner manner = Manner::Diligent;
  Taste taste = {};
  int lastMap = 0;    // of the storyline
  int tries = 0;      // to measure what `won` tells; 0 to come there faster
  int battles = 30;   // a day, up to half of them for the awards of challenges
  uint32_t luck = 1;  // another one with each number
  std::function<void(const Lord&)> onLevel = [](auto&) {};  // when he has reached another one, ready to fight
};

// From point to point. Where the diligent one fails for days he is let through, the careless one at once.
Road march(const Plan& plan);
