#pragma once

#include "game/battle/BattleVo.h"

// The clips that an adviser's cast needs, its banner's included.
std::vector<std::string> clipsOf(const CommanderVo& cast);
