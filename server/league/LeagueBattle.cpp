/*
 * Fights out a whole evening between the leagues at once and returns it as a record, which others
 * reveal round by round. gather builds the armies of everybody who takes part, weakest first.
 * fightLeagueBattle then draws pairs until one league is left, and meet lets two hosts fight duel
 * after duel. Armies and meetings are computed on several threads that read shared data and write
 * to their own slot; what changes the world, such as storing replays, happens between these steps
 * on the calling thread.
 */
#include "server/league/LeagueBattle.h"

#include <algorithm>
#include <optional>
#include <random>
#include <utility>

#include "proto/Battle.h"
#include "proto/Cheers.h"
#include "server/Dice.h"
#include "server/ParallelFor.h"
#include "server/battle/Armies.h"
#include "server/battle/Replays.h"
#include "server/battle/Reports.h"
#include "server/league/League.h"

namespace {

int soldiersOf(const Army& army) {
  int soldiers = 0;
  for (const Fighter& fighter : army.fighters) soldiers += fighter.soldiers;
  return soldiers;
}

// Power and all are worked out from army, so army has to be declared before them: members are
// initialised in that order. Power is taken before cheers raise the vigour, so cheering makes a
// warrior hit harder without changing his place in the line.
struct Warrior {
  Warrior(const Player& player, int cheers)
      : player(&player), army(armyOf(player)), power(powerOf(army)), all(soldiersOf(army)) {
    army.vigour = 1 + HARM_BY_CHEER * cheers / 100.0;
  }
  // The factor 1.0 keeps this from being a division of whole numbers. all must not be 0, which
  // gather ensures before anybody fights.
  double share() const { return 1.0 * soldiersOf(army) / all; }
  // His heroes stay as angry as they are, which makes up for some of those who have fallen.
  void goOn(const google::protobuf::RepeatedPtrField<msg::Hero>& survivors) {
    army = leftOf(std::move(army), survivors);
    // Relies on leftOf keeping just fighters whose seat is found among the survivors.
    for (Fighter& fighter : army.fighters)
      fighter.anger = std::ranges::find(survivors, fighter.seat, &msg::Hero::pos)->rg();
  }

