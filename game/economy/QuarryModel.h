#pragma once

#include <cstdint>

#include "game/core/Model.h"

struct QuarryDugRes {};

// The quarry as the last dig left it.
class QuarryModel : public Model {
 public:
  QuarryModel();

  int stone = 0;          // strengthening stones that the player may take
  int multi = 1;          // what the next dig yields is multiplied by
  bool isSelect = false;  // he has to choose: take the stones or keep the multiplier
  int64_t found = 0;      // stones that the last gain has brought: a dig's comes right before its news

  int dragUntilMuti = 0;  // silver shovels dig on until the multiplier is as high; 0: each dig is his own

 private:
  int64_t stones_;
};
