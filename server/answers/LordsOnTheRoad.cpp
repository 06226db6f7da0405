#include <algorithm>
#include <cstdlib>

#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Escorts.h"
#include "server/Happenings.h"

namespace {

// Whoever has just opened the road finds weaker ones there.
constexpr int FIRST_LEVEL = 14;

// Half of their carts are plain, a quarter are of the second kind.
void sendCart(Session& lord) {
  Escort& next = lord.player.escort;
  if (lord.player.level < FIRST_LEVEL || next.since || !isRoadOpen(wallClock())) return;
  next.cart = chance(50) ? 1 : chance(50) ? 2 : 3 + roll(BEST_CART - 3);
  sendOff(lord);
}

const Habit morningEscort("escort in the morning", {.times = 1, .from = 10h, .until = 14h}, sendCart);
const Habit eveningEscorts("escorts in the evening", {.times = 2, .from = 17h, .until = 23h}, sendCart);

// Somebody near his own level, if there is one.
void rob(Session& lord) {
  constexpr int NEAR = 3;
  const Player& robber = lord.player;
  if (robber.level < FIRST_LEVEL || robber.today.robberies) return;
  std::vector<const Player*> owners = lord.world.everybody();
  std::erase_if(owners, [&](const Player* owner) {
    return owner->id == robber.id || std::abs(owner->level - robber.level) > NEAR ||
           refusalToRob(robber, *owner);
  });
  if (owners.empty()) return;
  msg::BattleReqMsg wish;
  wish.set_battletype(BattleType::Escort);
  wish.set_relateduid(pick(owners)->id);
  answer(lord, wish);
}

// As many in the morning as there are carts: every third one.
const Habit morningRobbery("robbery in the morning", {.times = 1, .from = 10h + 15min, .until = 14h + 15min},
                           [](Session& lord) {
                             constexpr int64_t DAY = 24 * 3'600'000;
                             if ((lord.player.id + wallClock() / DAY) % 3 == 0) rob(lord);
                           });
const Habit eveningRobbery("robbery in the evening", {.times = 1, .from = 17h + 15min, .until = 23h + 15min},
                           rob);

}  // namespace
