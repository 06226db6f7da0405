#pragma once

#include "game/core/Table.h"

// One written character of a skill's name.
struct ArmyAdviserSkillNameInfo : Row {
  static constexpr auto TABLE = "commanderSkillName";
  std::string id = column("ID");  // as "1_3"
  std::string icon = column("icon");
};
