/*
 * Maps rows of the leagueLevel table, each pairing a level with experience.
 */
#pragma once

#include "game/core/Table.h"

struct BundLevelExpInfo : Row {
  static constexpr auto TABLE = "leagueLevel";
  int level = column("level");
  int exp = column("exp");
};
