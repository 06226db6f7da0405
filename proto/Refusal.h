#pragma once

// ErrorResMsg.errorCode, as far as the player is told
namespace Refusal {
enum {
  GemBagFull = 28,
  WrongCode = 30,
  CodeUsed = 31,
  CodeAlreadyRedeemed = 32,
  MineOccupied = 33,
  MineExhausted = 34,
  MineHarvested = 35,
  HoldsAnotherMine = 36,
};
}
