#pragma once

#include <vector>

#include "game/award/ItemShowVo.h"

// What the player has just gained: it stands over everything else for a moment, rises and is gone. A gain
// that comes while another one shows pushes that upwards.
void floatGains(const std::vector<ItemShowVo>& gains);
bool areGainsInSight();
