#include <algorithm>
#include <cstdlib>

#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/battle.pb.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Shared.h"
#include "server/escort/Escorts.h"

namespace {

// Whoever has just opened the road finds weaker ones there.
constexpr int FIRST_LEVEL = 14;

bool isLordForIt(const Player* player) { return player->isLord && player->level >= FIRST_LEVEL; }

struct LordsCarts {
  int64_t last = 0;  // when one of them has left; server clock in ms
  bool operator==(const LordsCarts&) const = default;
};
KEPT(LordsCarts, last)
const Shared<LordsCarts> carts("lords-carts");

// Each sends three a day. They leave one after the other, so that there are always as many on the road.
int64_t nextCart(const World& world) {
  constexpr int64_t EACH = 3;
  const int64_t lords = std::ranges::count_if(world.everybody(), isLordForIt);
  const int64_t last = carts.of(world).last;
  if (!lords || !last) return lords ? 0 : Happening::NEVER;
  std::chrono::milliseconds open{};
  for (size_t i = 0; i < Hours::ESCORTS.size(); ++i) open += Hours::ESCORTS_END[i] - Hours::ESCORTS[i];
  return roadOpenFrom(last + open.count() / (EACH * lords));
}

// Half of their carts are plain, a quarter are of the second kind.
void sendCart(Session& lord) {
  lord.player.escort.cart = chance(50) ? 1 : chance(50) ? 2 : 3 + roll(BEST_CART - 3);
  sendOff(lord);
}

const Happening departures("lords send carts", nextCart, [](World& world) {
  carts.change(world).last = wallClock();
  std::vector<const Player*> lords = world.everybody();
  std::erase_if(lords, [](const Player* player) { return !isLordForIt(player) || player->escort.since; });
  if (lords.empty() || !isRoadOpen(wallClock())) return;
  const int fewest =
      std::ranges::min(lords, {}, [](const Player* lord) { return lord->today.escorts; })->today.escorts;
  std::erase_if(lords, [=](const Player* lord) { return lord->today.escorts > fewest; });
  sendCart(world.session(pick(lords)->id));
});

// Somebody near his own level, if there is one.
void rob(Session& lord) {
  constexpr int NEAR = 3;
  const Player& robber = lord.player;
  if (!isLordForIt(&robber) || robber.today.robberies) return;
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
                             if ((lord.player.id + wallClock() / DAY) % 3 == 0) rob(lord);
                           });
const Habit eveningRobbery("robbery in the evening", {.times = 1, .from = 17h + 15min, .until = 23h + 15min},
                           rob);

}  // namespace
