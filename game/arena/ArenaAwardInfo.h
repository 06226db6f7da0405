#pragma once

#include "game/core/Table.h"

struct ArenaAwardInfo : Row {
  static constexpr auto TABLE = "arenaAward";
  int id = column("id");
  // From and to, or one number for all up to it that no earlier row took.
  std::vector<int> rank = column("rank");
  int coin = column("coin");
  int prestige = column("prestige");
  int yuanbao = column("yuanbao");
};
