#include "game/league/BundBattleModel.h"

#include "game/league/BundModel.h"
#include "game/player/UserModel.h"

bool BundBattleFruitVo::isFlag() const {
  const bool isA = bundA && bundA->bundId == model<BundModel>().bundInfo.id;
  const auto& own = isA ? bundA : bundB;
  return own && !own->isOut;
}

std::vector<BundBattleDetailVo> BundBattleFruitVo::ownDuels() const {
  const std::string& me = model<UserModel>().userVo.name;
  std::vector<BundBattleDetailVo> duels;
  for (const BundBattlePlayerVo& duel : bundFruitList) {
    if (duel.nameA != me && duel.nameB != me) continue;
    const std::string& rival = duel.nameA == me ? duel.nameB : duel.nameA;
    duels.push_back({.thName = rival, .isWin = duel.winner != rival, .reportId = duel.reportId});
  }
  return duels;
}
