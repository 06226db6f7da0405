#pragma once

#include "game/core/Table.h"

// 1 to 4: signed in on 5, 10, 20 and 30 days of a month; 5: every day; 6: every day with VIP.
struct SignAwardInfo : Row {
  static constexpr auto TABLE = "signAward";
  int id = column("id");
  int awardid = column("awardid");
};
