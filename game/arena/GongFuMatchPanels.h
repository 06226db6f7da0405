#pragma once

#include <memory>

#include "engine/scene/Node.h"

struct GongFuMatchRankVo;

// What stands on the tournament's stage, one after the other. The first two follow the model by themselves.
std::unique_ptr<Node> makeApplyPanel();  // until the first round: sign-up and cheers
std::unique_ptr<Node> makeRankPanel();   // after each round: the standings
std::unique_ptr<Node> makeOverPanel(const GongFuMatchRankVo& result);  // what the player gets for it
