#pragma once

#include "game/core/Table.h"

// Heroes that players own, the figures of the player's own role, and every enemy.
struct HeroInfo : Row {
  static constexpr auto TABLE = "hero";
  static constexpr int BLUE = 3, PURPLE = 4;  // qualities
  int heroId = column("heroId");
  std::string heroName = column("heroName");
  int quality = column("quality");  // 1 white, 2 green, 3 blue, 4 purple, 5 orange, 6 red
  int corpsId = column("corpsId");
  int skillId = column("skillId");
  std::string modelRes = column("modelRes");          // the figure without its facing, as "LvBu"
  std::string headImageRes = column("headImageRes");  // as "Face_LvBu.png"
  std::string bigHeadImg = column("bigHeadImg");      // without extension
  int maxAnger = column("maxAnger");
  int isNotRole = column("isNotRole");  // 1: it IS a figure of the player's role
  int initHp = column("initHp");
  int growthHp = column("growthHp");  // for each level
  int initForce = column("initForce");
  int initCommand = column("initCommand");
  int initIntelligence = column("initIntelligence");
  int initAttack = column("initAttack");
  int initDefence = column("initDefence");
  int initMagic = column("initMagic");
  int cavalry = column("cavalry");  // not 0: on horseback, so buffs sit higher
  std::string attackSound = column("attackSound");
  std::string skillSound = column("skillSound");
  int manyAttack = column("manyAttack");  // 1: sounds with the first hit of an action only
  int manySkillAttack = column("manySkillAttack");
  Listed<std::string> dieSound = column("dieSound");  // of a role: the man's, the woman's
};
