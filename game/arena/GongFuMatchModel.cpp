/*
 * Stores the player's bout, times it and resets the tournament's state. An arriving bout gets a
 * fresh countdown and is announced by GongFuMatchTold. The end of the bout is read from that
 * countdown, not from the stored bout, so it still works once the stage has taken the bout out.
 */
#include "game/arena/GongFuMatchModel.h"

#include <cmath>

#include "game/core/Countdowns.h"
#include "game/core/Language.h"
#include "game/core/ServerTime.h"
#include "game/net/ServerClock.h"
#include "game/ui/Modules.h"
#include "proto/Activities.h"

namespace {

constexpr auto BOUT = "count_down";
constexpr int LONGEST_BOUT = 400;  // ticks: 40 seconds

}  // namespace

// Cheers add up to a little more or less than the hundredths that they are.
double GongFuMatchModel::bonus() const { return std::round(hearten * 200 * 1000) / 1000; }

std::string GongFuMatchModel::whyClosed() {
  const bool isTold = eventTime(EventTime::TournamentSignUp) > serverTime();
  return lang("gongfu_match_txt11") +
         (isTold ? lang("gongfu_match_opens", {{"time", eventHour(EventTime::TournamentSignUp)}}) : "");
}

void GongFuMatchModel::startBattle(BattleResList fight) {
  if (!::isOpen(GONGFU_MATCH)) return;  // the player has just left
  bout = std::move(fight);
  dropCountdown(BOUT);
  startCountdown(*this, BOUT, LONGEST_BOUT, [] {});
  emit(GongFuMatchTold{});
}

bool GongFuMatchModel::isBoutOver() const { return !countsDown(BOUT); }

// Sign-up, round and bonus survive leaving; only beginAnew resets the first two, and it does so
// before it tells the stage to start over.
void GongFuMatchModel::clear() {
  isStopApply = false;
  rightHash.clear();
  leftHash.clear();
  rankHash.clear();
  myRankVo.reset();
  hasWon.reset();
  rankAward.reset();
  bout.reset();
}

void GongFuMatchModel::beginAnew() {
  clear();
  isJoin = false;
  round = 0;
  emit(GongFuMatchOpened{});
}
