#pragma once

#include "game/core/Table.h"

// Row 0 is the daily reward for inviting friends, the others are milestones.
struct FriendRewardInfo : Row {
  static constexpr auto TABLE = "inviteFriends";
  static constexpr bool AS_IN_FILE = true;
  int id = column("ID");
  int awardid = column("awardid");
};
