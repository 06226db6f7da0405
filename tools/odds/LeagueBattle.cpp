/*
 * Lets the lords fight three hundred evenings of the league battle in one world whose clock stands
 * still, and prints by groups of four levels how they do. fightLeagueBattle() returns the pairings
 * and hosts of an evening, and count() turns them into sums for each group. The dice are seeded
 * once, before the world is made, and run on from evening to evening.
 */
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/platform/Time.h"
#include "server/Dice.h"
#include "server/Happenings.h"
#include "server/league/LeagueBattle.h"
#include "tools/odds/Odds.h"

namespace {

struct Evenings {
  Mean first, won;  // whether he wins his first duel, and how many he wins
  int idle = 0;     // in which he was not needed
};

void count(const World& world, const LeagueEvening& evening, std::map<int, Evenings>& byLevel) {
  std::map<int64_t, int> wins;
  std::map<int64_t, bool> first;
  for (const LeaguePairing& pairing : evening.pairings)
    for (const LeagueDuel& duel : pairing.duels)
      for (const int64_t id : {duel.first.player, duel.second.player}) {
        // emplace() leaves an entry that is there already, so only the first duel listed counts
        // here, while wins adds up all. Won, won and lost give true and 2.
        first.emplace(id, duel.winner == id);
        wins[id] += duel.winner == id;
      }
  for (const auto& [league, host] : evening.hosts)
    for (const int64_t id : host.fighters) {
      // Levels 24 to 27 share the group 24.
      Evenings& his = byLevel[world.known(id)->level / 4 * 4];
      // Somebody without a duel adds 0, so won.count is the number of all his group's evenings,
      // idle ones included.
      his.won.add(wins[id]);
      first.contains(id) ? his.first.add(first[id]) : void(++his.idle);
    }
}

const Odds leagueBattle{
    "leagues", "how lords fare in the battle of the leagues, which are players like all others", [] {
      constexpr int EVENINGS = 300;
      constexpr int64_t NOON = 1'800'014'400'000;
      const std::filesystem::path folder =
          std::filesystem::temp_directory_path() / ("leagues-" + std::to_string(getpid()));
      const Settings settings{.folder = folder};
      dice().seed(1);
      driveWallClock([] { return NOON; }, std::chrono::minutes(0));
      World world{settings};
      int64_t number = 1001;
      for (const Contender& lord : allLords()) {
        Player settler = lord.player;
        settler.id = number++;
        world.settle(std::move(settler));
      }
      Course(world).goOn();
      std::map<int, Evenings> byLevel;
      size_t longest = 0;
      for (int i = 0; i < EVENINGS; ++i) {
        LeagueEvening evening;
        world.act("fights", [&] { evening = fightLeagueBattle(world); });
        count(world, evening, byLevel);
        for (const LeaguePairing& pairing : evening.pairings)
          longest = std::max(longest, pairing.duels.size());
      }
      std::printf("At most %zu duels in a pairing.\n", longest);
      // The first duels are a share of the evenings with a duel, but idleness is one of all
      // evenings: 30 idle of 200 print as 15.0 %.
      for (const auto& [level, his] : byLevel)
        std::printf("from level %2d on: wins the first of %3.0f %%, in all %.1f, not needed %.1f %%\n", level,
                    100 * his.first.of(), his.won.of(), 100.0 * his.idle / his.won.count);
      std::error_code unimportant;
      std::filesystem::remove_all(folder, unimportant);
      driveWallClock(nullptr);
    }};

}  // namespace
