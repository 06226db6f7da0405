#pragma once

#include "game/core/Table.h"

// A fight of the board game. The lists hold one element for each enemy.
struct XYYNodeInfo : Row {
  static constexpr auto TABLE = "zillionaireNode";
  int pointId = column("pointId");
  int mapId = column("mapId");
  std::string pointName = column("pointName");
  int pointLevel = column("pointLevel");
  std::string modelRes = column("modelRes");
  Listed<int> formation = column("formation");
  Listed<int> generals = column("generals");
  Listed<int> initialAnger = column("initialAnger");
  Listed<int> addAttack = column("addAttack");
  Listed<int> addDefence = column("addDefence");
  Listed<int> addMagic = column("addMagic");
  Listed<int> addHp = column("addHp");  // times the factor of the player's level
  int awardId = column("awardId");
};
