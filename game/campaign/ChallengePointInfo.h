#pragma once

#include "game/core/Table.h"

// A point of a challenge map. The lists from `generals` to `addHp` hold one element for each enemy.
struct ChallengePointInfo : Row {
  static constexpr auto TABLE = "challengeNode";
  int pointId = column("pointId");
  std::string pointName = column("pointName");
  int pointLevel = column("pointLevel");
  int unlockLevel = column("unlockLevel");
  std::string modelRes = column("modelRes");
  std::array<int, 2> position = column("position");
  int face = column("face");
  int height = column("height");
  std::string speakPopup = column("speakPopup");
  std::string pointInfoIcon = column("pointInfoIcon");
  std::vector<int> generals = column("generals");
  std::vector<int> formation = column("formation");
  std::vector<int> initialAnger = column("initialAnger");
  std::vector<int> addHp = column("addHp");
  std::vector<int> addAttack = column("addAttack");
  std::vector<int> addMagic = column("addMagic");
  std::vector<int> addDefence = column("addDefence");
  int equipLevel = column("equipLevel");
  int awardId = column("awardId");
  int triggerMovieId = column("triggerMovieId");
  std::vector<ItemCount> itemIds = column("itemIds");  // star-up materials to be won
  int magicWeapon = column("magicWeapon");             // that our server gives for the first win
};
