#pragma once

#include <algorithm>

#include "game/core/Table.h"

// The world boss at one level; row 0 stands in for levels that have none.
struct WorldBossVo : Row {
  static constexpr auto TABLE = "worldBossNode";
  int id = column("id");
  int pointLevel = column("pointLevel");
  int generals = column("generals");    // one hero
  int formation = column("formation");  // on one seat
  int initialAnger = column("initialAnger");
};

inline const WorldBossVo* bossOf(int level) {
  const auto& bosses = table<WorldBossVo>();
  const auto boss = std::ranges::find(bosses, level, &WorldBossVo::pointLevel);
  return boss == bosses.end() ? bosses.find(0) : &*boss;
}
