/*
 * Sends a player's cart on a road of half an hour and pays its coins on arrival. Before the start
 * the player draws or buys a cart and may buy cheers; start then fixes the coins and sets
 * escort.since, which stays set until the cart is home. The arrivals happening brings carts home
 * for lords and for players who are here, and everybody here is told of departures and arrivals.
 * Lords send theirs by habit, through the same start as players.
 */
#include <algorithm>

#include "engine/platform/Time.h"
#include "game/escort/DeliveryChanceInfo.h"
#include "proto/Ask.h"
#include "proto/VipFunc.h"
#include "proto/road.pb.h"
#include "server/Answers.h"
#include "server/DailyQuests.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/Rewards.h"
#include "server/Uses.h"

namespace {

constexpr int CARTS = 6, TRACKS = 5, MOST_CHEERS = 5, CHEER_COSTS = 10;
constexpr int FREE_ESCORTS = 3;                         // a day
constexpr int64_t ON_THE_ROAD = 1'800'000;              // ms
constexpr int WORTH[CARTS] = {10, 12, 15, 20, 25, 30};  // tenths of what the first cart brings

int coinsOf(const Player& player, int cart) {
  // The cart runs from 1 to CARTS, and each cheer adds a fifth. For level 20, cart 3 and 2 cheers:
  // 30000 * 15 / 10 = 45000, then 45000 * 14 / 10 = 63000. Multiplying before each division keeps
  // the fractions.
  return (20000 + 500 * player.level) * WORTH[cart - 1] / 10 * (10 + 2 * player.escort.cheers) / 10;
}

int escortsLeft(Player& player) {
  // The free escorts and those bought today, less those already started today.
  return FREE_ESCORTS + player.today.uses[VipFunc::BuyEscort] - player.today.escorts;
}

void tellOwn(Session& session) {
  Player& player = session.player;
  const Escort& escort = player.escort;
  msg::TransInfoResMsg own;
  own.set_transcount(escortsLeft(player));
  own.set_robcount(0);
  own.set_robcd(0);
  own.set_coin(escort.earned);
  own.set_vehicleid(escort.cart);
  // The moment of arrival rather than the time left, or 0 when no cart is under way.
  own.set_transcd(escort.since ? escort.since + ON_THE_ROAD : 0);
  own.set_bufcount(escort.cheers);
  for (int cart = 1; cart <= CARTS; ++cart) {
    own.add_vehiclelevel(player.level);
    // What each cart would bring at the present level and cheers, for the player to compare.
    own.add_vehiclecoin(coinsOf(player, cart));
  }
  own.set_friendid(0);
  own.set_friends("");
  own.set_autotype(escort.automatic);
  own.set_battlenum(0);
  session.send(own);
}

msg::OneTransResMsg cartOf(const Player& player) {
  const Escort& escort = player.escort;
  msg::OneTransResMsg cart;
  cart.set_transid(player.escort.number);
  cart.set_userid(player.id);
  cart.set_friendid(0);
  cart.set_vehicleid(escort.cart);
  cart.set_username(player.name);
  cart.set_userlevel(player.level);
  cart.set_createtime(escort.since);
  cart.set_robedtime(0);
  cart.set_robedcount(0);
  cart.set_coin(escort.coin);
  cart.set_rate(100);
  // The track follows from the id, so a player's carts keep to the same one, from 0 to 4.
  cart.set_trackid(static_cast<int>(player.id % TRACKS));
  return cart;
}

// Whose player is away waits for him where it has arrived.
bool isOnTheRoad(const Player& player) {
  return player.escort.since && wallClock() < player.escort.since + ON_THE_ROAD;
}

void tellRoad(Session& session) {
  msg::TransAllFoodResMsg road;
  for (const Player* player : session.world.everybody())
    if (isOnTheRoad(*player)) *road.add_translist() = cartOf(*player);
  session.send(road);
}

void done(Session& session, int action) {
  tellOwn(session);
  msg::TransActionResMsg answer;
  answer.set_actionid(action);
  session.send(answer);
}

// The best cart is never drawn, only bought.
void drawCart(Session& session) {
  Escort& escort = session.player.escort;
  constexpr int COSTS = 10;
  const bool isFree = use(session, VipFunc::DrawCart, vipOf(session.player).refreshVehicleNum);
  if (escort.since || (!isFree && !pay(session, {.gold = COSTS}))) return session.refuse();
  // Gives a cart from 1 to 5, which may be worse than the one the player has.
  escort.cart = 1 + roll(CARTS - 1);
  done(session, EscortAction::DrawCart);
}

void buyTopCart(Session& session) {
  Escort& escort = session.player.escort;
  const DeliveryChanceInfo* top = table<DeliveryChanceInfo>().find(CARTS);
  // Payment stands last, so no gold is taken when the cart is on its way or is already the best.
  if (escort.since || escort.cart == CARTS || !top || !pay(session, {.gold = top->yuanbao}))
    return session.refuse();
  escort.cart = CARTS;
  done(session, EscortAction::BuyTopCart);
}

void cheer(Session& session) {
  Escort& escort = session.player.escort;
  if (escort.cheers >= MOST_CHEERS || !pay(session, {.gold = CHEER_COSTS})) return session.refuse();
  ++escort.cheers;
  done(session, EscortAction::BuyCheer);
}

void start(Session& session) {
  Player& player = session.player;
  if (player.escort.since || escortsLeft(player) <= 0) return session.refuse();
  ++player.today.escorts;
  // The day's count fills the last two digits: the second escort of player 7 is 702. It is raised
  // just above, so the first one is 1.
  player.escort.number = player.id * 100 + player.today.escorts % 100;
  player.escort.since = wallClock();
  // Fixed at the start, so a level gained on the road does not change what this cart pays.
  player.escort.coin = coinsOf(player, player.escort.cart);
  for (Session* other : session.world.everybodyHere()) other->send(cartOf(player));
  done(session, EscortAction::Start);
  countDailyAction(session, DailyAction::Escort);
}

const Answers<msg::TransFoodReqMsg> escort{[](Session& session, const msg::TransFoodReqMsg& wish) {
  switch (wish.msgtype()) {
    case EscortAction::Enter:
      tellOwn(session);
      return tellRoad(session);
    case EscortAction::DrawCart:
      return drawCart(session);
    case EscortAction::BuyTopCart:
      return buyTopCart(session);
    case EscortAction::BuyEscort:
      if (!buy(session, VipFunc::BuyEscort, vipOf(session.player).buyTransFood)) return session.refuse();
      return done(session, EscortAction::BuyEscort);
    case EscortAction::BuyCheer:
      return cheer(session);
    case EscortAction::Start:
      return start(session);
    case EscortAction::SetAutomatic:
      // Without a parameter, or with text that is not a number, this becomes 0.
      session.player.escort.automatic = wish.params_size() ? std::atoi(wish.params(0).c_str()) : 0;
      return done(session, EscortAction::SetAutomatic);
    // These two need no answer, but must not be refused as unknown.
    case EscortAction::Leave:
    case EscortAction::ResultSeen:
      return;
  }
  session.refuse();
}};

void comeHome(Session& session) {
  Player& player = session.player;
  Escort& escort = player.escort;
  msg::overTransResMsg home;
  home.set_transid(player.escort.number);
  home.set_userid(player.id);
  home.set_vehicleid(escort.cart);
  home.set_createtime(escort.since);
  home.set_coin(escort.coin);
  session.send(home);
  give(session, {.purse = {.coin = escort.coin}});

  msg::CloseTransResMsg gone;
  gone.add_transid(player.escort.number);
  for (Session* other : session.world.everybodyHere()) other->send(gone);
  escort.earned += escort.coin;
  // Ends the escort. If since stayed set, the arrivals happening would find the cart due again and
  // pay it again. The next escort begins with the plainest cart and no cheers.
  escort.since = 0;
  escort.cheers = 0;
  escort.cart = 1;
  tellOwn(session);
}

// Whoever is away finds his cart when he comes back.
int64_t arrivalOf(const World& world, const Player& player) {
  // A player who is away counts as never arriving, so the happening does not wake for him. Once he
  // is here again, a moment already past makes his cart due at once. Lords are followed wherever
  // they are.
  const bool isFollowed = player.isLord || world.isHere(player);
  return player.escort.since && isFollowed ? player.escort.since + ON_THE_ROAD : Happening::NEVER;
}

const Happening arrivals(
    "carts arrive",
    [](const World& world) {
      int64_t next = Happening::NEVER;
      for (const Player* player : world.everybody()) next = std::min(next, arrivalOf(world, *player));
      return next;
    },
    [](World& world) {
      // Goes through everybody, as several carts may be due by the same moment.
      for (const Player* player : world.everybody())
        if (arrivalOf(world, *player) <= wallClock()) comeHome(world.session(player->id));
    });

// Half of the lords' carts are plain, a quarter are of the second kind.
void sendCart(Session& lord) {
  constexpr int FIRST_LEVEL = 14;
  if (lord.player.level < FIRST_LEVEL || lord.player.escort.since) return;
  // The last quarter is shared by carts 3 to 5, so a lord does not get the best one here.
  lord.player.escort.cart = chance(50) ? 1 : chance(50) ? 2 : 3 + roll(CARTS - 3);
  start(lord);
}

// With the two in the evening, this makes the three free escorts of a day.
const Habit morningEscort("escort in the morning", {.times = 1, .from = 10h, .until = 13h}, sendCart);
const Habit eveningEscorts("escorts in the evening", {.times = 2, .from = 17h, .until = 22h}, sendCart);

}  // namespace
