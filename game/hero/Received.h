#pragma once

#include "game/hero/HeroVo.h"
#include "proto/hero.pb.h"

// A hero as messages tell him: the player's own, or another player's.
HeroVo heroOf(const msg::HeroInfoResMsg& message);
