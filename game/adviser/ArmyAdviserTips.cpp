/*
 * Lays out the tip of one skill from its table row: the name in its colour, a fixed text, the
 * description and the icon. A skill that the table lacks leaves the tip empty.
 */
#include "game/adviser/ArmyAdviserTips.h"

#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/core/Language.h"
#include "game/ui/DisplayImageLoader.h"
#include "game/ui/NameColor.h"

ArmyAdviserTips::ArmyAdviserTips(int skillId) {
  constexpr float WIDTH = 258;
  const ArmyAdviserSkillInfo* skill = table<ArmyAdviserSkillInfo>().find(skillId);
  if (!skill) return;
  Label& name = line(skill->skillName, {.size = 20, .bold = true});
  name.position(10, 10);
  colorName(name, 0x778C91);
  line(lang("armyAdviser_5")).position(12, 45);
  line(skill->skillDes, {.color = 0xFFC769}, WIDTH).position(12, 75);
  // Puts the icon's right edge at 270, in line with the description, which begins at 12 and is 258
  // wide.
  add<DisplayImageLoader>(skill->skillIcon, Size{45, 45}).position(WIDTH + 12 - 45, 13);
}
