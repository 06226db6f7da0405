#pragma once

#include "game/core/Table.h"

struct DailyActionInfo : Row {
  static constexpr auto TABLE = "dailyAction";
  int id = column("id");  // also tells which screen its button opens
  std::string action = column("action");
};
