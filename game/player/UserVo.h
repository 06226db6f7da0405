#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

#include "game/core/Bounded.h"
#include "game/core/ItemCounts.h"
#include "proto/Awards.h"

// The signed-in player: who he is and what he has in plain numbers. Times are the server's, in ms.
struct UserVo {
  static constexpr int64_t MAX_ANIMA = MOST_ANIMA;

  int64_t userId = 0;
  int serverId = 0;
  std::string name;
  std::string sex;  // empty until there is a role; "w" is a woman, anything else a man
  int level = 0;
  int64_t exp = 0;  // within the level
  int64_t maxExp = 0;

  int64_t coin = 0;
  int64_t goldCoin = 0;
  int64_t anima = 0;  // provisions, at most MAX_ANIMA
  int64_t peach = 0;  // for the army adviser
  int64_t battleSoul = 0;
  int64_t strengthenStone = 0;
  int64_t minStone = 0;  // merit
  int64_t hoe = 0;       // shovels for the quarry
  int64_t piece1 = 0;    // gem fragments
  int64_t piece2 = 0;    // gem essence
  int64_t blueSoul = 0, purpleSoul = 0, orangeSoul = 0;
  int64_t heroSoul = 0;
  int64_t wuSoul = 0;
  std::vector<ItemCount> heroItems;  // star-up materials, as they first came

  int64_t prestige = 0;
  int prestigeLevel = 0;
  int vipLevel = 0;  // in force: that of a running trial counts
  int testVipLevel = 0;
  int64_t testVipExpired = 0;
  int payAmount = 0;  // all recharges together

  int roleHeroId = 0;  // the row of the hero table that the player's own figure wears
  int roleSkillId = 0;
  int64_t fightForce = 0;  // of the line-up, as is the next
  int64_t firstFightValue = 0;
  int arenaRank = 0;

  int morale = 0;  // for challenges
  int moraleMax = 0;
  int64_t moraleRecoverTime = 0;  // of the next point, 0 none is on its way

  int64_t keepOLTime = 0;  // idle training
  int keepOLExp = 0;

  int64_t serverTime = 0;                  // at the last login
  std::vector<int> openMainIconButtonIds;  // rows of MainIconButtonInfo

  // A trial counts while it runs. Nothing lowers the level when it ends: the server tells the new one.
  void tryVip(int64_t now, int testLevel, int64_t expires) {
    if (now < expires) vipLevel = std::max(vipLevel, upTo(MOST_LEVEL, testLevel));
  }

  std::string faceImgRes() const;
  std::string bodyImgRes() const;
  std::string getGold() const;  // as it is shown: "99999", "10万"
  std::string getCoin() const;
};

// The face of the player's figure.
std::string faceOf(std::string_view sex);
