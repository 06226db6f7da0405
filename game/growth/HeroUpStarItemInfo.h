#pragma once

#include "game/hero/HeroMaterialInfo.h"

// The same materials, as the star-up screen shows them.
struct HeroUpStarItemInfo : HeroMaterialInfo {};
