#include "game/battle/BattleResult.h"

#include "game/award/RewardVo.h"
#include "game/net/GameSocket.h"
#include "game/training/TrainingModel.h"
#include "game/ui/Modules.h"
#include "proto/Ask.h"
#include "proto/Numbers.h"

namespace {

constexpr auto PATIENCE = 6s;  // with the award of a battle that was won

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

bool bringsAward(int battleType, const Fight& fight) {
  switch (battleType) {
    case BattleType::Storyline:
    case BattleType::Challenge:
      return !fight.isNotRepeat();
    case BattleType::Training:
      return fight.stronghold != model<TrainingModel>().bossNodeId;
    case BattleType::Arena:
    case BattleType::Escort:
      return false;
  }
  return true;
}

Sequence tell(int how, Fight fight) {
  while (!send(request(how, {fight.type, static_cast<int>(fight.stronghold)}))) co_await pause(1s);
}

Sequence awardComes(int award) {
  RewardPool& pool = model<RewardPool>();
  for (milliseconds waited{0}; waited < PATIENCE && !pool.isReward(award); waited += 100ms)
    co_await pause(100ms);
}

// Those who fight a boss or on a board go on at once.
void show(int battleType, const Reward& reward) {
  const bool goesOn = battleType == BattleType::WorldBoss || battleType == BattleType::BoardPoint ||
                      battleType == BattleType::BoardRival;
  if (!goesOn) return open(REWARD, reward);
  close(BATTLE);
  open(REWARD, inPanel(RewardPanelType::Ordinary, reward));
}

}  // namespace

Sequence showBattleResult(const BattleResList& battle, Fight fight, bool isAbandon) {
  const int type = battle.battleType, award = awardWith(type);
  RewardPool& pool = model<RewardPool>();
  const bool isSettled = award != RewardPool::BATTLE && pool.isReward(award) && !isAbandon;
  if (!isSettled) {
    co_await tell(isAbandon ? Ask::GiveUpBattle : Ask::EndBattle, fight);
    if (battle.isWon() && !isAbandon && bringsAward(type, fight)) co_await awardComes(award);
  }
  const Reward reward = isAbandon ? nullptr : pool.take(award);
  if (reward)
    show(type, reward);
  else
    open(REWARD, battleReward());
}
