#pragma once

#include "game/core/Table.h"

// SignAwardInfo::id. 1 to 4 are won for so many signed days as SIGN_TIERS says.
namespace SignAward {
enum { EveryDay = 5, EveryDayWithVip = 6 };
}

struct SignAwardInfo : Row {
  static constexpr auto TABLE = "signAward";
  int id = column("id");
  int awardid = column("awardid");
};
