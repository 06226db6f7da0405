#pragma once

#include "game/core/Listed.h"
#include "server/battle/Fight.h"

// Who holds a place of the merit field or a floor of the palace: heroes of one level, the most important
// first. They come in such numbers as a point of the storyline has at that level.
struct Guards {
  Guards(std::vector<int> heroes, int level);

  int level;
  Listed<int> generals, formation;  // heroes, and the seat of each, 0 to 15
  Listed<int> addHp;                // none has more

  Army army(int point) const;
};
