#pragma once

#include "game/item/BaseItemInfo.h"

struct TalismanInfo : BaseItemInfo {
  static constexpr auto TABLE = "protectItem";
  int id = column("id");
  int quality = column("quality");
  int equipQuality = column("equipQuality");
  int hole = column("hole");  // holes that take gems, at most 8
};
