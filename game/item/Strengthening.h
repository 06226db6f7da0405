#pragma once

#include "game/item/ItemVo.h"

struct MagicWeaponStageInfo;

// The next level of a magic weapon; null: it rises no more.
const MagicWeaponStageInfo* nextStageOf(const ItemVo& item);

bool canStrengthen(const ItemVo& item);  // now: the player is old enough and can pay for it
