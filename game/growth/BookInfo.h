#pragma once

#include "game/core/Table.h"

// A star of the heavenly book; stars are lit in the order of their ids.
struct BookInfo : Row {
  static constexpr auto TABLE = "book";
  static constexpr bool AS_IN_FILE = true;
  int id = column("id");
  int page = column("page");
  std::string bg = column("bg");  // the volume: qinglong, baihu, xuanwu or zhuque
  int x = column("x");
  int y = column("y");
  int battleSoul = column("battleSoul");  // its price
  int atk = column("atk");
  int dfs = column("dfs");
  int hp = column("hp");
  int mp = column("mp");
  int sth = column("sth");
  int cmd = column("cmd");
  int wit = column("wit");
  int skillId = column("skillId");  // the lead skill that it teaches
  std::string name = column("name");
};
