#pragma once

#include "game/core/Table.h"

// A league that lords have founded in a new world, the best first.
struct LordLeagueInfo : Row {
  static constexpr auto TABLE = "lordLeague";
  int id = column("id");
  std::string name = column("name");
  int flag = column("flag");  // 1 to 6
  int level = column("level");
  int condition = column("condition");  // the level that it asks for
  int autoJoin = column("autoJoin");    // 1: it takes whoever meets that, without asking
  std::string introduce = column("introduce");
  std::string notice = column("notice");
};
