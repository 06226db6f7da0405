/*
 * Rebuilds one display entry per row of the reputation table, in table order, with isOpen judged
 * by the player's prestige level at the moment of the call.
 */
#include "game/economy/ReputationLvVo.h"

#include "game/economy/ReputationLvInfo.h"
#include "game/player/UserModel.h"

std::vector<ReputationLvVo> getReputationLvs() {
  using Award = ReputationLvVo::Award;
  std::vector<ReputationLvVo> levels;
  for (const ReputationLvInfo& info : table<ReputationLvInfo>()) {
    ReputationLvVo& level = levels.emplace_back();
    level.lv = info.lv;
    level.openRequire = info.pre;
    level.dailyAwardMoney = info.rev;
    level.isOpen = info.lv <= user().prestigeLevel;
    // A zero leaves the award as it is; were two columns filled, the later call would win.
    const auto award = [&level](Award type, int what) {
      if (!what) return;
      level.itemAwardType = type;
      level.itemAwardRes = what;
    };
    award(Award::Location, info.posNum);
    award(Award::Formation, info.formation);
    award(Award::Fabao, info.magicWeapon);
  }
  return levels;
}
