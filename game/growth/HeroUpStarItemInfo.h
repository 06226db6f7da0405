#pragma once

#include "game/core/Table.h"

// The same materials as HeroMaterialInfo, as the star-up screen shows them.
struct HeroUpStarItemInfo : Row {
  static constexpr auto TABLE = "heroUpItem";
  int id = column("id");
  int quality = column("quality");
  std::string name = column("name");
  std::string icon = column("icon");
  std::string desc = column("desc");
};
