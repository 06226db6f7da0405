#pragma once

#include "game/core/Table.h"

// One price tier of a function that is paid with gold. Today's uses, counted from 0, cost `consume` while
// they are below `region`; uses beyond the last tier cost what that one says. A first tier with region 0
// is a flat price.
struct ConsumeInfo : Row {
  static constexpr auto TABLE = "consume";
  int id = column("id");
  int featureId = column("featureId");
  int region = column("region");
  int consume = column("consume");
};
