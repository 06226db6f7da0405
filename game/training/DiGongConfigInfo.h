#pragma once

#include "game/core/Table.h"

// A floor of the underground palace.
struct DiGongConfigInfo : Row {
  static constexpr auto TABLE = "templeConfig";
  int id = column("id");
  int needLevel = column("needLevel");  // of the player
};
