#pragma once

#include "game/core/Table.h"

// The award of a place in the escort ranking; 11 is for all who are not in it.
struct DeliveryRankAwardInfo : Row {
  static constexpr auto TABLE = "transrankinfo";
  static constexpr bool AS_IN_FILE = true;
  int rankid = column("rankid");
  int awardid = column("awardid");
};
