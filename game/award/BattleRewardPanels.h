#pragma once

#include "engine/scene/Node.h"
#include "game/award/RewardVo.h"

// How a battle ended: a victory with its stars and rewards, a defeat, or a fight that was watched once more.
std::unique_ptr<Node> makeBattlePanel(const Reward& reward);
