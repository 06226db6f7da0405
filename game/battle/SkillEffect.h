#pragma once

#include "game/battle/BattleSceneView.h"
#include "game/battle/EffectInfo.h"
#include "game/hero/SkillInfo.h"

// What skills look like, each as its row of a table says.

struct SkillNamed {  // a hero uses a skill that is called out
  const BattleAttributeManager& fight;
  int camp;
  std::string name;
};

// The effects of that skill, or none: then the blow is a plain one.
const EffectInfo* getEffectInfo(const SkillInfo& skill);

// From the actor's first one.
int framesToHit(const EffectInfo& effect);

// The actor's blow with its effects. It is over when what follows the hit may begin.
Sequence playSkillEffect(BattleSceneView& field, Blow blow, std::function<void()> lands);

// What those see on whom a skill without effects of its own has struck.
void addCommonHit(AvatarView& struck, const SkillInfo& skill);

// The banner with the skill's name, then its effects.
Sequence playCommanderSkill(BattleSceneView& field, CommanderVo cast, std::function<void()> lands);

// All clips that a fight may need, as names to be loaded: effects, states, figures.
std::vector<std::string> battlePacks(const BattleResList& fight, bool showsSkills = true);
