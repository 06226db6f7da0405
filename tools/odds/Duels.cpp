#include <cstdio>

#include "tools/march/March.h"
#include "tools/odds/Odds.h"

namespace {

// Players who have marched with other luck, and without a taste.
std::vector<Contender> marched() {
  constexpr int LAST_MAP = 328;
  std::vector<Contender> players;
  for (const uint32_t luck : {301, 302, 303, 304})
    march({.lastMap = LAST_MAP, .luck = luck, .onLevel = [&](const Lord& lord) {
             players.emplace_back(lord.player);
           }});
  return players;
}

const Odds duels{"duels", "what a diligent player wins against lords below and above him", [] {
                   constexpr int OFF[] = {-4, -2, 0, 2, 4}, FIGHTS = 20;
                   const std::vector<Contender> players = marched();
                   std::printf("level");
                   for (const int off : OFF) std::printf("%+6d", off);
                   std::puts("");
                   for (int level = 10; level <= 80; level += 5) {
                     std::printf("%5d", level);
                     for (const int off : OFF) {
                       Mean won;
                       for (const Contender& player : players)
                         for (const Contender& lord : allLords())
                           if (player.player.level == level && lord.player.level == level + off)
                             won.add(winsOf(player, lord, FIGHTS));
                       if (won.count)
                         std::printf(" %3.0f %%", 100 * won.of());
                       else
                         std::printf("%6s", "-");
                     }
                     std::puts("");
                   }
                 }};

}  // namespace
