/*
 * Sends a player's carts off one after another once he has paid for it. setAutomatic charges for
 * the option and keeps it in the player's Today; departures then gets the next time from leavesAt
 * and has leave send the cart. leave switches the option off when no escorts are left, which ends
 * the chain.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "proto/Escorts.h"
#include "server/Happenings.h"
#include "server/Rewards.h"
#include "server/escort/Escorts.h"

namespace {

enum Option { Off, AsTheyAre, BestCarts };

// Carts that can still leave today.
int cartsToCome(Player& player) {
  int carts = 0;
  // Starts when the cart on the road arrives, or now, and moves each departure to a time when the
  // road is open. Carts that would leave on another date do not count.
  int64_t next = roadOpenFrom(player.escort.since ? arrivalOf(player) : wallClock());
  while (carts < escortsLeft(player) && dateOf(next) == player.today.date) {
    ++carts;
    next = roadOpenFrom(next + ESCORT_LASTS);
  }
  return carts;
}

bool hasBestCart(const Player& player) { return !player.escort.since && player.escort.cart == BEST_CART; }

// Who has paid today pays for nothing twice.
int priceOf(const Player& player, int option, int carts) {
  // With 1 bought and sent, 3 to come and a best cart already waiting, 3 are charged.
  const int bought = player.today.bestSent + carts - hasBestCart(player);
  const int best = std::clamp(priceOfBestCart() * bought, PRICE_OF_AUTOMATIC, PRICE_OF_AUTOMATIC_BEST);
  // What was paid before is taken off: a price of 50 after 20 paid costs 30, and a cheaper option
  // costs 0.
  return std::max(0, (option == BestCarts ? best : PRICE_OF_AUTOMATIC) - player.today.automaticPaid);
}

int64_t leavesAt(const World&, const Player& player) {
  const bool waits = player.today.automatic && !player.escort.since;
  return waits ? roadOpenFrom(player.today.automaticFrom) : Happening::NEVER;
}

void leave(Session& owner) {
  Player& player = owner.player;
  Today& today = player.today;
  if (escortsLeft(player) > 0) {
    // A best cart that he already had is not counted in bestSent, just as priceOf leaves it out.
    if (today.automatic == BestCarts && !hasBestCart(player)) {
      player.escort.cart = BEST_CART;
      ++today.bestSent;
    }
    sendOff(owner);
  }
  if (escortsLeft(player) <= 0) today.automatic = Off;
  tellEscorts(owner);
}

const Happening departures("carts leave by themselves", leavesAt, leave);

}  // namespace

void setAutomatic(Session& session, int64_t option) {
  Player& player = session.player;
  Today& today = player.today;
  if (option < Off || option > BestCarts) return session.refuse();
  // Switching off skips the payment and keeps automaticPaid, which still counts if he switches on
  // again.
  if (option) {
    const int carts = cartsToCome(player);
    if (!carts)
      return refuseEscort(session,
                          escortsLeft(player) > 0 ? EscortRefusal::NotOpen : EscortRefusal::NoneLeft);
    const int price = priceOf(player, option, carts);
    if (price && !pay(session, {.gold = price})) return refuseEscort(session, EscortRefusal::NoGold);
    today.automaticPaid += price;
    today.automaticFrom = wallClock();
  }
  today.automatic = option;
  confirmEscort(session, EscortAction::SetAutomatic);
}
