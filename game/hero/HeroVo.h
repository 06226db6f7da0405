#pragma once

#include <string>

#include "game/hero/HeroInfo.h"

// A hero of the player.
struct HeroVo {
  int id = 0;  // a HeroInfo, or ROLE_HERO
  int combatPower = 0;
  int strength = 0, strengthAdd = 0;
  int intelligence = 0, intelligenceAdd = 0;
  int command = 0, commandAdd = 0;
  int attack = 0, defense = 0, mp = 0;
  int hp = 0;  // troops
  int initRage = 0;
  int firstValue = 0;  // initiative
  int heroic = 0, tenacity = 0;
  double senteValue = 0;  // rates are fractions: 0.05 is 5 %
  double evade = 0, hit = 0, parryValue = 0, crit = 0, noCrit = 0, damageDec = 0;
  int trainLevel = 0;
  int star = 0;

  const HeroInfo* baseHeroInfo() const;  // null: the table does not know him
  std::string roleName() const;          // the player's name for his own figure
  std::string headImageRes() const;
};
