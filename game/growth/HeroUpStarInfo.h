#pragma once

#include "game/core/Table.h"

inline constexpr int TOP_STAR = 5;

// How a hero rises in stars. Star n stands at place n - 1 of the lists.
struct HeroUpStarInfo : Row {
  static constexpr auto TABLE = "heroUpGrow";
  int id = column("id");
  int heroId = column("heroId");
  std::string name = column("name");
  int type = column("type");  // which HeroUpStarProInfo rows
  Listed<Listed<std::string>> stars = columns<Listed<std::string>>("star", TOP_STAR);  // attribute id, value
  // Materials it costs.
  Listed<Listed<ItemCount>> items = columns<Listed<ItemCount>>("item", TOP_STAR);
};

// Null: the hero cannot rise.
inline const HeroUpStarInfo* getHeroUpStarInfo(int heroId) {
  for (const HeroUpStarInfo& info : table<HeroUpStarInfo>())
    if (info.heroId == heroId) return &info;
  return nullptr;
}
