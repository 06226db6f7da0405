/*
 * Turns the duels of a round into batches and plays a batch as riders on a field. batchesOf()
 * first turns each duel so that the player's league stands on the right, then groups the duels so
 * that nobody rides twice in a batch. playBattle() adds the riders of one batch, starts a fight()
 * for each complete pair, and ends when all these fights have ended.
 */
#include "game/league/BundBattleScene.h"

#include <algorithm>
#include <array>
#include <utility>

#include "game/core/QualityColor.h"
#include "game/core/Random.h"
#include "game/league/BundBattleCavalry.h"
#include "game/league/BundBattleModel.h"
#include "game/league/BundModel.h"
#include "game/player/UserModel.h"

namespace {

constexpr int SIDE_BY_SIDE = 3, MOST_BATCHES = 3;

BundBattleVo duelOf(const BundBattlePlayerVo& duel) {
  BundBattleVo shown{.leftName = duel.nameA,
                     .rightName = duel.nameB,
                     .leftSexMan = duel.sexA == "m",
                     .rightSexMan = duel.sexB == "m",
                     .leftEndHp = duel.hpA,
                     .rightEndHp = duel.hpB};
  // The message may name the player's league on either side. If side A is his, names, sexes and
  // end values are swapped together, so that each rider keeps his own.
  if (model<BundModel>().isNameBund(duel.nameA)) {
    std::swap(shown.leftName, shown.rightName);
    std::swap(shown.leftSexMan, shown.rightSexMan);
    std::swap(shown.leftEndHp, shown.rightEndHp);
  }
  // Compared by name after the swap. With A from the player's league and A as winner, rightName is
  // A by now and the right side wins.
  shown.rightIsWinner = duel.winner == shown.rightName;
  return shown;
}

// Empty names are passed over, or two duels that each lack a rider would seem to share one.
bool rides(const BundBattleBatch& batch, const BundBattleVo& duel) {
  const auto isIn = [](const std::string& name, const BundBattleVo& other) {
    return !name.empty() && (name == other.leftName || name == other.rightName);
  };
  return std::ranges::any_of(batch, [&](const BundBattleVo& other) {
    return isIn(duel.leftName, other) || isIn(duel.rightName, other);
  });
}

uint32_t ownColor(const std::string& name) {
  constexpr int HIMSELF = 5, FELLOW = 2;
  return getHeroColor(name == user().name ? HIMSELF : FELLOW);
}

Sequence fight(BundBattleCavalry& left, BundBattleCavalry& right, bool rightWins, int late) {
  // Late is 0, 1 or 2, so the pairs set off 0, 17 or 34 ms after the common two seconds.
  co_await pause(2s + late * 17ms);
  // The left rider's charge runs beside this sequence while the right one's is awaited. Waiting
  // for the left one too, if it still runs, keeps the blows from starting before both have
  // arrived. The attack below works the same way.
  const Ref<Node> charge = play(left, left.charge());
  co_await right.charge();
  if (charge) co_await gone(*charge);
  const Ref<Node> blows = play(left, left.attack(right));
  co_await right.attack(left);
  if (blows) co_await gone(*blows);
  (rightWins ? left : right).die();
  (rightWins ? right : left).hold();
  co_await pause(2s);
}

}  // namespace

// Three batches are open at a time, and a duel goes into the first where neither of its riders is
// present. With A-X, A-Y, B-Z, the second duel goes to batch two because A already rides in batch
// one, and the third joins batch one.
std::vector<BundBattleBatch> batchesOf(const BundBattleFruitVo& round) {
  std::vector<BundBattleBatch> batches;
  std::array<BundBattleBatch, 3> open;
  for (const BundBattlePlayerVo& each : round.bundFruitList) {
    const BundBattleVo duel = duelOf(each);
    for (BundBattleBatch& batch : open) {
      // A full batch is moved out and its place starts empty again, so the duel at hand fits
      // there.
      if (batch.size() == SIDE_BY_SIDE) batches.push_back(std::exchange(batch, {}));
      if (rides(batch, duel)) continue;
      batch.push_back(duel);
      break;
    }
  }
  for (BundBattleBatch& batch : open)
    if (!batch.empty()) batches.push_back(std::move(batch));
  if (batches.size() > MOST_BATCHES) batches.resize(MOST_BATCHES);
  return batches;
}

// The batch is taken by value because the coroutine reads it after the caller has gone on. It may
// hold at most three complete pairs, as late has one entry for each.
Sequence BundBattleScene::playBattle(BundBattleBatch batch) {
  constexpr float LEFT = 80, RIGHT = 420, FIRST = 90, BELOW = 115;
  constexpr int ENEMY = 6;
  std::array late = {0, 1, 2};  // steps: they don't move as one
  shuffle(late);
  std::vector<Ref<Node>> duels;
  // The rows stand at 90, 205 and 320. A row is used up even when one side has no rider.
  for (float y = FIRST; const BundBattleVo& duel : batch) {
    BundBattleCavalry *left = nullptr, *right = nullptr;
    if (!duel.leftName.empty()) {
      left = &add<BundBattleCavalry>(duel.leftName, getHeroColor(ENEMY), duel.leftSexMan, FACE_RIGHT,
                                     duel.leftEndHp);
      left->position(LEFT, y);
    }
    if (!duel.rightName.empty()) {
      right = &add<BundBattleCavalry>(duel.rightName, ownColor(duel.rightName), duel.rightSexMan, FACE_LEFT,
                                      duel.rightEndHp);
      right->position(RIGHT, y);
    }
    y += BELOW;
    if (left && right)  // else he waits beside the others
      duels.emplace_back(play(*this, fight(*left, *right, duel.rightIsWinner, late.at(duels.size()))));
  }
  // The fights run at once, so waiting for them in turn takes as long as the slowest.
  for (const Ref<Node>& duel : duels)
    if (duel) co_await gone(*duel);
}
