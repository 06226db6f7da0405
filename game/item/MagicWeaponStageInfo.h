#pragma once

#include "game/core/Table.h"

// A level that all magic weapons share.
struct MagicWeaponStageInfo : Row {
  static constexpr auto TABLE = "magicWeaponStage";
  int level = column("level");
  int quality = column("quality");  // stage and star as they are shown
  int starLevel = column("starLevel");
  int needMingStone = column("needMingStone");  // to come here from the level below
};

// What a magic weapon has cost on its way up to that level. It is found at the first.
inline int meritIn(int level) {
  int merit = 0;
  for (const MagicWeaponStageInfo& stage : table<MagicWeaponStageInfo>())
    if (stage.level > 1 && stage.level <= level) merit += stage.needMingStone;
  return merit;
}
