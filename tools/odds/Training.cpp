#include <cstdio>
#include <map>

#include "tools/march/Climb.h"
#include "tools/odds/Odds.h"

namespace {

// With a day's energy, in one go.
bool passes(SilentClient& client, const Player& lord) {
  constexpr int OF_A_DAY = 20, PATIENCE = 5;  // losses against the boss, who is always fresh
  client.player = lord;
  client.player.training = {.energy = OF_A_DAY};
  for (int losses = 0; losses < PATIENCE;) {
    const std::optional<bool> isWon = climb(client);
    if (!isWon) break;
    losses = *isWon ? 0 : losses + 1;
  }
  return climb(client) == std::nullopt && client.player.training.won == 16;
}

const Odds ladder{"ladder", "how many lords of each level pass their first ladder of the training", [] {
                    constexpr int TRIES = 20;
                    SilentClient client;
                    std::map<int, Mean> passed;
                    for (const Contender& lord : allLords())
                      for (int i = 0; i < TRIES; ++i)
                        passed[lord.player.level].add(passes(client, lord.player));
                    for (const auto& [level, share] : passed)
                      std::printf("level %2d: %3.0f %%\n", level, 100 * share.of());
                  }};

}  // namespace
