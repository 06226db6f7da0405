#pragma once

#include "game/core/Table.h"

// A soul of the war-soul board. The player's own level, experience and bonus come from the server and
// take the place of those in the table.
struct DanceSoulTypeVo : Row {
  static constexpr auto TABLE = "bookUpPro";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  std::string name = column("name");
  int type = column("type");                    // the property, named by "danceSoul_good" + type
  Listed<int> condition = column("condition");  // the soul that this one unlocks, and at which level
  int lv = column("lv");
  int exp = column("exp");
  double value = column("value");
  double init = column("init");
  double grow = column("grow");  // for each level
};
