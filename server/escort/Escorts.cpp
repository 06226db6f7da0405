/*
 * Holds the rules for carts and the messages about them: when the road is open, what a cart is
 * worth, how many escorts and robberies are left, and how a cart is sent off. What a cart brings
 * is worked out anew from level, cart, fellows and robberies whenever it is asked for, so the
 * road, the owner and the arrival agree. sendOff fills in Player::escort and then tells the road;
 * tellRoad reaches those who have entered it, while tellEscorts sends one player his own state.
 * Counts of the day live in player.today, and cart numbers in a counter shared by the world.
 */
#include "server/escort/Escorts.h"

#include <algorithm>

#include "engine/platform/Time.h"
#include "game/escort/DeliveryChanceInfo.h"
#include "proto/Escorts.h"
#include "proto/VipFunc.h"
#include "proto/road.pb.h"
#include "server/Announce.h"
#include "server/Answers.h"
#include "server/Happenings.h"
#include "server/Hours.h"
#include "server/Shared.h"
#include "server/battle/Armies.h"
#include "server/league/League.h"
#include "server/player/Uses.h"
#include "server/welfare/DailyQuests.h"

namespace {

// A client knows carts by their numbers, also those of yesterday that it has not looked at yet.
struct CartCount {
  // Raised before it is used, so the first cart gets 1, and never set back here.
  int64_t last = 0;
  bool operator==(const CartCount&) const = default;
};
KEPT(CartCount, last)
const Shared<CartCount> carts("carts");

// Escorts or robberies of this day, with those that he has bought.
int allowed(const Player& player, int function) {
  constexpr int FREE = 3;
  return FREE + usedToday(player, function);
}

// What the cart brings, in percent of its worth.
int rateOf(const Escort& cart) {
  // Two fellows and no robbery make 140 percent; three, the most that are counted, make 160.
  constexpr int FELLOW = 20;
  return 100 + FELLOW * cart.fellows - ROBBED_AT_ONCE * cart.robbed;
}

int fellowsOnRoad(const World& world, const Player& player) {
  // Of the type that count_if yields, as std::min wants both sides alike.
  constexpr int64_t MOST = 3;
  const League* league = leagueOf(world, player);
  if (!league) return 0;
  return static_cast<int>(std::min(MOST, std::ranges::count_if(membersOf(world, *league), [&](int64_t id) {
                                     return id != player.id && world.known(id)->escort.since;
                                   })));
}

// Ids joined by commas, without one at the front; empty when no friend has come along with anybody
// today.
std::string tiredFriends(const World& world, const Player& player) {
  std::string tired;
  for (const int64_t id : player.friends.friends)
    if (const Player* known = world.known(id); known && known->today.hasEscorted)
      tired += (tired.empty() ? "" : ",") + std::to_string(id);
  return tired;
}

// Marks the partner as used up for today and tells everybody here, since he may be on the friend
// list of each. Only his id is sent, not a whole list.
void takeAlong(World& world, int64_t partner) {
  world.session(partner).player.today.hasEscorted = true;
  msg::TransFriendFilterResMsg tired;
  tired.set_friends(std::to_string(partner));
  for (Session* each : world.everybodyHere()) each->send(tired);
}

}  // namespace

int priceOfBestCart() { return table<DeliveryChanceInfo>().highest().yuanbao; }

// Open when the latest opening is later than the latest closing. With hours from 10 to 14, at 11
// the last closing is yesterday's, so it is open; at 15 the closing is the later one.
bool isRoadOpen(int64_t time) {
  return Hours::lastOf(Hours::ESCORTS, time) > Hours::lastOf(Hours::ESCORTS_END, time);
}

int64_t roadOpenFrom(int64_t time) { return isRoadOpen(time) ? time : Hours::nextOf(Hours::ESCORTS, time); }

// Cart must be from 1 to BEST_CART, as it picks the entry. At level 40 the third cart is worth
// (20000 + 20000) * 15 / 10 = 60000.
int worthOf(const Player& player, int cart) {
  constexpr int TENTHS[BEST_CART] = {10, 12, 15, 20, 25, 30};  // of what the first cart brings
  return (20000 + 500 * player.level) * TENTHS[cart - 1] / 10;
}

// A cart worth 60000 with two fellows and no robbery brings 60000 * 140 / 100 = 84000. The owner's
// present level counts, so one gained on the way raises it.
int bringsNow(const Player& owner) { return worthOf(owner, owner.escort.cart) * rateOf(owner.escort) / 100; }

