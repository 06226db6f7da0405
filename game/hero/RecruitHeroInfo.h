#pragma once

#include "game/core/Table.h"

struct RecruitHeroInfo : Row {
  static constexpr auto TABLE = "heroHire";
  static constexpr int BLUE = 3, PURPLE = 4, SPECIAL = 6;  // no souls can buy a special one
  int heroId = column("heroId");
  int heroQuality = column("heroQuality");  // the tab: BLUE, PURPLE or SPECIAL
  int viewLevel = column("viewLevel");      // the player's level from which the hero is listed
  int pointId = column("pointId");          // challenge map that must be passed before, 0 none
  int soulType = column("soulType");        // paid with 3 blue or 4 purple souls
  int heroSoul = column("heroSole");
  std::string icon = column("icon");
  int isRecommend = column("isRecommend");
  std::string heroDesc = column("heroDesc");
};
