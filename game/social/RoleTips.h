#pragma once

#include "game/ui/Tips.h"

struct RoleHeroVo;

// What a hero in a profile is worth.
struct RoleTips : BaseTip {
  RoleTips(const RoleHeroVo& shown, int level);
};
