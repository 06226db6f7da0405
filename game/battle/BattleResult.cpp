#include "game/battle/BattleResult.h"

#include <algorithm>
#include <utility>

#include "game/arena/ArenaPanels.h"
#include "game/battle/FightModel.h"
#include "game/core/Language.h"
#include "game/net/GameSocket.h"
#include "game/net/Notes.h"
#include "game/net/Questions.h"
#include "game/player/UserModel.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Closed.h"
#include "game/ui/MainView.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"

namespace {

// By which an award waits that comes with the battle itself. The others are the answer to its report.
int awardWith(int battleType) {
  switch (battleType) {
    case BattleType::Training:
      return AwardShowType::Training;
    case BattleType::Palace:
      return AwardShowType::Palace;
    case BattleType::WorldBoss:
      return AwardShowType::WorldBoss;
    case BattleType::GoldMine:
      return AwardShowType::GoldMine;
    case BattleType::BoardPoint:
    case BattleType::BoardRival:
      return AwardShowType::BoardGame;
  }
  return RewardPool::BATTLE;
}

// Such an award is shown at the end of a fight of that type.
bool isAwardOf(int battleType, int showType) {
  const int award = awardWith(battleType);
  if (award != RewardPool::BATTLE) return showType == award;
  return showType >= AwardShowType::Campaign && showType <= AwardShowType::Challenge;
}

bool bringsAward(int battleType, const Fight& fight) {
  switch (battleType) {
    case BattleType::Storyline:
    case BattleType::Challenge:
      return !fight.isNotRepeat();
    case BattleType::Training:
      return fight.stronghold != model<TrainingModel>().bossNodeId;
    case BattleType::Arena:  // the player's new rank
      return hasOurRules();  // others just take note of the end of a fight that brings nothing
    case BattleType::Escort:
      return false;
  }
  return true;
}

// The answer to the report has told it, and of whoever has attacked him meanwhile. Others' servers tell it
// when he is back.
Reward withRank(const Reward& reward, const std::string& rival) {
  const ArenaModel& arena = model<ArenaModel>();
  const bool isTold = hasOurRules() && !model<FightModel>().unanswered;
  const ArenaLogVo* fight = isTold ? arena.lastChallengeOf(rival) : nullptr;
  if (!fight) return reward;
  RewardVo told = *reward;
  told.news = lang("arena_won", {{"rank", arena.myArenaVo.rank},
                                 {"change", fight->change()},
                                 {"award", awardOf(arena.myArenaVo.rank)}});
  return std::make_shared<RewardVo>(std::move(told));
}

// What the server is told. The award is the answer, or that it has taken note.
struct BattleEnd {
  static constexpr bool REPEATABLE = true;  // the server counts it once
  int how;                                  // Ask::EndBattle or Ask::GiveUpBattle
  int battleType;
  Fight fight;
  bool isAgain = false;  // the line broke before the answer

  auto message() const { return request(how, {fight.type, static_cast<int>(fight.stronghold)}); }
  bool isAnswer(const Message& message) const {
    const auto* gains = dynamic_cast<const msg::PropertiesResMsg*>(&message);
    return dynamic_cast<const msg::BattleOverResMsg*>(&message) ||
           (gains && isAwardOf(battleType, gains->type()));
  }
};

Sequence tellLate(BattleEnd end);

// Also over a broken connection. The next login can be there before the loss is told. When the server is slow
// the player goes on, and what he has won comes later.
Sequence tell(BattleEnd end) {
  for (Ending how = Ending::Lost; how == Ending::Lost;) {
    const int login = model<UserModel>().logins;
    how = co_await answered(end);
    end.isAgain |= how == Ending::Lost;
    if (how == Ending::Lost && login == model<UserModel>().logins) co_await heard<UserLoginDataOk>();
    if (how == Ending::Late && hasOurRules()) play(mainView(), tellLate(end));
  }
}

// He may watch his next fight by the time that it is answered.
Sequence tellLate(BattleEnd end) {
  ++model<FightModel>().unanswered;
  co_await tell(std::move(end));
  --model<FightModel>().unanswered;
}

// Those who fight a boss or on a board.
bool goesOnAtOnce(int battleType) {
  return battleType == BattleType::WorldBoss || battleType == BattleType::BoardPoint ||
         battleType == BattleType::BoardRival;
}

}  // namespace

bool isReportedAgain() { return std::ranges::any_of(onTheirWay<BattleEnd>(), &BattleEnd::isAgain); }

Sequence showReward(Reward reward) {
  open(REWARD, reward);
  co_await untilClosed(REWARD);
  gainReward(*reward);
  close(BATTLE);
}

Sequence showBattleResult(const BattleResList& battle, bool isAbandon) {
  const int type = battle.battleType, award = awardWith(type);
  RewardPool& pool = model<RewardPool>();
  const bool isSettled = pool.isReward(award) && !isAbandon;
  if (!isSettled) {
    const BattleEnd end{isAbandon ? Ask::GiveUpBattle : Ask::EndBattle, type, battle.place};
    const bool isAwaited = battle.isWon() && !isAbandon && bringsAward(type, battle.place);
    if (isAwaited) {
      co_await gone(play(mainView(), tell(end)));
      co_await pause(0ms);  // until then nobody has judged what it brings
    } else if (hasOurRules()) {
      play(mainView(), tell(end));
    } else {
      leaveNote(end.message());
    }
  }
  Reward reward = pool.take(award);
  if (isAbandon && reward)
    gainReward(*std::exchange(reward, nullptr));  // it was his when the fight was decided
  if (reward && goesOnAtOnce(type)) {
    close(BATTLE);
    open(REWARD, inPanel(RewardPanelType::Ordinary, reward));
  } else {
    reward = reward ? afterBattle(reward) : battleReward();
    if (type == BattleType::Arena && reward->panelType == RewardPanelType::Victory)
      reward = withRank(reward, battle.enemy.name);
    co_await showReward(reward);
  }
}
