#pragma once

#include <cstdint>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

// What a player has. Each subject keeps its part in a struct of its own; a part that an older file lacks
// starts as a new player's.

struct Purse {
  int coin = 2000, gold = 100;
  int anima = 200, peach = 10, prestige = 0;
  int battleSoul = 0, heroSoul = 0, blueSoul = 0, purpleSoul = 0, orangeSoul = 0, wuSoul = 0;
  int strengthenStone = 10, merit = 0, hoe = 1;
  int gemFragments = 0, gemEssence = 0, magicFragments = 0;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Purse, coin, gold, anima, peach, prestige, battleSoul,
                                                heroSoul, blueSoul, purpleSoul, orangeSoul, wuSoul,
                                                strengthenStone, merit, hoe, gemFragments, gemEssence,
                                                magicFragments)

struct Campaign {
  int map = 301, point = 20001;
  std::vector<int> open = {20001};
  bool storySeen = false;  // of this map
  int challengeMap = 1, challengePoint = 1;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Campaign, map, point, open, storySeen, challengeMap,
                                                challengePoint)

struct Player {
  int64_t id = 0;
  std::string name, sex;  // empty until the role is created
  int level = 1, exp = 0;
  int vipLevel = 0, goldBought = 0, prestigeLevel = 0;
  int roleHero = 901, roleSkill = 1903;
  std::vector<int> functions;  // of the main screen, opened by the campaign
  Purse purse;
  Campaign campaign;
};
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(Player, id, name, sex, level, exp, vipLevel, goldBought,
                                                prestigeLevel, roleHero, roleSkill, functions, purse,
                                                campaign)
