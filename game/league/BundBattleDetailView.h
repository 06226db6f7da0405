#pragma once

#include "engine/Owner.h"

// The player's own duels of the evening, each to be seen again. It goes with the panel that opened it.
void openBundBattleDetail(const Owner& panel);
