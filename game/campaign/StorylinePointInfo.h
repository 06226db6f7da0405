#pragma once

#include "game/core/Table.h"

// A point of the campaign. The lists from `generals` to `addHp` hold one element for each enemy.
struct StorylinePointInfo : Row {
  static constexpr auto TABLE = "storylineNode";
  int pointId = column("pointId");
  std::string pointName = column("pointName");
  int pointLevel = column("pointLevel");
  int unlockLevel = column("unlockLevel");  // of the player, 0 none
  std::string modelRes = column("modelRes");
  std::array<int, 2> position = column("position");
  int face = column("face");      // clockwise from 1, up
  int height = column("height");  // lifts the speech bubble
  std::string speakPopup = column("speakPopup");
  std::string pointInfoIcon = column("pointInfoIcon");
  std::vector<int> generals = column("generals");
  std::vector<int> formation = column("formation");  // seats 0 to 15
  std::vector<int> initialAnger = column("initialAnger");
  std::vector<int> addHp = column("addHp");
  std::vector<int> addAttack = column("addAttack");
  std::vector<int> addMagic = column("addMagic");
  std::vector<int> addDefence = column("addDefence");
  int heroic = column("heroic");  // of all enemies, as the next one
  int tenacity = column("tenacity");
  int equipLevel = column("equipLevel");
  int awardId = column("awardId");
  std::vector<int> item = column("item");                    // things that a first win brings
  int type = column("type");                                 // of them: 1 ItemType::…, 3 magic weapons
  std::vector<int> triggerPoints = column("triggerPoints");  // the points that a first win opens
  int triggerMovieId = column("triggerMovieId");             // story after the win, 0 none
  int nextMovieId = column("nextMovieId");                   // story after the next points have appeared
  std::vector<int> openFunctionId = column("openFunctionId");
  std::vector<int> guide = column("guide");             // tutorial tasks
  std::string newRoleGuider = column("newRoleGuider");  // a hint after a lost fight
};
