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
  Listed<int> generals = column("generals");
  Listed<int> formation = column("formation");  // seats 0 to 15
  Listed<int> initialAnger = column("initialAnger");
  Listed<int> addHp = column("addHp");
  Listed<int> addAttack = column("addAttack");
  Listed<int> addMagic = column("addMagic");
  Listed<int> addDefence = column("addDefence");
  int heroic = column("heroic");  // of all enemies, as the next one
  int tenacity = column("tenacity");
  int equipLevel = column("equipLevel");
  int awardId = column("awardId");
  Listed<int> item = column("item");                    // things that a first win brings
  int type = column("type");                            // of them: 1 ItemType::…, 3 magic weapons
  Listed<int> triggerPoints = column("triggerPoints");  // the points that a first win opens
  int triggerMovieId = column("triggerMovieId");        // story after the win, 0 none
  int nextMovieId = column("nextMovieId");              // story after the next points have appeared
  Listed<int> openFunctionId = column("openFunctionId");
  Listed<int> guide = column("guide");                  // tutorial tasks
  std::string newRoleGuider = column("newRoleGuider");  // a hint after a lost fight
};
