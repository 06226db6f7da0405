#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "proto/WorldBoss.h"

struct BossHpRes {};
struct UserRes {};
struct RankListRes {};
struct WorldBossUpdate {};  // it is known when the boss comes back
struct Reborn {};

// A place in the ranking by damage.
struct WorldBossItemVo {
  int id = 0;  // the place
  std::string name;
  int damageNum = 0;
};

// One enemy whom all players of the server fight together. Times are the server's, in ms; 0 none.
class WorldBossModel : public Model {
 public:
  static constexpr int goldEncourageCost = BossPrice::Cheer, goldCoolCost = BossPrice::EndPause;

  WorldBossModel();

  int bossLv = 0;
  int bossMaxHp = 0, bossNowHp = 0;
  int64_t rebornBuffTime = 0;  // when the beaten boss comes back

  int64_t coolingTime = 0;  // until then the player rests
  int goldBuffCount = 0;    // how often he was encouraged
  int battleTimesLast = 0;  // attempts
  int userDamage = 0;
  int userRank = 0;  // 0: he has none

  std::vector<WorldBossItemVo> rankVos;

  int attemptsNow() const { return bossNowHp > 0 ? battleTimesLast : 0; }
  std::string buffNum() const;  // "60%"
  bool isGoldBuffEnable() const { return goldBuffCount < MOST_BOSS_CHEERS; }
  bool nowBossHpBelow10() const { return bossNowHp < bossMaxHp * 0.1 || !bossMaxHp; }
  int64_t getCoolLastTime() const;
  int64_t getBossRebornLastTime() const;
  std::string rateOf(const WorldBossItemVo& player) const;  // his share of the boss in percent: "12.5"

  void setTimeClock();  // after the server has told a time
  void battle() const;  // lets the player line up against the boss

 private:
  void endWaits();
};
