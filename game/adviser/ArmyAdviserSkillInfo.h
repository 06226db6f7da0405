#pragma once

#include "game/battle/SkillImpact.h"

struct ArmyAdviserSkillInfo : SkillImpact {
  static constexpr auto TABLE = "commanderSkill";
  int skillId = column("skillId");
  std::string skillName = column("skillName");
  std::string skillDes = column("skillDes");
  std::string skillIcon = column("skillIcon");
  int skillEffectId = column("skillEffectId");
  int effectObject = column("effectObject");  // 1 the caster's side, 2 the other
  int effectScope = column("effectScope");    // 5 the whole side
  std::string skillSound = column("skillsound");
  // Our server's alone, as its impact:
  int stateValue = column("stateValue");  // of its states, instead of their own
  int turns = column("turns");
};
