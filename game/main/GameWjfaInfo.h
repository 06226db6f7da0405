#pragma once

#include "game/core/Table.h"

// A feature that the main screen announces before it opens, in the order of the campaign.
struct GameWjfaInfo : Row {
  static constexpr auto TABLE = "gameWjfa";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  int chapter = column("chapter");  // campaign map - 300
  int point = column("point");      // which of its points
  int pointId = column("pointId");
  int level = column("level");
  std::string icon = column("icon");
  std::string describe1 = column("describe1");  // on the main screen
  std::string describe2 = column("describe2");  // in its panel
};
