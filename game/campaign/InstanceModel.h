#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/formation/FormationModel.h"
#include "proto/battle.pb.h"
#include "proto/campaign.pb.h"

// How a battle ended.
struct BattleInfo {
  bool isWin = false;
  double battleDamageRatio = 0;  // of the own side's troops, those that are left
  std::string attacker;
  std::string defender;
  bool isAbandon = false;
};

// How the battle ends that the player watches, and where that leads him.
class InstanceModel : public Model {
 public:
  std::optional<BattleInfo> result;               // until he leaves it
  std::optional<msg::NextNodesResMsg> nextNodes;  // until the player takes his reward

  void applyNextNodes();
};

// A battle against a point or a player. Until the server has decided it nobody asks for another.
struct BattleRequest {
  msg::BattleReqMsg battle;
  Fight place;
  const msg::BattleReqMsg& message() const { return battle; }
  bool isAnswer(const msg::BattleResMsg&) const { return true; }
};

// The saved line-up fights, or the one that the player has just changed.
class LineUpDraft;
void sendBattle(int battleType, const std::vector<int>& params, int64_t rival = 0,
                const LineUpDraft* changed = nullptr);

// Whoever tests battles can name his account on his device, and gets a battle made for that.
bool playsForTesting();
void sendTestBattle();
