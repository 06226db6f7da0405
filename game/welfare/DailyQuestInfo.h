/*
 * A row of the quest table, which links a daily quest to its award.
 */
#pragma once

#include "game/core/Table.h"

struct DailyQuestInfo : Row {
  static constexpr auto TABLE = "dailyQuest";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  std::string name = column("name");
  int award = column("award");  // an AwardInfo
};
