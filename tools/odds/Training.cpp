/*
 * Sends each lord ten times up the training ladder that begins at his own level and ten times up
 * one nine levels higher, and prints how often he gets through and what he wins. All tries share
 * one client, whose player Climbs::add() replaces before each.
 */
#include <cstdio>
#include <map>

#include "server/training/Training.h"
#include "tools/march/Climb.h"
#include "tools/odds/Odds.h"

namespace {

struct Climbs {
  Mean passed, won;  // ladders and fights

  // With a day's energy. The last ladder leads to one so far above him.
  void add(SilentClient& client, const Player& lord, int above) {
    constexpr int OF_A_DAY = 20, PATIENCE = 3;  // losses against the boss, who is always fresh
    client.player = lord;
    beginDay(client.player);
    // Comes after beginDay(), so that these values are the ones he climbs with.
    client.player.training = {
        .date = 1, .playerLevel = lord.level, .level = lord.level + above, .energy = OF_A_DAY};
    // Counts defeats in a row: after two defeats, a win and another defeat it stands at 1, and he
    // goes on. It also ends when climb() has no fight to report.
    for (int losses = 0; losses < PATIENCE;) {
      const std::optional<bool> isWon = climb(client);
      if (!isWon) break;
      won.add(*isWon);
      losses = *isWon ? 0 : losses + 1;
    }
    // Passed means that no point is left to go to, whichever way the loop ended.
    passed.add(!nextStep(client.player).point);
  }
};

const Odds ladder{"ladder", "how lords fare on the training ladder: on their first, and on the highest", [] {
                    constexpr int TRIES = 10, HIGHEST = 9;
                    SilentClient client;
                    std::map<int, std::pair<Climbs, Climbs>> levels;
                    for (const Contender& lord : allLords())
                      for (int i = 0; i < TRIES; ++i) {
                        auto& [first, highest] = levels[lord.player.level];
                        first.add(client, lord.player, 0);
                        highest.add(client, lord.player, HIGHEST);
                      }
                    std::puts("level  passed  fights won   nine above: passed  fights won");
                    for (const auto& [level, climbs] : levels)
                      std::printf("%5d %5.0f %% %9.0f %% %18.0f %% %9.0f %%\n", level,
                                  100 * climbs.first.passed.of(), 100 * climbs.first.won.of(),
                                  100 * climbs.second.passed.of(), 100 * climbs.second.won.of());
                  }};

}  // namespace
