/*
 * Answers what a client asks about escorts: entering and leaving the road, preparing and sending a
 * cart, buying more escorts or robberies, and marking news as seen. The handler at the end reads
 * one number from the request and picks a function by message type. Player::escort describes both
 * the next cart and the one under way, told apart by a set since, so whatever changes the cart
 * passes through prepare first. A function checks its limits before it takes gold, then changes
 * the player and ends with confirmEscort, which sends the new state; a refusal leaves by
 * refuseEscort or session.refuse.
 */
#include "server/escort/Escorts.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/core/Cell.h"
#include "proto/Ask.h"
#include "proto/Escorts.h"
#include "proto/VipFunc.h"
#include "server/Answers.h"
#include "server/Dice.h"
#include "server/Rewards.h"
#include "server/player/Uses.h"
#include "server/social/Friends.h"

namespace {

// ---- The next cart

constexpr int BEST_DRAWN = BEST_CART - 1;  // the best is only for sale

// A free use is taken first, and gold is asked for only when there is none. The better of the old
// and the drawn cart stays: with cart 4 in hand, drawing 2 leaves 4, though the draw is spent all
// the same.
void drawCart(Session& session) {
  Escort& next = session.player.escort;
  // Not an equality, because a bought cart 6 is above the best drawn one, 5, and must not be drawn
  // for either.
  if (next.cart >= BEST_DRAWN) return refuseEscort(session, EscortRefusal::BestDrawn);
  const bool isFree = use(session, VipFunc::DrawCart, vipOf(session.player).refreshVehicleNum);
  if (!isFree && !pay(session, {.gold = PRICE_OF_DRAW})) return refuseEscort(session, EscortRefusal::NoGold);
  next.cart = std::max(next.cart, 1 + roll(BEST_DRAWN));
  confirmEscort(session, EscortAction::DrawCart);
}

void buyBestCart(Session& session) {
  Escort& next = session.player.escort;
  // Somebody with cart 5 may no longer draw, but can still buy.
  if (next.cart == BEST_CART) return refuseEscort(session, EscortRefusal::BestDrawn);
  if (!pay(session, {.gold = priceOfBestCart()})) return refuseEscort(session, EscortRefusal::NoGold);
  next.cart = BEST_CART;
  confirmEscort(session, EscortAction::BuyTopCart);
}

void cheer(Session& session) {
  constexpr int MOST = 5;
  Escort& next = session.player.escort;
  // The limit comes before the payment, so a sixth cheer costs nothing.
  if (next.cheers >= MOST) return session.refuse();
  if (!pay(session, {.gold = PRICE_OF_ESCORT_CHEER})) return refuseEscort(session, EscortRefusal::NoGold);
  ++next.cheers;
  confirmEscort(session, EscortAction::BuyCheer);
}

// Partner 0 means that he goes alone. Otherwise it must be a known player from his own friend list
// who has not come along with anybody yet today. Nothing changes until all three checks have
// passed, since sendOff makes none of its own.
void start(Session& session, int64_t partner) {
  const Player* friendly = session.world.known(partner);
  const bool canComeAlong =
      friendly && isIn(session.player.friends.friends, partner) && !friendly->today.hasEscorted;
  if (!isRoadOpen(wallClock())) return refuseEscort(session, EscortRefusal::NotOpen);
  if (escortsLeft(session.player) <= 0) return refuseEscort(session, EscortRefusal::NoneLeft);
  if (partner && !canComeAlong) return refuseEscort(session, EscortRefusal::PartnerIsTired);
  sendOff(session, partner);
  confirmEscort(session, EscortAction::Start);
}

void prepare(Session& session, int action, int64_t partner) {
  // While a cart is under way these fields belong to it: a new draw would change what the
  // travelling cart brings, and a second start would overwrite it.
  if (session.player.escort.since) return refuseEscort(session, EscortRefusal::IsUnderWay);
  switch (action) {
    case EscortAction::DrawCart:
      return drawCart(session);
    case EscortAction::BuyTopCart:
      return buyBestCart(session);
    case EscortAction::BuyCheer:
      return cheer(session);
  }
  // The handler below passes just four types to prepare, so what the switch leaves over is Start.
  start(session, partner);
}

// ---- More of them, and of robberies

// Whoever has some left needs no more yet.
void buyEscort(Session& session) {
  const bool needsOne = escortsLeft(session.player) <= 0;
  if (!needsOne || !buy(session, VipFunc::BuyEscort, vipOf(session.player).buyTransFood))
    return session.refuse();
  confirmEscort(session, EscortAction::BuyEscort);
}

void buyRobbery(Session& session) {
  if (!buy(session, VipFunc::BuyRobbery, vipOf(session.player).buyTransRob)) return session.refuse();
  confirmEscort(session, EscortAction::BuyRobbery);
}

// Sold to whoever can rob at once then.
void endPause(Session& session) {
  Player& player = session.player;
  // A reference, so that setting it to 0 below ends the pause in the player himself.
  int64_t& until = player.road.pauseUntil;
  if (robberiesLeft(player) <= 0) return refuseEscort(session, EscortRefusal::NoRobberyLeft);
  const int price = priceOfRobberyPause(until - wallClock());
  // A price of 0 means that there is nothing to buy off, so this is refused instead of confirmed.
  if (!price) return session.refuse();
  if (!pay(session, {.gold = price})) return refuseEscort(session, EscortRefusal::NoGold);
  until = 0;
  confirmEscort(session, EscortAction::ClearRobberyPause);
}

// ---- Who is there. The client opens the road when it hears the player's own state.

// The player's own one, and the latest: of very many the others are nearly home.
std::vector<const Player*> cartsToShow(const Session& session) {
  constexpr size_t MOST = 250;
  std::vector<const Player*> owners = session.world.everybody();
  std::erase_if(owners, [](const Player* player) { return !player->escort.since; });
  // Pairs compare by their first part, and true is greater than false: in descending order his own
  // cart comes first, then the others from the latest start to the earliest. His own therefore
  // survives the cut to 250.
  std::ranges::stable_sort(owners, std::greater(), [&](const Player* owner) {
    return std::pair(owner->id == session.player.id, owner->escort.since);
  });
  // The minimum matters with fewer than 250 owners, as resize would otherwise fill the list up
  // with null pointers, which enter dereferences.
  owners.resize(std::min(owners.size(), MOST));
  return owners;
}

// He joins the room first, so that tellRoad reaches him from now on. His own state has to stay
// last, because the client opens the road on it and needs the carts and the ranking by then.
void enter(Session& session) {
  session.rooms.insert(Session::Room::Road);
  session.tell(isRoadOpen(wallClock()) ? Told::EscortsBegin : Told::EscortsEnd);
  tellEscortNews(session);
  msg::TransAllFoodResMsg road;
  for (const Player* owner : cartsToShow(session)) *road.add_translist() = cartTold(session.world, *owner);
  road.set_whole(true);
  session.send(road);
  session.send(rankingOfCarriers(session.world));
  tellEscorts(session);
}

const Answers<msg::TransFoodReqMsg> escort{[](Session& session, const msg::TransFoodReqMsg& wish) {
  // What the number means depends on the type: a cart, a robbery report, a partner or an option.
  // The size is checked because some requests may come without any parameter.
  const int64_t param = Cell(wish.params_size() ? wish.params(0) : "");
  switch (wish.msgtype()) {
    case EscortAction::Enter:
      return enter(session);
    case EscortAction::Leave:
      return void(session.rooms.erase(Session::Room::Road));
    case EscortAction::ResultSeen:
      return seeArrival(session, param);
    case EscortAction::RobberySeen:
      return seeRobbery(session, param);
    case EscortAction::DrawCart:
    case EscortAction::BuyTopCart:
    case EscortAction::BuyCheer:
    case EscortAction::Start:
      return prepare(session, wish.msgtype(), param);
    case EscortAction::BuyEscort:
      return buyEscort(session);
    case EscortAction::BuyRobbery:
      return buyRobbery(session);
    case EscortAction::ClearRobberyPause:
      return endPause(session);
    case EscortAction::SetAutomatic:
      return setAutomatic(session, param);
  }
  // Each case above returns, so only unknown types get here.
  session.refuse();
}};

}  // namespace
