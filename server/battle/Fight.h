#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/hero/CorpsInfo.h"
#include "game/hero/SkillInfo.h"
#include "proto/battle.pb.h"
#include "server/battle/HeroValues.h"

// Somebody who is about to fight.
struct Fighter {
  int id = 0;    // of a HeroInfo; a player is his figure
  int seat = 0;  // 0 to 15
  HeroValues values;
  const CorpsInfo* troops = nullptr;
  const SkillInfo* blow = nullptr;   // plain, as often as he likes
  const SkillInfo* skill = nullptr;  // for anger
  int maxAnger = 0;
  int soldiers = 0, anger = 0;  // as he begins: an earlier fight may have left him fewer
};

struct Army {
  std::string owner;  // "name,sex,level" of a player, else the id of the point that it holds
  std::vector<Fighter> fighters;
  int adviserLevel = 0;            // 0: there is none
  std::vector<int> adviserSkills;  // one for each round
  double vigour = 1;               // how hard its heroes strike, compared with their values
};

struct Outcome {
  msg::OnceBattleRes course;  // blow by blow, with the survivors at its end
  int winner = 0;             // side 1 or 2; 0: both still stand
};

// Those of an army who are left after a fight, with the soldiers that they have left: course.mhre() or
// ehre().
Army leftOf(Army army, const google::protobuf::RepeatedPtrField<msg::Hero>& survivors);

int initiativeOf(const Army& army);  // the higher, the more often it begins

// Decides a battle of whatever type. The same armies fight the same fight whenever the number is the same.
Outcome fight(int battleType, const Army& first, const Army& second, uint32_t number);
