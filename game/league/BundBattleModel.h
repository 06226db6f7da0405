#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct BundBattleDataCome {};
struct BundBattleSign {};
struct BundBattleKill {};
struct BundBattleShown {};  // a round, to its end

struct BundBattleBundVo {
  int bundId = 0;
  std::string bundName;
  bool isOut = false;
};

// A duel. What the players have left of their troops stands in fractions.
struct BundBattlePlayerVo {
  std::string nameA, nameB;
  std::string sexA, sexB;
  std::string winner;
  double hpInitA = 0, hpInitB = 0, hpA = 0, hpB = 0;
  int64_t reportId = 0;
};

// A duel of the player.
struct BundBattleDetailVo {
  std::string thName;  // his rival
  bool isWin = false;
  int64_t reportId = 0;
};

struct BundBattleFruitVo {
  int round = 0;
  int action = 0;  // LeagueRound::…
  std::optional<BundBattleBundVo> bundA, bundB;
  std::vector<BundBattlePlayerVo> bundFruitList;

  const std::optional<BundBattleBundVo>& ownBund() const;
  const std::optional<BundBattleBundVo>& otherBund() const;
  bool isFlag() const;  // the player's league is still in the battle
  std::vector<BundBattleDetailVo> ownDuels() const;
};

struct BundBattleKillVo {
  int64_t userId = 0;
  std::string name;
  int winTimes = 0;
};

enum class BundBattlePhase { BeforeSignUp = 1, SignUp, Waiting, Battle };
BundBattlePhase bundBattlePhase();  // now

// The battle of the leagues, round by round.
class BundBattleModel : public Model {
 public:
  int state = 0;         // LeagueBattleState::… of the player, 0 unknown
  double harm = 0;       // his cheers: each makes his heroes strike 2 % harder
  int64_t nextTime = 0;  // of the next round; the server's clock in ms, 0 none follows
  OrderedMap<int, BundBattleFruitVo> rounds;
  std::vector<BundBattleKillVo> kills;
  int underway = 0;  // the round that the player is shown; nothing may tell him its end

  void forgetOthers();  // the battles of other evenings and leagues

 private:
  std::pair<int, int> whose_;  // the day and the league of the rounds
};
