#include "game/adviser/ArmyAdviserTips.h"

#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/core/Language.h"
#include "game/ui/DisplayImageLoader.h"

ArmyAdviserTips::ArmyAdviserTips(int skillId) {
  constexpr float WIDTH = 258;
  const ArmyAdviserSkillInfo* skill = table<ArmyAdviserSkillInfo>().find(skillId);
  if (!skill) return;
  line(skill->skillName, {.size = 20, .color = 0x778C91, .bold = true}).position(10, 10);
  line(lang("armyAdviser_5")).position(12, 45);
  line(skill->skillDes, {.color = 0xFFC769}, WIDTH).position(12, 75);
  add<DisplayImageLoader>(skill->skillIcon, Size{45, 45}).position(WIDTH + 12 - 45, 13);
}
