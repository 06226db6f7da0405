#pragma once

#include "game/core/Table.h"

// A prize of the league's wheel, clockwise from the top.
struct BundAwardInfo : Row {
  static constexpr auto TABLE = "leagueAward";
  int id = column("id");
  std::string name = column("name");
};
