#pragma once

#include "game/core/Table.h"

// A lead skill, and the figure that the player's role takes with it.
struct HeroAllSkillInfo : Row {
  static constexpr auto TABLE = "heroSkillList";
  int id = column("id");
  int skillId = column("skillId");
  int roleId = column("roleId");  // a HeroInfo
  std::string openIcon = column("Icon1");
  std::string lockedIcon = column("Icon2");
};
