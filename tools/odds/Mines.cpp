/*
 * Sends lords as players into the mines 2 to 7 for twenty days each, and prints what share of
 * fights they win and of taken holes they keep until full.
 */
#include <cstdio>

#include "server/Dice.h"
#include "tools/march/Digger.h"
#include "tools/odds/Odds.h"

namespace {

const Odds mine{"mine", "how lords would fare as players who try any hole of a gold mine twice a day", [] {
                  constexpr int DAYS = 20;
                  std::puts("player  mine  fights won  holes kept until they are full");
                  // Three player levels for each mine: 17, 24 and 27 for mine 2, and 67, 74 and 77
                  // for mine 7.
                  for (int level = 2; level <= 7; ++level)
                    for (const int own : {10 * level - 3, 10 * level + 4, 10 * level + 7}) {
                      Mean won, kept;
                      for (const Contender& player : allLords()) {
                        if (player.player.level != own) continue;
                        // Seeded again for each lord, so that his luck does not depend on who dug
                        // before him.
                        dice().seed(1);
                        const Digging digging = dig(player.player, level, DAYS);
                        won.add(1.0 * digging.won / digging.fights);
                        kept.add(1.0 * digging.kept / digging.taken);
                      }
                      if (won.count)
                        std::printf("%6d %5d %8.0f %% %8.0f %%\n", own, level, 100 * won.of(),
                                    100 * kept.of());
                      // Shows each row as soon as it is done, even through a pipe.
                      std::fflush(stdout);
                    }
                }};

}  // namespace
