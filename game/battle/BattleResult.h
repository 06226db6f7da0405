#pragma once

#include "engine/scene/Sequence.h"
#include "game/award/RewardVo.h"
#include "game/battle/BattleVo.h"

// Its panel leads out of the battle. One that can't be shown holds nobody back, and nothing from him.
Sequence showReward(Reward reward);

// Whether the server may have heard of the end of a fight, and said what it brought, before the line broke.
bool isReportedAgain();

// When a battle has been seen: tells the server, and shows the player how it ended and what he has won.
Sequence showBattleResult(const BattleResList& battle, bool isAbandon);
