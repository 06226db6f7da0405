#pragma once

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

// So many riddles bring, for enemies of this level.
constexpr int coinsForRiddles(int solved, int level) { return 10 * solved * (solved + 1) * level; }
