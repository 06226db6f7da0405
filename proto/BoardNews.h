#pragma once

#include "proto/Awards.h"

// MyZillionaireResMsg.type
namespace BoardNews {
enum {
  Entered = 1,
  Moved = 2,
  Arrived = 3,
  WaitIsOver = 4,
  Goods = 5,
  Quiz = 6,
  EnergySpent = 8,
  EnergyGained = 9,
  TeleportsGained = 10,
  Told = 11,  // his state, and nothing else
};
}

// What he gathers where he has to wait for it, by the kind of the point. 0: there is nothing.
struct BoardHarvest {
  int award = 0;  // AwardKind::…
  int amount = 0;
};
constexpr BoardHarvest harvestAt(int kind) {
  switch (kind) {
    case 4:
      return {AwardKind::StrengthenStone, 10};
    case 9:
      return {AwardKind::Anima, 300};
    case 10:
      return {AwardKind::Peach, 3};
    case 11:
      return {AwardKind::BattleSoul, 30};
  }
  return {};
}

// So many riddles bring, for enemies of this level.
constexpr int coinsForRiddles(int solved, int level) { return 10 * solved * (solved + 1) * level; }
