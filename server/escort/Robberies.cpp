/*
 * Lets one player attack another's cart as a contest of the Escort type. guardsOf checks the
 * request and raises the owner's army, and settle books the outcome on both sides and tells those
 * concerned. Both find the owner by the id in the request. refusalToRob holds the rules on who may
 * rob whom, and reads the counters and times that settle writes.
 */
#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/Escorts.h"
#include "server/Announce.h"
#include "server/Rewards.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/battle/Replays.h"
#include "server/escort/Escorts.h"

namespace {

// A cart's guards fight a fifth harder for each cheer, and for the friend who goes along.
Army guardsOf(Session& session, const msg::BattleReqMsg& wish) {
  const Player& robber = session.player;
  const Player* owner = session.world.known(wish.relateduid());
  // An unknown owner or the robber himself gives an empty army without a word; a refusal by the
  // rules is told first.
  if (!owner || owner->id == robber.id) return {};
  if (const int refusal = refusalToRob(robber, *owner)) {
    sayWhyNot(session, refusal);
    return {};
  }
  Army guards = armyOf(*owner);
  // Three cheers and a partner make 1 + 0.2 * 4 = 1.8.
  guards.vigour = 1 + 0.2 * (owner->escort.cheers + (owner->escort.partner ? 1 : 0));
  return guards;
}

void settle(Session& session, const msg::BattleReqMsg& wish, const Battle& battle) {
  constexpr int DAYS = 30, ORANGE = 5;
  World& world = session.world;
  Player& robber = session.player;
  Session& robbed = world.session(wish.relateduid());
  Player& owner = robbed.player;
  Robbery robbery{.other = owner.name,
                  .coin = battle.isWon() ? worthOf(owner, owner.escort.cart) * ROBBED_AT_ONCE / 100 : 0,
                  .time = wallClock()};
  // A fight between two lords leaves no replay, so its robbery has no report.
  if (!robber.isLord || !owner.isLord) robbery.report = keepReplay(world, battle.report(), DAYS);
  // A lost attempt counts for the day and brings the rest of five minutes just like a won one.
  ++robber.today.robberies;
  robber.road.pauseUntil = robbery.time + 5 * MINUTE;
  if (battle.isWon()) {
    give(session, {.purse = {.coin = robbery.coin}});
    ++owner.escort.robbed;
    // The same instant as in the robbery's record; it starts the minute in which refusalToRob
    // turns others away.
    owner.escort.robbedAt = robbery.time;
  }
  tellRobber(session, robbery);
  if (!robber.isLord)
    robber.fight.news = battle.isWon() ? "劫镖战报：您劫得" + owner.name + "的镖车，获得" +
                                             std::to_string(robbery.coin) + "钱币！"
                                       : "劫镖战报：您没能劫下" + owner.name + "的镖车。";
  tellEscorts(session);
  // Of a failed attempt the owner hears nothing from here on.
  if (!battle.isWon()) return;
  tellCart(world, owner);
  // The record is used again for the owner, with the robber as the other one. This must stay
  // behind tellRobber, which needs the owner's name.
  robbery.other = robber.name;
  if (!owner.isLord) tellOwner(robbed, robbery);
  if (!owner.isLord || owner.escort.cart >= ORANGE) announce(world, ChatText::CartRobbed, {owner, robber});
}

const Contest robbery(BattleType::Escort,
                      {.opponents = guardsOf, .strengthen = strengthenAttacker, .decided = settle});

}  // namespace

// Gives 0 if he may, else the first reason that applies, so the order decides what he is told.
// Partners are barred both ways: neither the friend who goes along with this cart nor an owner who
// goes along with the robber's.
int refusalToRob(const Player& robber, const Player& owner) {
  const int64_t now = wallClock();
  const Escort& cart = owner.escort;
  if (!cart.since) return EscortRefusal::HasArrived;
  if (cart.partner == robber.id || robber.escort.partner == owner.id) return EscortRefusal::Accompanies;
  if (cart.robbed >= MOST_ROBBERIES) return EscortRefusal::NothingLeft;
  if (now < cart.robbedAt + MINUTE) return EscortRefusal::JustRobbed;
  if (now < robber.road.pauseUntil) return EscortRefusal::HasToRest;
  return robberiesLeft(robber) > 0 ? 0 : EscortRefusal::NoRobberyLeft;
}
