#pragma once

#include "engine/scene/Sequence.h"
#include "game/battle/BattleVo.h"
#include "game/formation/FormationModel.h"

// When a battle has been seen: tells the server, and shows the player how it ended and what he has won.
Sequence showBattleResult(const BattleResList& battle, Fight fight, bool isAbandon);
