#pragma once

#include "game/core/Table.h"

struct ArmyAdviserLevelInfo : Row {
  static constexpr auto TABLE = "commanderLevel";
  int level = column("level");
  std::string name = column("name");
  std::string star = column("star");
  int exp = column("exp");            // to the next level
  int heroic = column("heroic");      // a tenth of a percent more damage each
  int tenacity = column("tenacity");  // a tenth of a percent less damage taken each
  int skillId = column("skillId");
  std::string battleIcon = column("battleIcon");
  std::string icon = column("icon");
  std::string quality = column("quality");
};
