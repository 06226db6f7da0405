#pragma once

#include "game/battle/BattleAttributeManager.h"
#include "game/battle/BattleStage.h"
#include "game/battle/EffectClip.h"
#include "game/battle/EffectInfo.h"
#include "game/hero/SkillInfo.h"

// Where the clips of a skill lie. Each scope has a shape: a line in SkillShape.cpp.

// A blow whose skill has an effect.
struct SkillHit {
  const SkillInfo& skill;
  const EffectInfo& effect;
  Blow blow;
  Point actor;  // where he stands now
  const BattleAttributeManager& heroes;
};

std::vector<EffectClip> firstClip(const SkillHit& hit);  // at the actor
std::vector<EffectClip> areaClips(const SkillHit& hit);
std::vector<EffectClip> hitClips(const SkillHit& hit);

// At which frame a clip of the area or of a hit lets the fight go on, but not before those struck react.
int lastFrameAwaited(const SkillHit& hit, int lastFrame);

inline constexpr Point CENTRE_COORD[] = {{565, 319}, {235, 182}};  // of each camp
Point getlineCenterCoord(BattleSeat at);                           // from where his row is measured

// Where two are named, each camp has its own.
std::string nameFor(int camp, const std::vector<std::string>& names);
