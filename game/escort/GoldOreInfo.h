#pragma once

#include "game/core/Table.h"

// A level of gold mines; 1 is the league's mine.
struct GoldOreInfo : Row {
  static constexpr auto TABLE = "goldmine";
  int level = column("level");
  int coinPerTime = column("heroSoulPerTime");  // every full five minutes
  int maxCoin = column("maxHeroSoul");
  double winRate = column("winRate");    // what a robber takes who wins, as a share
  double loseRate = column("loseRate");  // … and who loses
  int count = column("count");           // holes
  double buff = column("buff");          // … of the harvest, for the league whose hole it is
};
