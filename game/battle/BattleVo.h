#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <vector>

#include "game/adviser/ArmyAdviserLevelInfo.h"
#include "game/adviser/ArmyAdviserSkillInfo.h"
#include "game/formation/FormationModel.h"
#include "game/hero/HeroInfo.h"

// A battle that the server has decided, as the client replays it. Camp 1 is always the watching player's, and
// seats go from 1 to 16: whoever reads the server's message turns both around.

struct BattleSeat {
  int camp = 1, seat = 1;
  int otherCamp() const { return 3 - camp; }
  int row() const { return (seat - 1) / IN_A_ROW; }              // 0 faces the other camp
  BattleSeat before() const { return {camp, seat - IN_A_ROW}; }  // none in the first row
  std::string key() const { return std::to_string(camp) + "_" + std::to_string(seat); }
  auto operator<=>(const BattleSeat&) const = default;

 private:
  static constexpr int IN_A_ROW = 4;
};

struct BattleHeroVo {
  int id = 0;
  BattleSeat at;
  int health = 0, maxHealth = 0;
  int rage = 0;  // anger
  const HeroInfo* heroInfo = nullptr;

  bool isRole() const { return heroInfo && heroInfo->isNotRole == 1; }
  int maxAnger() const { return heroInfo ? heroInfo->maxAnger : 0; }

  // Only a stored report tells these; the rates are fractions.
  int str = 0, cmd = 0, inte = 0, bP = 0, atk = 0, dfs = 0, mp = 0;
  double h = 0, e = 0, c = 0, ac = 0, pv = 0, sv = 0;
  int hi = 0, ti = 0;
};

// What a hit or a cast does to one hero.
struct BattleSkillVo {
  enum Time { Before = 1, After = 2 };  // the blow is seen

  BattleSeat at;
  int time = After;
  int rage = 0;
  std::string hp;       // a signed change; empty for none
  int buffId = 0;       // gained, or lost when negative
  int skillStatus = 0;  // HitStatus::…
  int round = 0;        // turns that the buff lasts
};

// One hit of an action, or one strike against the actor before he acts.
struct BattleAttackResultVo {
  int skillId = 0;
  std::string skillIndex;  // its key in the fight, such as 2_7_1: round, number, camp
  int recoveryPosition = 1;
  std::vector<BattleSkillVo> skillRes, skillExtra, specialRes;
};

// One hero's turn.
struct BattleVo {
  int round = 1;
  BattleSeat actor;
  int rage = 0;    // of the actor: spent when below 0, else gained
  int poison = 0;  // what he loses by it before he acts, below 0
  std::vector<BattleAttackResultVo> attacks, strikes;
};

// A cast of an adviser, before the round's first action.
struct CommanderVo {
  int round = 1;
  int camp = 1;
  int skillId = 0;
  std::vector<BattleSkillVo> skillRes, skillsEx;
};

// The adviser whom a camp has brought.
struct BattleMainArmyadviserMCVo {
  int camp = 1;
  int lv = 0;
  const ArmyAdviserLevelInfo* lvInfo = nullptr;
  std::vector<const ArmyAdviserSkillInfo*> skills;  // one for each round
};

struct BattleResultVo {
  std::string name, sex;  // empty for a stronghold
  int level = 0;
  int64_t currentHP = 0, totalHP = 0;  // together, as the fight begins
  int64_t lossHP = 0;                  // of the total, at its end
  int aggressiveValue = 0;             // initiative
  int strongholdId = 0;                // 0 for a player
};

// One whole fight.
struct BattleResList {
  enum Winner { Draw = 0, Mine = 1, Enemy = 2 };

  int battleType = 0;                   // BattleType::…
  Fight place;                          // as he asked for it, or as its report tells
  bool isReport = false;                // somebody's battle of another day is watched
  bool isDefence = false;               // the player was attacked
  bool isFirst = false;                 // the campaign's first one, which no server has decided
  std::vector<BattleHeroVo> heroes;     // at the start, camp 1 first
  std::vector<BattleHeroVo> survivors;  // at the end
  std::vector<BattleVo> actions;
  std::vector<CommanderVo> casts;
  std::vector<BattleMainArmyadviserMCVo> advisers;  // those that there are
  BattleResultVo mine, enemy;
  int whoIsWin = Mine;

  bool isWon() const { return whoIsWin == Mine; }
  const BattleHeroVo* hero(BattleSeat at) const { return find(heroes, at); }
  const BattleHeroVo* survivor(BattleSeat at) const { return find(survivors, at); }
  const BattleMainArmyadviserMCVo* adviser(int camp) const {
    for (const auto& adviser : advisers)
      if (adviser.camp == camp) return &adviser;
    return nullptr;
  }
  const BattleResultVo& side(int camp) const { return camp == 1 ? mine : enemy; }

 private:
  static const BattleHeroVo* find(const std::vector<BattleHeroVo>& heroes, BattleSeat at) {
    for (const BattleHeroVo& hero : heroes)
      if (hero.at == at) return &hero;
    return nullptr;
  }
};
