#pragma once

#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/PointEnemies.h"
#include "game/campaign/StorylinePointInfo.h"
#include "server/Player.h"
#include "server/battle/Fight.h"

// Those who stand in the player's line-up, with his adviser. He himself may be away.
Army armyOf(const Player& player);

// Those who hold a point, when a player of that level comes.
Army armyOf(const StorylinePointInfo& point, int level);
Army armyOf(const ChallengePointInfo& point, int level);

// Those of whom no table says how they strike: they are armed as their level asks.
Army armyOf(int point, const std::vector<PointEnemy>& enemies, int level);

// Where guards of that level stand, in order of their importance.
std::vector<int> seatsOfGuards(int level);

int powerOf(const Army& army);
