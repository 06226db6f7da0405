#pragma once

#include "game/core/Table.h"

struct KIVBuyInfo : Row {
  static constexpr auto TABLE = "kivbuyInfo";
  int id = column("id");
};
