#pragma once

#include "game/core/Table.h"

// What every item has, whatever its kind.
struct BaseItemInfo : Row {
  std::string name = column("name");
  std::string icon = column("icon");
};
