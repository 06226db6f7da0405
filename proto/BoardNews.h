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
