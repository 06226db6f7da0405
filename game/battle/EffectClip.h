#pragma once

#include "game/battle/BattleSceneView.h"

// One clip on the field, that plays once.
struct EffectClip {
  std::string name;
  Point middle;
  Size size;
  float alpha = 1;
  bool isMirrored = false;
  float slope = 0;      // in radians
  bool isAbove = true;  // the figures

  // As tables write it. Offsets are x and y for the player's side, then for the enemy's.
  EffectClip(std::string name, const std::array<int, 2>& size, const std::array<int, 4>& offsets,
             bool isEnemys, Point anchor);
};

// What is above the figures lies on that layer. All are alike, so one comes back, to tell how far they are;
// none when there is nothing to show.
Ref<Clip> show(BattleSceneView& field, Node& above, const std::vector<EffectClip>& clips);

// The time of that many frames.
Wait<> frames(const BattleSceneView& field, int count);
