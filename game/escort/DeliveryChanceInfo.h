#pragma once

#include "game/core/Table.h"

// A kind of cart; 6 is the best.
struct DeliveryChanceInfo : Row {
  static constexpr auto TABLE = "transrate";
  int id = column("id");
  int yuanbao = column("yuanbao");  // the price of taking it at once
};
