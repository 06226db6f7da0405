/*
 * Fights one step of the training ladder and reads the outcome from the player's own count of
 * wins.
 */
#include "tools/march/Climb.h"

#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/player/Uses.h"
#include "server/training/Training.h"

std::optional<bool> climb(SilentClient& client) {
  Player& player = client.player;
  if (!hasFunction(player, "btn_xunlian")) return {};
  const TrainingStep next = nextStep(player);
  // A boss needs no energy here, so only other steps are held back without it.
  if (!next.point || (!next.isBoss && trainingEnergy(player) <= 0)) return {};
  // Taken before sending, because player refers to the state that the answer changes.
  const int before = player.training.won;
  msg::BattleReqMsg wish;
  wish.set_battletype(BattleType::Training);
  wish.add_battleparams(next.point->pointId);
  client.send(wish);
  return player.training.won > before;
}
