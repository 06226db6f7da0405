#pragma once

#include <array>

#include "game/growth/HeroUpStarInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "game/hero/HeroVo.h"

// Training takes a hero through the levels of his star; then he can rise to the next.
struct StarLevels {
  int first, last;
};
inline constexpr std::array<StarLevels, 4> STAR_LEVELS = {{{1, 20}, {21, 60}, {61, 120}, {121, 200}}};

const HeroUpStarInfo* getHeroUpStarInfo(int heroId);  // null: he cannot rise

// What the next step of training costs and gives; at the top, what the last one did.
const HeroUpStarProInfo* getHeroUpStarProInfo(int type, int trainLevel);

// How far attack, defence, magic and troops have grown, from 0 to 1.
std::array<double, 4> getPropertyGrowValue(const HeroVo& hero);
