/*
 * Fights a battle between leagues as a knockout. gather() builds the warriors of each league,
 * begin() notes who takes part and clears the players' sign-ups, and fightLeagueBattle() then
 * pairs the leagues at random, round by round, until one is left. Within a pairing, meet() sends
 * warriors into duel() one against one, and whoever wins fights on with what he has left. The
 * result is a record of all rounds, pairings and duels.
 */
#include "server/LeagueBattle.h"

#include <algorithm>
#include <utility>

#include "proto/Battle.h"
#include "proto/Cheers.h"
#include "server/Armies.h"
#include "server/Dice.h"
#include "server/League.h"
#include "server/Replays.h"
#include "server/Reports.h"

namespace {

int soldiersOf(const Army& army) {
  int soldiers = 0;
  for (const Fighter& fighter : army.fighters) soldiers += fighter.soldiers;
  return soldiers;
}

struct Warrior {
  Warrior(const Player& player, int cheers) : player(&player), army(armyOf(player)), all(soldiersOf(army)) {
    army.vigour = 1 + HARM_BY_CHEER * cheers / 100.0;
  }
  double share() const { return 1.0 * soldiersOf(army) / all; }
  // His heroes stay as angry as they are, which makes up for some of those who have fallen.
  void goOn(const google::protobuf::RepeatedPtrField<msg::Hero>& survivors) {
    army = leftOf(std::move(army), survivors);
    for (Fighter& fighter : army.fighters)
      fighter.anger = std::ranges::find(survivors, fighter.seat, &msg::Hero::pos)->rg();
  }

  const Player* player;
  // Stands before `all`, whose initializer counts its soldiers: members are built in the order of
  // declaration.
  Army army;
  int all;  // his soldiers before the first blow
};

using Warriors = std::vector<Warrior>;
using Hosts = std::map<int, Warriors>;  // by the number of the league

// Lords need not be asked.
Hosts gather(const World& world) {
  Hosts hosts;
  for (const Player* player : world.everybody()) {
    const League* league = leagueOf(world, *player);
    if (!league || !(player->isLord || player->leagueSignUp.isDone)) continue;
    Warrior warrior(*player, player->leagueSignUp.cheers);
    // share() divides by `all`, so nobody without soldiers may come in. It also means that no
    // league in hosts is empty.
    if (warrior.all) hosts[league->number].push_back(std::move(warrior));
  }
  for (auto& [league, warriors] : hosts)
    std::ranges::stable_sort(warriors, {}, [](const Warrior& each) { return powerOf(each.army); });
  return hosts;
}

// Lords don't look at their fights again.
int keep(World& world, const Outcome& outcome, const Warrior& first, const Warrior& second) {
  constexpr int DAYS = 1;  // until the next battle
  // 0 stands for no report.
  if (first.player->isLord && second.player->isLord) return 0;
  return keepReplay(world, reportOf(outcome.course, first.army, second.army), DAYS);
}

// Whoever has lost leaves the field, also after a draw with soldiers that he still has.
LeagueDuel duel(World& world, Warrior& first, Warrior& second) {
  const Outcome outcome = fight(BattleType::Arena, first.army, second.army, static_cast<uint32_t>(dice()()));
  // The shares and the report need both armies as they were before the fight, so this comes before
  // goOn().
  LeagueDuel duel{.first = {first.player->id, first.share()},
                  .second = {second.player->id, second.share()},
                  .report = keep(world, outcome, first, second)};
  first.goOn(outcome.course.mhre());
  second.goOn(outcome.course.ehre());
  duel.first.after = first.share();
  duel.second.after = second.share();
  // Shares count, not heads: 300 left of 1000 lose to 200 left of 400. When they are equal the
  // first wins.
  duel.winner = (duel.first.after >= duel.second.after ? first : second).player->id;
  return duel;
}

// The weakest step forward first.
LeaguePairing meet(World& world, const Hosts& hosts, int first, int second) {
  LeaguePairing pairing{.first = first, .second = second};
  // Copies, so that losses last for this pairing only and each league enters the next round whole.
  Warriors ours = hosts.at(first), theirs = hosts.at(second);
  auto one = ours.begin(), other = theirs.begin();
  while (one != ours.end() && other != theirs.end()) {
    LeagueDuel next = duel(world, *one, *other);
    const bool stays = !pairing.duels.empty() && pairing.duels.back().winner == next.winner;
    // Wins in a row: who beats three has 1, 2, 3, and whoever then beats him starts at 1.
    next.wins = stays ? pairing.duels.back().wins + 1 : 1;
    // Only the loser's side moves on, so exactly one side has run out at the end, and the other
    // has won.
    ++(next.winner == next.first.player ? other : one);
    pairing.duels.push_back(next);
  }
  pairing.winner = one != ours.end() ? first : second;
  return pairing;
}

LeagueEvening begin(World& world, const Hosts& hosts) {
  LeagueEvening evening;
  for (const auto& [league, warriors] : hosts) {
    LeagueHost& host = evening.hosts[league];
    host.league = leagues(world).all.at(league).name;
    for (const Warrior& warrior : warriors) {
      host.fighters.push_back(warrior.player->id);
      // gather() has already put the cheers into the army's vigour, so the sign-up can go.
      if (!warrior.player->isLord) world.session(warrior.player->id).player.leagueSignUp = {};
    }
  }
  return evening;
}

}  // namespace

LeagueEvening fightLeagueBattle(World& world) {
  const Hosts hosts = gather(world);
  // Returns before begin(), so the sign-ups stay when there is no battle.
  if (hosts.size() < 2) return {};
  LeagueEvening evening = begin(world, hosts);
  std::vector<int> left;
  for (const auto& [league, warriors] : hosts) left.push_back(league);
  // Five leagues become three, two and one, which takes three rounds.
  while (left.size() > 1) {
    ++evening.rounds;
    std::ranges::shuffle(left, dice());
    std::vector<int> winners;
    for (size_t i = 0; i < left.size(); i += 2) {
      // With an odd number the last after the shuffle has no opponent and goes on without a duel.
      const bool hasBye = i + 1 == left.size();
      LeaguePairing pairing = hasBye ? LeaguePairing{.first = left[i], .winner = left[i]}
                                     : meet(world, hosts, left[i], left[i + 1]);
      pairing.round = evening.rounds;
      winners.push_back(pairing.winner);
      evening.pairings.push_back(std::move(pairing));
    }
    left = std::move(winners);
  }
  return evening;
}
