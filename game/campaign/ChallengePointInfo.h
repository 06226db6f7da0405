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
  Listed<int> generals = column("generals");
  Listed<int> formation = column("formation");
  Listed<int> initialAnger = column("initialAnger");
  Listed<int> addHp = column("addHp");
  Listed<int> addAttack = column("addAttack");
  Listed<int> addMagic = column("addMagic");
  Listed<int> addDefence = column("addDefence");
  int equipLevel = column("equipLevel");
  int awardId = column("awardId");
  int triggerMovieId = column("triggerMovieId");
  Listed<ItemCount> itemIds = column("itemIds");  // star-up materials to be won
  int magicWeapon = column("magicWeapon");        // that our server gives for the first win
};
