#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <string>

#include "engine/scene/Sequence.h"
#include "game/battle/BattleVo.h"
#include "game/campaign/InstanceModel.h"
#include "game/core/Model.h"
#include "game/net/Questions.h"

struct BattleBegins {};  // and whatever lies there to ask for one goes
std::function<std::string()> untilBattleBegins(std::string question);  // so does an alert() that follows this

struct BattleOver {  // the replay is over, and the result about to be shown
  bool isAbandon;
};
struct BattleLeft {  // the player is back where he started it
  int battleType;    // BattleType::…
  bool isWin, isAbandon, isReport;
  int64_t stronghold = 0;
};

// The battle that is being shown. One at a time: the next waits until the scene of this one has closed.
class FightModel : public Model {
 public:
  FightModel();

  void enter(BattleResList fight);
  void over(bool isAbandon);  // the player has seen its end, or does not want to
  void leave();

  // From the tap that asks for it until he has left it. Whatever comes meanwhile may tell of its outcome, and
  // waits.
  bool isFight() const;
  bool hasBegun() const { return fight_.has_value(); }  // also while its scene still loads, or can't be shown
  const BattleResList& battleResList() const;

  // Whether these buttons are there from the start. A re-fight has nothing to lose.
  bool openResultBtn(bool isRefight) const;
  bool openAbandonBtn(bool isRefight) const;

  int unanswered = 0;  // ends of earlier ones: until the server has answered them, what it brings is theirs

 private:
  void begin(BattleResList fight);
  void handOut() const;

  std::optional<BattleResList> fight_;
  bool isAbandon_ = false;
  std::deque<BattleResList> waiting_;
};

Sequence untilNoFight();  // and a moment longer

BattleInfo battleInfo(const BattleResList& fight);
std::string enemyName(const BattleResList& fight);  // a stronghold's too

// Fights the campaign's first battle, which needs no server, on that field.
void registerOnceBattle(const std::string& battleMapUrl);

bool isBetweenPlayers(int battleType);  // BattleType::…

// Whose model a role wears: that of a man or of a woman.
std::string setRoleModelRes(const BattleResList& fight, const BattleHeroVo& hero);
