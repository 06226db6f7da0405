#include <algorithm>
#include <utility>

#include "proto/Ask.h"
#include "server/Rewards.h"
#include "server/league/LeagueAnswers.h"
#include "server/welfare/DailyQuests.h"

namespace {

constexpr int IMMORTAL = 0;  // among those who have watered

// For each member who has watered it. What it brings the league is the answer.
int bearFruit(World& world, League& league) {
  constexpr int CONTRIBUTION = 50, EXP = 100;
  for (const int64_t id : league.watering)
    if (const Player* member = world.known(id); member && member->allegiance.league == league.number)
      contribute(world.session(id).player, CONTRIBUTION);
  league.watering.clear();
  note(league, LeagueNews::BoreFruit, "");
  return EXP;
}

void waterAsWished(Session& session, League& league, const msg::LeagueReqMsg& wish) {
  constexpr int FREE = 1, FOR_GOLD = 2, PRICE = 10;
  const int way = numberOf(wish, 0);
  const bool isFree = way == FREE && !std::ranges::count(league.watering, session.player.id);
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
  if (byImmortal) {
    contribute(player, OF_IMMORTAL);
  } else if (!std::exchange(player.today.hasWatered, true)) {
    contribute(player, CONTRIBUTION);
    give(session, {.purse = {.prestige = PRESTIGE}});
  }
  league.watering.push_back(byImmortal ? IMMORTAL : player.id);
  int exp = EXP;
  if (league.watering.size() >= UNTIL_FRUIT) exp += bearFruit(session.world, league);
  gainExperience(session.world, league, exp);
  countDailyAction(session, DailyAction::Water);

  msg::LeagueWaterResMsg result;
  result.set_devote(player.allegiance.total - before);
  result.set_exp(exp);
  session.send(result);
  tellMembers(session.world, league, LeagueAction::Water);
}
