#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

// What the tournament's screens follow.
struct GongFuGetUserInfo {};
struct GongFuHideApply {};
struct GongFuStopApply {};
struct GongFuMatchCountDown {};
struct GongFuShowHeroList {};
struct GongFuHideHeroList {};
struct GongFuRefreshTime {};
struct GongFuStartBattle {};
struct GongFuOpenRankView {
  bool restartsCountDown;
};
struct GongFuHideRankView {};
struct GongFuMatchOver {};

// Somebody who fights in a round.
struct GongFuMatchHeroVo {
  int64_t userId = 0;
  std::string userName;
  std::string sex;
  int level = 0;
  int combatPower = 0;
};

struct GongFuMatchRankVo {
  int64_t userId = 0;
  std::string userName;
  int rank = 0;
  int winNum = 0, loseNum = 0, winStreak = 0;
  int status = 0;  // 1 risen, 2 fallen

  // Only the final result has these.
  int finals = 0;                              // winning streaks of others that he ended
  std::string award1, award2, award3, award4;  // for the place, the wins, the streak and the ended ones
  std::string award;                           // all together
};

// The tournament: rounds in which the server pairs all who have signed up.
class GongFuMatchModel : public Model {
 public:
  static constexpr int totalRound = 25;

  bool isOpen() const { return running; }
  void setOpen(bool open) { running = open; }

  int round = 0;
  int nextTime = 0;  // seconds to the next round, when it was told
  bool isJoin = false;
  double hearten = 0;  // the player's bonus, as half a fraction: 0.1 is 20 %

  std::map<int, std::vector<GongFuMatchHeroVo>> rightHash,
      leftHash;    // by round: the player's side, the other
  int mySeat = 1;  // his place there, from 1; his rival has the same
  OrderedMap<int64_t, GongFuMatchRankVo> rankHash;
  GongFuMatchRankVo myRankVo;
  GongFuMatchRankVo rankAward;  // the final result

  // The screens' part: what they show now.
  bool enterScene = false;      // opened, and no line-up offered yet
  bool isBattle = false;        // a fight has been shown since
  bool isNotBattleMsg = false;  // the last battle that arrived was one of the tournament

  void showRank();
  void showRankAward();
  void clear();  // when the player leaves

 private:
  bool running = false;
};
