#pragma once

#include "game/core/Model.h"

struct QuarryDugRes {};

// The quarry as the last dig left it.
class QuarryModel : public Model {
 public:
  int stone = 0;          // strengthening stones that the player may take
  int multi = 1;          // what the next dig yields is multiplied by
  bool isSelect = false;  // he has to choose: take the stones or keep the multiplier

  int dragUntilMuti = 0;  // silver shovels dig on until the multiplier is as high; 0: each dig is his own
};
