#pragma once

#include "game/core/Bounded.h"
#include "game/core/Table.h"

// A prize of the league's wheel, clockwise from the top.
struct BundAwardInfo : Row {
  static constexpr auto TABLE = "leagueAward";
  int id = column("id");
  std::string name = column("name");
};

// How much of the prize in this slot there is for a league of that level.
inline int getBundAwardNum(int slot, int leagueLevel) {
  const Bounded level(leagueLevel), half(leagueLevel / 2);
  switch (slot) {
    case 1:  // coins
      return level * 5000 + 20000;
    case 2:  // war souls
      return level * 10 + 40;
    case 3:  // gold
      return half * 2 + 20;
    case 4:  // experience
      return level * 5000 + 10000;
    case 5:  // book pages
      return half + 4;
    case 6:  // stones
      return level * 5 + 20;
    case 7:  // a large bag of coins
      return level * 10000 + 40000;
    case 8:  // many war souls
      return level * 20 + 80;
  }
  return 0;
}
