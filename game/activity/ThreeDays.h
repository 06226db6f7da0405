#pragma once

#include <map>

#include "game/activity/ActivityPage.h"

// What the four goals of one of the three days ask for. Some tables don't say, and mean these.
inline std::vector<ActivityGoal> goalsOfDay(int day) {
  static const std::map<int, std::vector<ActivityGoal>> usual = {
      {1, {{25}, {26}, {27}, {28}}}, {2, {{1}, {2}, {3}, {4}}}, {3, {{11}, {21}, {31}, {41}}}};
  const auto goals = goalsOf(("20131022threedays" + std::to_string(day)).c_str());
  const auto known = usual.find(day);
  return goals.empty() && known != usual.end() ? known->second : goals;
}
