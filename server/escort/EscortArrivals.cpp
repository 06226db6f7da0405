#include <utility>

#include "engine/platform/Time.h"
#include "server/Happenings.h"
#include "server/Rewards.h"
#include "server/escort/Escorts.h"

namespace {

void tellGone(World& world, const Escort& cart) {
  msg::CloseTransResMsg gone;
  gone.add_transid(cart.number);
  tellRoad(world, gone);
}

// The next cart is a plain one again, without cheers or a partner.
void comeHome(Session& owner) {
  Player& player = owner.player;
  const int coin = bringsNow(player);
  const int64_t day = dateOf(arrivalOf(player));  // also when nobody was there to see it arrive
  const Escort cart = std::exchange(player.escort, {});
  give(owner, {.purse = {.coin = coin}});
  player.road.earned = earnedOn(day, player) + coin;
  player.road.day = day;
  player.today.automaticFrom = wallClock();
  tellGone(owner.world, cart);
  if (!player.isLord)
    tellOwner(owner, Arrival{.number = cart.number, .cart = cart.cart, .since = cart.since, .coin = coin});
  tellRoad(owner.world, rankingOfCarriers(owner.world));
  tellEscorts(owner);
}

const Happening arrivals(
    "carts arrive", [](const World&, const Player& owner) { return arrivalOf(owner); }, comeHome);

}  // namespace
