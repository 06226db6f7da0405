#pragma once

#include "game/battle/BattleVo.h"

// How a hero is presented: the player's own figure bears his name.
struct HeroTipVo {
  std::string heroName, headImageRes;
  int level = 0;
  uint32_t color = 0xFFFFFF;
};

HeroTipVo setHeroTipVo(const BattleResList& fight, const BattleHeroVo& hero);
