#pragma once

#include <functional>
#include <string>
#include <vector>

#include "server/Player.h"
#include "server/battle/Fight.h"

// A question that tools/player-odds answers. It stands in a file of its own here:
//
//   const Odds arena{"arena", "how far a player climbs in thirty days", [] { … }};
struct Odds {
  Odds(std::string word, std::string about, std::function<void()> answer);

  std::string word, about;
  std::function<void()> answer;
};

// Somebody with his army as it fights.
struct Contender {
  explicit Contender(Player player);

  Player player;
  Army army;
};
const std::vector<Contender>& allLords();         // of a new world, by level
const std::vector<Contender>& diligentPlayers();  // who have marched with other luck, and without a taste

// The share of their fights that the first one wins; the same each time.
double winsOf(const Contender& one, const Contender& other, int fights);

struct Mean {
  void add(double value) {
    sum += value;
    ++count;
  }
  double of() const { return count ? sum / count : 0; }

  double sum = 0;
  int count = 0;
};
