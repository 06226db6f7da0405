#pragma once

#include "game/core/Table.h"

struct DailyActionInfo : Row {
  static constexpr auto TABLE = "dailyAction";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");  // also tells which screen its button opens
  std::string action = column("action");
};
