/*
 * Counts the waterings of a league's tree and hands out what they bring. A wish is checked and
 * charged in waterAsWished and carried out by water; the eighth watering goes on to bearFruit,
 * which empties league.watering so that the count begins anew. That list holds player ids, or
 * IMMORTAL for a watering with gold, and it also decides who may water free of charge.
 */
#include <algorithm>
#include <utility>

#include "proto/Ask.h"
#include "server/Rewards.h"
#include "server/league/LeagueAnswers.h"
#include "server/welfare/DailyQuests.h"

namespace {

// Each member who has watered it has his share once a day, since all of them may water again at once. What it
// brings the league is the answer: nothing when nobody has paid for it or has a share.
int bearFruit(World& world, League& league) {
  constexpr int CONTRIBUTION = 50, EXP = 100;
  bool isEarned = std::ranges::count(league.watering, IMMORTAL) > 0;
  for (const int64_t id : league.watering) {
    const Player* member = world.known(id);
    // Whoever has left the league since gets nothing, though his watering has counted.
    if (!member || member->allegiance.league != league.number) continue;
    Player& player = world.session(id).player;
    if (std::exchange(player.today.hasFruit, true)) continue;
    contribute(player, CONTRIBUTION);
    isEarned = true;
  }
  league.watering.clear();
  note(league, LeagueNews::BoreFruit, "");
  return isEarned ? EXP : 0;
}

void waterAsWished(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  constexpr int FREE = 1, FOR_GOLD = 2, PRICE = 10;
  const int way = numberOf(wish, 0);
  const bool isFree = way == FREE && !std::ranges::count(league.watering, session.player.id);
  // The price is asked last and for FOR_GOLD alone, so a second free wish or an unknown way is
  // refused without a charge.
  if (!isFree && !(way == FOR_GOLD && pay(session, {.gold = PRICE}))) return session.refuse();
  water(session, league, way == FOR_GOLD);
}

const AnswersLeague answer(LeagueAction::Water, Post::Member, waterAsWished);

}  // namespace

void water(Session& session, League& league, bool byImmortal) {
  constexpr size_t UNTIL_FRUIT = 8;
  constexpr int CONTRIBUTION = 50, PRESTIGE = 10, OF_IMMORTAL = 100, EXP = 20;
  Player& player = session.player;
  const int before = player.allegiance.total;
  int exp = EXP;
  if (byImmortal) {
    contribute(player, OF_IMMORTAL);
  } else if (!std::exchange(player.today.hasWatered, true)) {
    contribute(player, CONTRIBUTION);
    give(session, {.purse = {.prestige = PRESTIGE}});
  } else {
    // After a fruit he may water free again, but on the same day that only adds to the count of
    // eight.
    exp = 0;
  }
  league.watering.push_back(byImmortal ? IMMORTAL : player.id);
  // A member's first watering of the day that is also the eighth, with a fruit that was earned,
  // brings 20 + 100 = 120.
  if (league.watering.size() >= UNTIL_FRUIT) exp += bearFruit(session.world, league);
  gainExperience(session.world, league, exp);
  countDailyAction(session, DailyAction::Water);

  msg::LeagueWaterResMsg result;
  result.set_devote(player.allegiance.total - before);
  result.set_exp(exp);
  session.send(result);
  tellMembers(session.world, league, LeagueAction::Water);
}
