#pragma once

#include "engine/Owner.h"

// Leads the player back to the first house, if he can and wants to: twice a day for nothing, then for gold.
void tryReset(const Owner& owner);
