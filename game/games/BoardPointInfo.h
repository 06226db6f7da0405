#pragma once

#include <array>

#include "game/core/Table.h"

// A point of the board game, as it is on all of its maps.
struct BoardPointInfo : Row {
  static constexpr auto TABLE = "zillionairePoint";
  int pointId = column("pointId");
  std::array<int, 2> place = column("place");  // on the maps' pictures
  Listed<int> next = column("next");           // where his way leads; chance decides between two
  int type = column("type");                   // XYYEvenInfo::…, what waits there; 0: nothing ever
};
