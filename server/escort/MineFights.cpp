/*
 * Settles fights for a hole that somebody holds. The request names the holder, the level of the
 * mine and whether double yield is wanted, and each step finds the hole anew from these.
 * defenderOf supplies the holder's army, or an empty one if the robber may not fight, whyNot names
 * the reason, and settle moves coins and hole once the battle is decided. Gold and coins are only
 * checked beforehand and taken afterwards, and an attempt counts whether he wins or loses.
 */
#include "proto/Awards.h"
#include "proto/Battle.h"
#include "proto/Mines.h"
#include "proto/Refusal.h"
#include "server/Announce.h"
#include "server/Rewards.h"
#include "server/battle/Armies.h"
#include "server/battle/Contest.h"
#include "server/escort/Mines.h"

namespace {

// Nothing: whom he wants to drive out is not there any more.
std::optional<MinePlace> aimOf(const World& world, const msg::BattleReqMsg& wish) {
  // Only the level is compared, so a holder who has meanwhile moved to another hole of the same
  // mine is still found.
  const auto place = holeOf(world, wish.relateduid());
  return place && place->level == numberOf(wish, 0) ? place : std::nullopt;
}

Purse priceOf(const msg::BattleReqMsg& wish) {
  return {.gold = numberOf(wish, 1) == 1 ? PRICE_OF_DOUBLE_YIELD : 0};
}

int paymentOfLoser(const World& world, MinePlace place) {
  return shareOfHole(coinsIn(world, place), mineOf(place).loseRate);
}

// He must be able to pay both for a won fight and for a lost one.
Army defenderOf(Session& session, const msg::BattleReqMsg& wish) {
  const World& world = session.world;
  const Player& robber = session.player;
  const auto place = aimOf(world, wish);
  // His view is out of date, so he gets the present holes along with the empty army.
  if (!place || holeOf(world, robber.id)) {
    tellHoles(session, numberOf(wish, 0));
    return {};
  }
  // Only asks whether he could pay; win takes the gold, and settle takes the coins of a lost
  // fight.
  const bool isRich =
      canPay(robber, priceOf(wish)) && canPay(robber, {.coin = paymentOfLoser(world, *place)});
  return isRich && canTryHole(robber) ? armyOf(*holderOf(world, *place)) : Army();
}

int whyNot(const Session& session, const msg::BattleReqMsg& wish) {
  if (holeOf(session.world, session.player.id)) return Refusal::HoldsAnotherMine;
  return aimOf(session.world, wish) ? 0 : Refusal::MineHarvested;
}

// The holder gets what the robber leaves, so that nobody loses a whole day.
void win(Session& session, const msg::BattleReqMsg& wish, MinePlace place) {
  World& world = session.world;
  const Player& robber = session.player;
  Session& robbed = world.session(wish.relateduid());
  const Player& holder = robbed.player;
  // Read before takeHole hands the hole over. The rest is found by subtraction, so nothing is lost
  // in rounding: of 1000 coins with a share of 300 the holder gets 700.
  const int coins = coinsIn(world, place), share = shareOfHole(coins, mineOf(place).winRate);
  give(session, {.purse = {.coin = share}}, AwardShowType::GoldMine);
  if (const Purse price = priceOf(wish); price.gold) pay(session, price);
  countHoleTried(session);
  give(robbed, {.purse = {.coin = coins - share}});
  takeHole(world, place, robber.id, numberOf(wish, 1) == 1);
  if (!holder.isLord)
    tellRobbed(robbed,
               robber.name + "夺走了您在" + nameOfMine(place.level) + "的矿洞！" +
                   (coins == 0 ? "洞中还没有钱币。"
                               : "洞中的" + std::to_string(coins) + "钱币被抢走" + std::to_string(share) +
                                     "，其余" + std::to_string(coins - share) + "已送还给您。"));
  // Silent only when one lord drives out another in a lesser mine.
  if (!robber.isLord || !holder.isLord || place.level >= FAMOUS_MINES)
    announce(world, ChatText::LostMine, {holder, robber});
}

void settle(Session& session, const msg::BattleReqMsg& wish, const Battle& battle) {
  World& world = session.world;
  // Taken before win changes the holder, as afterwards the request no longer leads to this hole.
  const MinePlace place = *aimOf(world, wish);
  session.mine = place.level;
  if (battle.isWon()) {
    win(session, wish, place);
  } else {
    // Reckoned before it is paid in, since payIntoHole adds to the coins it is a share of. The
    // loser's coins go into the hole, not straight to the holder.
    const int payment = paymentOfLoser(world, place);
    pay(session, {.coin = payment});
    countHoleTried(session);
    payIntoHole(world, place, payment);
  }
}

const Contest robbery(BattleType::GoldMine, {.opponents = defenderOf,
                                             .refusal = whyNot,
                                             .strengthen = strengthenAttacker,
                                             .decided = settle});

}  // namespace
