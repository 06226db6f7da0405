#pragma once

#include <array>

#include "game/growth/HeroUpStarInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "game/hero/HeroVo.h"

const HeroUpStarInfo* getHeroUpStarInfo(int heroId);  // null: he cannot rise

// What the next step of training costs and gives; at the top, what the last one did.
const HeroUpStarProInfo* getHeroUpStarProInfo(int type, int trainLevel);

// How far attack, defence, magic and troops have grown, from 0 to 1.
std::array<double, 4> getPropertyGrowValue(const HeroVo& hero);
