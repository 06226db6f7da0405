#pragma once

#include "game/core/Table.h"

// A task of the tutorial.
struct GuidInfo : Row {
  static constexpr auto TABLE = "guide";
  int id = column("id");
  int actionId = column("actionId");
  int count = column("count");      // steps that finish it
  int awardId = column("awardId");  // 0: none, and no panel at the end
  std::string task = column("task");
  std::string description = column("dsc");
};
