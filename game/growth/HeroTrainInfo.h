#pragma once

#include "game/core/Table.h"

// A hero who can be trained specially.
struct HeroTrainInfo : Row {
  static constexpr auto TABLE = "heroTrain";
  int id = column("id");  // the hero's
};
