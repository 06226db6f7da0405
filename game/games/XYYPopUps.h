#pragma once

#include "game/ui/Modules.h"

// What opens above the board, and nowhere else.
inline constexpr Module<> XYY_STORE{"XYY_STORE"}, XYY_ANSWER{"XYY_ANSWER"}, XYY_MINING{"XYY_MINING"};
