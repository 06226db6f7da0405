#pragma once

#include "game/core/Table.h"

// What the server asks players to do for a week. Each week has the next three.
struct WeeklyTaskInfo : Row {
  static constexpr auto TABLE = "weeklyTask";
  int id = column("id");
  std::string name = column("name");
  std::string text = column("text");
  int action = column("action");          // a DailyActionInfo
  Listed<int> awards = column("awards");  // an AwardInfo for two, four and six days
  std::string icon = column("icon");      // pictures that clients load by their address
  std::string title = column("title");
};
