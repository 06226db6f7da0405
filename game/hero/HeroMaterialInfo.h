#pragma once

#include "game/core/Table.h"

// What challenges yield and stars cost, as the bag and the rewards show it.
struct HeroMaterialInfo : Row {
  static constexpr auto TABLE = "heroUpItem";
  int id = column("id");
  int quality = column("quality");
  std::string name = column("name");
  std::string icon = column("icon");
  std::string desc = column("desc");
};
