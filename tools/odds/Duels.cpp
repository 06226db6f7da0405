/*
 * Prints a table of what diligent players win against lords from four levels below to four above,
 * with a row for every fifth level from 10 to 80.
 */
#include <cstdio>

#include "tools/odds/Odds.h"

namespace {

const Odds duels{"duels", "what a diligent player wins against lords below and above him", [] {
                   constexpr int OFF[] = {-4, -2, 0, 2, 4}, FIGHTS = 20;
                   std::printf("level");
                   for (const int off : OFF) std::printf("%+6d", off);
                   std::puts("");
                   for (int level = 10; level <= 80; level += 5) {
                     std::printf("%5d", level);
                     for (const int off : OFF) {
                       // Every pair weighs the same: four players and three lords make twelve
                       // pairs of twenty fights each.
                       Mean won;
                       for (const Contender& player : diligentPlayers())
                         for (const Contender& lord : allLords())
                           if (player.player.level == level && lord.player.level == level + off)
                             won.add(winsOf(player, lord, FIGHTS));
                       // Without a pair the mean would be 0 and look like nothing but defeats, so
                       // a dash stands there.
                       if (won.count)
                         std::printf(" %3.0f %%", 100 * won.of());
                       else
                         std::printf("%6s", "-");
                     }
                     std::puts("");
                   }
                 }};

}  // namespace
