#pragma once

#include "game/core/Table.h"

// What a training level of a kind of heroes costs and gives.
struct HeroUpStarProInfo : Row {
  static constexpr auto TABLE = "heroUpPro";
  int id = column("id");
  int type = column("type");
  int level = column("level");          // 1 to 200
  int itemCount = column("itemCount");  // hero souls
  int atk = column("atk");
  int dfs = column("dfs");
  int mp = column("mp");
  int hp = column("hp");
};

// Training takes a hero through the levels of his star; then he can rise to the next.
struct StarLevels {
  int first, last;
};
inline constexpr std::array<StarLevels, 4> STAR_LEVELS = {{{1, 20}, {21, 60}, {61, 120}, {121, 200}}};
