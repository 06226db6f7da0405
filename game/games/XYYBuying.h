#pragma once

#include "engine/Owner.h"

// What the board's dice run on, for gold. The player is asked before.
void buyBoardEnergy(const Owner& scene);
void buyTeleport(const Owner& scene);
