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
  std::vector<int> formation = column("formation");
  std::vector<int> generals = column("generals");
  std::vector<int> initialAnger = column("initialAnger");
  std::vector<int> addAttack = column("addAttack");
  std::vector<int> addDefence = column("addDefence");
  std::vector<int> addMagic = column("addMagic");
  std::vector<int> addHp = column("addHp");  // times the factor of the player's level
  int awardId = column("awardId");
};
