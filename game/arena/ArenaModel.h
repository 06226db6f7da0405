#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/arena/ArenaAwardInfo.h"
#include "game/core/Model.h"
#include "game/core/OrderedMap.h"

struct EnterArena {};  // the server has told how the arena stands
struct ArenaRefreshAward {};

inline constexpr auto ARENA_FIELD = "JJ_ZD_ChangJingTu.jpg";  // behind its battles

// Somebody on the ladder.
struct ArenaVo {
  int64_t userId = 0;
  int rank = 0;
  std::string userName;
  std::string sex;
  int lv = 0;
  int atkValue = 0;  // combat power
  int argValue = 0;  // initiative

  std::string resName() const { return sex == "m" ? "MZhanShi" : "WZhanShi"; }
};

// A battle of the player.
struct ArenaLogVo {
  static constexpr int ATTACKED = 1, WAS_ATTACKED = 2;

  int64_t reportID = 0;
  std::string relatedName;
  int type = 0;
  int result = 0;  // for the attacker: 0 draw, 1 won, 2 lost
  int rankChange = 0;
  int64_t createTime = 0;

  enum Outcome { DRAW, WON, LOST };
  Outcome outcome() const;     // for the player
  std::string change() const;  // of his rank, in markup
};

// The award of one of the last days.
struct LateLyAwardVo {
  int rank = 0;  // that earned it, 0 nothing is due
  int date = 0;  // how the server names the day
};

class ArenaModel : public Model {
 public:
  OrderedMap<int, ArenaVo> arenaHash;  // the player and his rivals, by rank
  ArenaVo firstOne;
  ArenaVo myArenaVo;

  int leaveTimes = 0;
  int64_t cd = 0;  // until then the player rests; the server's clock in ms, 0 he does not
  int64_t pauseLeft() const;
  std::string coin;  // what he can still win today
  std::string prestige;
  bool isRefresh = false;  // the ranks have changed, and nobody has told him yet
  bool refreshCD = false;  // the last news held only the above

  std::map<int64_t, ArenaLogVo> logHash;  // by time
  int unnoticedAttack() const;            // those by others that he has not looked at
  void noticeAttacks();
  const ArenaLogVo* lastChallengeOf(const std::string& rival) const;  // by the player; null: none is known

  std::vector<LateLyAwardVo> latelyAwardsArr;  // today's first
  bool isNotGetAllAward() const;               // nothing is due
};
