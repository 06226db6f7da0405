#pragma once

#include <string>
#include <vector>

#include "engine/scene/Sequence.h"

struct BundBattleFruitVo;

// A duel as the player sees it. His league rides on the right. A side without a name has nobody to send.
struct BundBattleVo {
  std::string leftName, rightName;
  bool leftSexMan = false, rightSexMan = false;
  double leftEndHp = 0, rightEndHp = 0;
  bool rightIsWinner = false;
};

// Duels that are fought side by side. Nobody rides twice among them.
using BundBattleBatch = std::vector<BundBattleVo>;

std::vector<BundBattleBatch> batchesOf(const BundBattleFruitVo& round);  // as many as there is time for

// Shows a batch on a field of its own.
class BundBattleScene : public Node {
 public:
  Sequence playBattle(BundBattleBatch batch);
};
