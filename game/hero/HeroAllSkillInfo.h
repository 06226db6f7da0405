#pragma once

#include "game/core/Table.h"

// A lead skill, and the figure that the player's role takes with it.
struct HeroAllSkillInfo : Row {
  static constexpr auto TABLE = "heroSkillList";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  int skillId = column("skillId");
  int roleId = column("roleId");  // a HeroInfo
  std::string openIcon = column("Icon1");
  std::string lockedIcon = column("Icon2");
};

inline const HeroAllSkillInfo* getHeroSkillInfo(int skillId) {
  for (const HeroAllSkillInfo& skill : table<HeroAllSkillInfo>())
    if (skill.skillId == skillId) return &skill;
  return nullptr;
}

// The lead skill that makes the role this figure, -1 none.
inline int getSkillId(int roleId) {
  int skillId = -1;
  for (const HeroAllSkillInfo& skill : table<HeroAllSkillInfo>())
    if (skill.roleId == roleId) skillId = skill.skillId;
  return skillId;
}
