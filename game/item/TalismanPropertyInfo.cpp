#pragma once

#include "game/core/Table.h"

struct TalismanPropertyInfo : Row {
  static constexpr auto TABLE = "protectItemAttribute";
  std::string id = column("id");
};
