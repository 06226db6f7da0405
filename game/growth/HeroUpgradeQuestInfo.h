#pragma once

#include "game/core/Table.h"

// A hero has four of these quests; which cost counts is decided by the quest's place among them.
struct HeroUpgradeQuestInfo : Row {
  static constexpr auto TABLE = "heroUpgradeQuest";
  int id = column("id");
  int heroId = column("heroId");  // the first quest: own this hero
  int coinCost = column("coinCost");
  int strengthenStoneCost = column("strengthenStoneCost");
  int heroSoulCost = column("heroSoulCost");
  int goldCoin = column("goldCoin");  // may be paid instead of souls
};
