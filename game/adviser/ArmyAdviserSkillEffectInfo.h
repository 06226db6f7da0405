#pragma once

#include "game/core/Table.h"

// The animation of an adviser's skill: a banner with its name, then one or two effects.
struct ArmyAdviserSkillEffectInfo : Row {
  static constexpr auto TABLE = "commanderEffect";
  int id = column("id");
  Listed<std::string> skillName = column("skillName");  // keys of ArmyAdviserSkillNameInfo
  std::string effectOneName = column("effectOneName");
  int effectOneType = column("effectOneType");    // 4 once at the side's centre, else on each occupied seat
  int effectOneDir = column("effectOneDir");      // 1: mirrored when the enemy casts it
  int effectOneLayer = column("effectOneLayer");  // 1 above the fighters, else beneath them
  std::array<int, 2> imgSizeOne = column("imgSizeOne");
  std::array<int, 4> positionOne = column("positionOne");  // x, y, and both again when mirrored
  int effectFrame = column("effectFrame");                 // of the first effect, starts the second
  std::string effectTwoName = column("effectTwoName");
  int effectTwoType = column("effectTwoType");  // 4 at the centre, 1 on the caster's seats
  int effectTwoLayer = column("effectTwoLayer");
  std::array<int, 2> imgSizeTwo = column("imgSizeTwo");
  std::array<int, 4> positionTwo = column("positionTwo");
  int attackedFrame = column("attackedFrame");  // when the results show; -1 when the clip ends
};
