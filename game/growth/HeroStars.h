#pragma once

#include <array>
#include <vector>

#include "game/growth/HeroUpStarInfo.h"
#include "game/growth/HeroUpStarProInfo.h"
#include "game/hero/HeroVo.h"

// What the next step of training costs and gives; at the top, what the last one did.
const HeroUpStarProInfo* getHeroUpStarProInfo(int type, int trainLevel);

int trainingCost(const HeroVo& hero);                      // in hero souls, of his next level
std::vector<ItemCount> starMaterials(const HeroVo& hero);  // that his next star costs
int64_t ownedMaterial(int material);

// Now: the player has what it costs.
bool canTrain(const HeroVo& hero);
bool canGrow(const HeroVo& hero);  // by training, or to his next star
bool canSomebodyGrow();            // of those who fight

// A lesson about training, or about a star, is under way, and the player has what it costs for this hero.
bool canFollowLesson(const HeroVo& hero);

// How far attack, defence, magic and troops have grown, from 0 to 1.
std::array<double, 4> getPropertyGrowValue(const HeroVo& hero);
