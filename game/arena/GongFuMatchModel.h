#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/battle/BattleVo.h"
#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct GongFuMatchTold {};    // the server has said something of it, and the model has it
struct GongFuMatchOpened {};  // it is another one than the player was in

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

  bool isOpen = false;             // one can sign up, or it is on
  static std::string whyClosed();  // else

  bool isJoin = false;
  bool isStopApply = false;  // nobody signs up or cheers any more
  double hearten = 0;        // the player's bonus, as half a fraction: 0.1 is 20 %
  double bonus() const;      // in percent

  int round = 0;          // the last one that was fought
  int64_t nextRound = 0;  // when the next one begins, on the server's clock
  bool isOver() const { return round == totalRound; }

  std::map<int, std::vector<GongFuMatchHeroVo>> rightHash,
      leftHash;    // by round: the player's side, the other
  int mySeat = 1;  // his place there, from 1; his rival has the same
  OrderedMap<int64_t, GongFuMatchRankVo> rankHash;
  std::optional<GongFuMatchRankVo> myRankVo;
  std::optional<bool> hasWon;                  // the last round, if the player was told of the one before
  std::optional<GongFuMatchRankVo> rankAward;  // the final result

  // The player's bout of this round, until somebody shows it. Its time runs from when it has come.
  void startBattle(BattleResList fight);
  std::optional<BattleResList> bout;
  bool isBoutOver() const;

  void clear();      // when the player leaves
  void beginAnew();  // with the next one
};
