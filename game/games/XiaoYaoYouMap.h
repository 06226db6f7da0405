#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/core/OrderedMap.h"

// The board of the board game, as the server describes it.

struct XYYPointInfo {
  struct Connect {
    int pointId = 0;
    int direction = 0;  // 1 up, and on clockwise to 8
  };
  int id = 0;
  std::vector<Connect> connects;  // where a way leads
  std::array<int, 2> coords{};    // on the map's picture
};

struct XYYMapInfo {
  int id = 0;
  std::string name;  // of its picture
  int w = 0, h = 0;
  int startPoint = 0, endPoint = 0;
  OrderedMap<int, XYYPointInfo> points;
};

// What can happen at a point.
struct XYYEvenInfo {
  enum Type {
    Battle = 1,
    StrongBattle = 2,
    Store = 3,
    Wait = 4,  // with an award, as 9 to 11
    Energy = 5,
    Quiz = 6,
    Duel = 7,
    Nothing = 8
  };
  int id = 0;
  int type = 0;
  int addRun = 0;  // energy
};

struct XYYStoreInfo {
  int id = 0;
  int type = 0;
  std::string name;
  std::string icon;
  int quality = 0;
  int coinCost = 0;
  int ybCost = 0;  // gold
  int number = 0;
};

// How strong the enemies are for players of these levels.
struct XYYAttributeInfo {
  int minlevel = 0, maxlevel = 0;
  double addAtk = 0, addDefence = 0, addMagic = 0, addHp = 0;  // factors of the nodes' values
  int heroLevel = 0;
  int equipmentLevel = 0;
};