  const Player* player;
  Army army;
  int power;
  int all;  // his soldiers before the first blow
};

using Warriors = std::vector<Warrior>;
using Hosts = std::map<int, Warriors>;  // by the number of the league

// Lords need not be asked. Like their duels, hundreds of armies take a while: on several threads.
Hosts gather(const World& world) {
  std::vector<const Player*> players = world.everybody();
  std::erase_if(players, [&](const Player* player) {
    return !leagueOf(world, *player) || !(player->isLord || player->leagueSignUp.isDone);
  });
  // A Warrior can't be made without a player, so empty slots stand ready and each thread fills the
  // one with its own index.
  std::vector<std::optional<Warrior>> warriors(players.size());
  parallelFor(players.size(),
              [&](size_t i) { warriors[i].emplace(*players[i], players[i]->leagueSignUp.cheers); });
  // Sorted before they are shared out, so every host has its weakest first without being sorted
  // itself.
  std::ranges::stable_sort(warriors, {}, [](const auto& warrior) { return warrior.value().power; });
  Hosts hosts;
  for (std::optional<Warrior>& warrior : warriors)
    if (warrior->all) hosts[warrior->player->allegiance.league].push_back(std::move(*warrior));
  return hosts;
}

// Of two leagues.
struct Meeting {
  LeaguePairing pairing;
  std::map<size_t, std::string> reports;  // by the number of the duel
};

// Whoever has lost leaves the field, also after a draw with soldiers that he still has. Lords don't look at
// their fights again.
LeagueDuel duel(Warrior& first, Warrior& second, uint32_t seed, std::string& report) {
  const Outcome outcome = fight(BattleType::Arena, first.army, second.army, seed);
  LeagueDuel duel{.first = {first.player->id, first.share()}, .second = {second.player->id, second.share()}};
  // Must come before goOn, which replaces both armies by what is left of them.
  if (!first.player->isLord || !second.player->isLord)
    report = reportOf(outcome.course, first.army, second.army);
  first.goOn(outcome.course.mhre());
  second.goOn(outcome.course.ehre());
  duel.first.after = first.share();
  duel.second.after = second.share();
  // After a draw the larger share stays: 0.4 against 0.25 sends the second one off with a quarter
  // of his soldiers. At equal shares the first one stays.
  duel.winner = (duel.first.after >= duel.second.after ? first : second).player->id;
  return duel;
}

// The weakest step forward first.
Meeting meet(const Hosts& hosts, int first, int second, uint32_t seed) {
  Meeting meeting{.pairing = {.first = first, .second = second}, .reports = {}};
  LeaguePairing& pairing = meeting.pairing;
  std::mt19937 dice(seed);
  // These are copies. Losses last from duel to duel within a meeting, but the next round begins
  // with full armies again, and other threads can read hosts meanwhile.
  Warriors ours = hosts.at(first), theirs = hosts.at(second);
  auto one = ours.begin(), other = theirs.begin();
  while (one != ours.end() && other != theirs.end()) {
    std::string report;
    LeagueDuel next = duel(*one, *other, static_cast<uint32_t>(dice()), report);
    // Filed under the place that the duel is about to take in pairing.duels. The replay itself is
    // stored later by keep, since this runs on a thread of its own and has no world.
    if (!report.empty()) meeting.reports[pairing.duels.size()] = std::move(report);
    // Counts a winner's run: if A beats X and Y and then falls to Z, wins are 1, 2 and 1.
    const bool stays = !pairing.duels.empty() && pairing.duels.back().winner == next.winner;
    next.wins = stays ? pairing.duels.back().wins + 1 : 1;
    // The loser's side moves on to its next warrior. One side moves in each duel, so they can't
    // both run out, and whoever has somebody left has won.
    ++(next.winner == next.first.player ? other : one);
    pairing.duels.push_back(next);
  }
  pairing.winner = one != ours.end() ? first : second;
  return meeting;
}

LeaguePairing keep(World& world, Meeting meeting) {
  constexpr int DAYS = 1;  // until the next battle
  for (auto& [duel, report] : meeting.reports)
    meeting.pairing.duels[duel].report = keepReplay(world, std::move(report), DAYS);
  return std::move(meeting.pairing);
}

LeagueEvening begin(World& world, const Hosts& hosts) {
  // Sign-ups are wiped for the next evening. gather has to be done by then, because it reads them;
  // the cheers are already in each army's vigour.
  for (const Player* player : world.everybody())
    if (player->leagueSignUp.isDone) world.session(player->id).player.leagueSignUp = {};
  LeagueEvening evening;
  for (const auto& [league, warriors] : hosts) {
    LeagueHost& host = evening.hosts[league];
    host.league = leagues(world).all.at(league).name;
    for (const Warrior& warrior : warriors) host.fighters.push_back(warrior.player->id);
  }
  return evening;
}

}  // namespace

void LeagueEvening::leaveOutUnknown(const World& world) {
  const auto isGone = [&](int64_t id) { return !world.known(id); };
  for (auto& [league, host] : hosts) std::erase_if(host.fighters, isGone);
  // Whoever shows a duel looks up both names, so a duel goes as soon as one of the two is gone.
  // The pairing and its winner stay.
  for (LeaguePairing& pairing : pairings)
    std::erase_if(pairing.duels, [&](const LeagueDuel& duel) {
      return isGone(duel.first.player) || isGone(duel.second.player);
    });
}

LeagueEvening fightLeagueBattle(World& world) {
  const Hosts hosts = gather(world);
  if (hosts.size() < 2) return {};
  LeagueEvening evening = begin(world, hosts);
  std::vector<int> left;
  for (const auto& [league, warriors] : hosts) left.push_back(league);
  // Five leagues give two meetings and a bye, then three give one meeting and a bye, then two
  // meet: three rounds.
  while (left.size() > 1) {
    ++evening.rounds;
    std::ranges::shuffle(left, dice());
    std::vector<Meeting> meetings(left.size() / 2);
    // Drawn once before the threads start, so they don't share the dice. Adding the index gives
    // each meeting its own seed, whichever thread takes it.
    const auto seed = static_cast<uint32_t>(dice()());
    parallelFor(meetings.size(), [&](size_t i) {
      meetings[i] = meet(hosts, left[2 * i], left[2 * i + 1], seed + static_cast<uint32_t>(i));
    });
    std::vector<int> winners;
    const auto note = [&](LeaguePairing pairing) {
      pairing.round = evening.rounds;
      winners.push_back(pairing.winner);
      evening.pairings.push_back(std::move(pairing));
    };
    for (Meeting& meeting : meetings) note(keep(world, std::move(meeting)));
    // With an odd number the last one after the shuffle has nobody to meet and goes on as its own
    // winner; second stays 0.
    if (left.size() % 2) note({.first = left.back(), .winner = left.back()});
    left = std::move(winners);
  }
  return evening;
}
