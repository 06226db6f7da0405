#pragma once

#include <vector>

// How far the campaign lets a player come who thinks about what he does, and one who does not. Whoever
// changes enemies, heroes or what makes them stronger sees here what it means.

// The diligent one wears and strengthens what he can pay for, lights stars, hires whom he can and has the
// sturdy in front. The careless one leaves his bag shut, and has those in front who are easily hurt.
enum class Habit { Diligent, Careless };

struct Station {
  int point = 0;
  int level = 0;        // of the player when he comes there
  double won = 0;       // of all tries
  double rounds = 0;    // on average
  double soldiers = 0;  // that he has left after a win
};

// From point to point, up to that map, as if he always won in the end.
std::vector<Station> marchThroughStoryline(Habit habit, int lastMap, int tries);

// Each point of the challenges as soon as he may go there from the storyline.
std::vector<Station> marchThroughChallenges(Habit habit, int lastMap, int tries);
