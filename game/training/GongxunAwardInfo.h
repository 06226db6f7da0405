#pragma once

#include "game/core/Table.h"

// What a level of the merit field yields.
struct GongxunAwardInfo : Row {
  static constexpr auto TABLE = "skyGodAward";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");  // the level
  int winAward = column("winAward");
  int bossWinAward = column("bossWinAward");
  int collectValue = column("collectValue");
};
