/*
 * Answers questions about the league battle from the stored rounds and the server's clock.
 * BundBattleFruitVo tells its own league from the other by comparing with BundModel, and picks out
 * the player's duels by his name. The model drops rounds that belong to another day or league, and
 * bundBattlePhase() tells how far the event has come.
 */
#include "game/league/BundBattleModel.h"

#include "engine/platform/Time.h"
#include "game/core/ServerTime.h"
#include "game/league/BundModel.h"
#include "game/net/ServerClock.h"
#include "game/player/UserModel.h"
#include "proto/Activities.h"

const std::optional<BundBattleBundVo>& BundBattleFruitVo::ownBund() const {
  return bundA && bundA->bundId == model<BundModel>().bundInfo.id ? bundA : bundB;
}

const std::optional<BundBattleBundVo>& BundBattleFruitVo::otherBund() const {
  // Compares addresses, not values: ownBund() returns a reference to one of the two members, so
  // the other one is what remains.
  return &ownBund() == &bundA ? bundB : bundA;
}

bool BundBattleFruitVo::isFlag() const { return ownBund() && !ownBund()->isOut; }

std::vector<BundBattleDetailVo> BundBattleFruitVo::ownDuels() const {
  const std::string& me = user().name;
  std::vector<BundBattleDetailVo> duels;
  for (const BundBattlePlayerVo& duel : bundFruitList) {
    if (duel.nameA != me && duel.nameB != me) continue;
    const std::string& rival = duel.nameA == me ? duel.nameB : duel.nameA;
    duels.push_back({.thName = rival, .isWin = duel.winner != rival, .reportId = duel.reportId});
  }
  return duels;
}

void BundBattleModel::forgetOthers() {
  const std::pair own(localTime(serverTime()).day, model<BundModel>().myBund.leagueId);
  // The exchange stores the new day and league in either case and yields the old pair; the rounds
  // are cleared when the two differ.
  if (std::exchange(whose_, own) == own) return;
  rounds.clear();
  nextTime = 0;
}

BundBattlePhase bundBattlePhase() {
  const int64_t now = serverTime();
  // A boundary belongs to the later phase: at the very instant sign-up ends, the phase is Waiting.
  if (now < eventTime(EventTime::LeagueBattleSignUp)) return BundBattlePhase::BeforeSignUp;
  if (now < eventTime(EventTime::LeagueBattleSignUpEnd)) return BundBattlePhase::SignUp;
  if (now < eventTime(EventTime::LeagueBattle)) return BundBattlePhase::Waiting;
  return BundBattlePhase::Battle;
}
