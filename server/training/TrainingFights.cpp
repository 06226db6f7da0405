/*
 * Lets a player fight his way up the training ladder, or spend energy to pass the rest of a level
 * without fighting. For a fight, opponents checks the wish against nextStep and sets up the
 * enemies, and settle books the result. Every step up goes through win, whether it comes from a
 * fight, a pass or passTheGone. Between fights soldiersLeft holds the survivors of a lost one;
 * when it is empty, the enemies stand at full strength.
 */
#include <algorithm>

#include "game/campaign/PointEnemies.h"
#include "proto/Ask.h"
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Rewards.h"
#include "server/Welcome.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/training/Training.h"
#include "server/welfare/DailyQuests.h"

namespace {

// Whoever has won keeps his losses. The boss is always fresh.
Army enemiesAt(const TrainingStep& step, const std::map<int, int>& soldiersLeft) {
  Army army = armyOf(step.point->pointId, enemiesAt(*step.point, step.level), step.level);
  if (soldiersLeft.empty()) return army;
  // Enemies without an entry go first, since at() below throws for a missing seat. With {2: 300}
  // left, only seat 2 remains, with 300 soldiers.
  std::erase_if(army.fighters, [&](const Fighter& enemy) { return !soldiersLeft.contains(enemy.seat); });
  for (Fighter& enemy : army.fighters) enemy.soldiers = soldiersLeft.at(enemy.seat);
  return army;
}

Reward rewardOf(const TrainingStep& step) {
  if (step.isBoss) return {.purse = {.coin = 1000 * step.level, .gold = 20, .purpleSoul = 30}};
  return {.exp = step.exp};
}

Reward win(Player& player) {
  // Has to be read before won is raised, or it would be the reward of the step after.
  const Reward reward = rewardOf(nextStep(player));
  ++player.training.won;
  player.training.soldiersLeft.clear();
  return reward;
}

// The ladder may have changed since the player saw it.
Army opponents(Session& session, const msg::BattleReqMsg& wish) {
  Player& player = session.player;
  const TrainingStep step = nextStep(player);
  const bool isNext = step.point && wish.battleparams_size() && wish.battleparams(0) == step.point->pointId;
  if (isNext && (step.isBoss || trainingEnergy(player) > 0))
    return enemiesAt(step, player.training.soldiersLeft);
  tellTraining(session);
  return {};
}

void settle(Session& session, const msg::BattleReqMsg&, const Battle& battle) {
  Training& training = session.player.training;
  // Read before win, which moves the ladder on. A fight with the boss costs no energy, and losing
  // to him leaves no survivors on record.
  const bool isBoss = nextStep(session.player).isBoss;
  if (!isBoss) --training.energy;
  countDailyAction(session, DailyAction::Train);
  if (battle.isWon()) {
    give(session, win(session.player), AwardShowType::Training);
  } else if (!isBoss) {
    training.soldiersLeft.clear();
    for (const msg::Hero& enemy : battle.outcome.course.ehre())
      training.soldiersLeft[enemy.pos()] = enemy.hp();
  }
  tellTraining(session);
}

const Contest training(BattleType::Training, {.opponents = opponents, .decided = settle});

// What is left of a level, or the boss.
const AnswersAsk pass(Ask::PassTraining, [](Session& session, const msg::IntReqMsg& ask) {
  constexpr int VIP = 4, WHOLE = 4;
  Player& player = session.player;
  const TrainingStep first = nextStep(player);
  // Points already won are not paid for again: at place 1 the price is 4 - 1 = 3.
  const int price = WHOLE - first.place;
  const bool isNext = first.point && numberOf(ask, 0) == first.chapter;
  if (!isNext || player.vipLevel < VIP || trainingEnergy(player) < price) return session.refuse();
  player.training.energy -= price;
  Reward reward;
  // The player may start at place 0 himself, so one win comes before the test. Place 0 after a win
  // means that the level is behind him.
  do {
    const Reward more = win(player);
    reward.exp += more.exp;
    if (first.isBoss) reward.purse = more.purse;
    countDailyAction(session, DailyAction::Train);
  } while (nextStep(player).place > 0);
  give(session, reward, AwardShowType::Training);
  tellTraining(session);
});

}  // namespace

void passTheGone(Player& player) {
  const std::map<int, int>& left = player.training.soldiersLeft;
  // An empty map means untouched enemies, not beaten ones, so nothing may be won here.
  if (left.empty()) return;
  const TrainingStep step = nextStep(player);
  if (step.point && enemiesAt(step, left).fighters.empty()) gain(player, win(player));
}
