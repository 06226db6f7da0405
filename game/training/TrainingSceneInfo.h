#pragma once

#include "game/core/Table.h"

// A chapter of the training mode.
struct TrainingSceneInfo : Row {
  static constexpr auto TABLE = "trialChapter";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  Listed<int> nodeIds = column("nodeIds");  // three points, the last is the boss
  std::string icon = column("icon");
  std::array<int, 2> level = column("level");
  Listed<int> rewardRate = column("rewardRate");  // of the experience in percent, the boss's first
  std::string name = column("name");
};
