#pragma once

#include "game/campaign/ChallengePointInfo.h"
#include "game/campaign/StorylinePointInfo.h"
#include "server/Fight.h"
#include "server/Player.h"

// Those who stand in the player's line-up, with his adviser. He himself may be away.
Army armyOf(const Player& player);

// Those who hold a point, when a player of that level comes.
Army armyOf(const StorylinePointInfo& point, int level);
Army armyOf(const ChallengePointInfo& point, int level);

int powerOf(const Army& army);
