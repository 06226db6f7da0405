#pragma once

#include "game/ui/Tips.h"

// What a skill of the adviser does.
struct ArmyAdviserTips : BaseTip {
  explicit ArmyAdviserTips(int skillId);
};