int64_t arrivalOf(const Player& owner) {
  return owner.escort.since ? owner.escort.since + ESCORT_LASTS : Happening::NEVER;
}

// Earnings carry the date they belong to, so those of another day count as 0 without being cleared
// at midnight. comeHome builds on this when it adds a cart to the day's sum.
int64_t earnedOn(int64_t date, const Player& carrier) {
  return carrier.road.day == date ? carrier.road.earned : 0;
}

// Three free and two bought, with four sent, leave one.
int escortsLeft(const Player& player) { return allowed(player, VipFunc::BuyEscort) - player.today.escorts; }

int robberiesLeft(const Player& player) {
  return allowed(player, VipFunc::BuyRobbery) - player.today.robberies;
}

msg::OneTransResMsg cartTold(const World& world, const Player& owner) {
  constexpr int TRACKS = 5;
  const Escort& escort = owner.escort;
  msg::OneTransResMsg cart;
  cart.set_transid(escort.number);
  cart.set_userid(owner.id);
  cart.set_friendid(escort.partner);
  cart.set_vehicleid(escort.cart);
  cart.set_username(owner.name);
  cart.set_userlevel(owner.level);
  cart.set_createtime(escort.since);
  cart.set_robedtime(escort.robbedAt);
  cart.set_robedcount(escort.robbed);
  cart.set_coin(bringsNow(owner));
  cart.set_rate(rateOf(escort));
  // Numbers 1 to 5 give tracks 2, 4, 1, 3 and 0, so carts that leave one after the other are at
  // least two tracks apart.
  cart.set_trackid(static_cast<int>(escort.number * 2 % TRACKS));  // never two beside each other
  if (const Player* partner = world.known(escort.partner)) cart.set_friendname(partner->name);
  return cart;
}

// Checks nothing: the caller must have made sure of the hours, of an escort left and of the
// partner.
void sendOff(Session& owner, int64_t partner) {
  Player& player = owner.player;
  ++player.today.escorts;
  player.escort.number = ++carts.change(owner.world).last;
  player.escort.partner = partner;
  // Counted once at the start and kept; fellows who leave later do not add to this cart.
  player.escort.fellows = fellowsOnRoad(owner.world, player);
  player.escort.since = wallClock();
  if (partner) {
    takeAlong(owner.world, partner);
    notify(owner.world.session(partner), player.name + "请您一同护送镖车。");
  }
  // Only now, as the message is built from the fields set above.
  tellCart(owner.world, player);
  countDailyAction(owner, DailyAction::Escort);
}

void tellRoad(World& world, const Message& news) {
  for (Session* each : world.everybodyIn(Session::Room::Road)) each->send(news);
}

void tellCart(World& world, const Player& owner) { tellRoad(world, cartTold(world, owner)); }

void tellEscorts(Session& session) {
  if (!session.isHeard()) return;  // his power takes a while to reckon
  Player& player = session.player;
  const Escort& cart = player.escort;
  msg::TransInfoResMsg own;
  own.set_transcount(escortsLeft(player));
  own.set_robcount(robberiesLeft(player));
  own.set_robcd(player.road.pauseUntil);
  own.set_coin(earnedOn(dateOf(wallClock()), player));
  own.set_vehicleid(cart.cart);
  // Without a cart arrivalOf would give Happening::NEVER, so 0 is sent instead.
  own.set_transcd(cart.since ? arrivalOf(player) : 0);
  own.set_bufcount(cart.cheers);
  // Two lists side by side, with one entry for each cart in order, the first for cart 1.
  for (int kind = 1; kind <= BEST_CART; ++kind) {
    own.add_vehiclelevel(player.level);
    own.add_vehiclecoin(worthOf(player, kind));
  }
  own.set_friendid(cart.partner);
  own.set_friends(tiredFriends(session.world, player));
  own.set_autotype(player.today.automatic);
  own.set_battlenum(powerOf(armyOf(player)));
  // On the way it is the number fixed at the start; before that, what he would get if he left now.
  own.set_leaguecount(cart.since ? cart.fellows : fellowsOnRoad(session.world, player));
  session.send(own);
}

void confirmEscort(Session& session, int action) {
  tellEscorts(session);
  msg::TransActionResMsg done;
  done.set_actionid(action);
  session.send(done);
}

void sayWhyNot(Session& session, int refusal) {
  msg::TransActionResMsg words;
  // Refusals travel in the same field as confirmed actions, so the numbers of the two must not
  // overlap.
  words.set_actionid(refusal);
  session.send(words);
}

void refuseEscort(Session& session, int refusal) {
  sayWhyNot(session, refusal);
  session.refuse();
}
