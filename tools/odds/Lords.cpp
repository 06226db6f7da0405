/*
 * Answers two questions about the lords: who they are with their fighters, and what they win
 * against others of their own level and of three levels below. For the second, standingOf() lets
 * two levels meet and tell() prints the result as one column. The lords have to be sorted by
 * level, since the first and the last of them bound the table.
 */
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "game/hero/HeroInfo.h"
#include "server/battle/Armies.h"
#include "tools/odds/Odds.h"

namespace {

const Odds who{"who", "who the lords are, and whom they lead", [] {
                 std::puts("level  power  formation  skill  name, and his heroes with their seats");
                 for (const Contender& lord : allLords()) {
                   const Player& player = lord.player;
                   std::printf("%5d %6d %10d %6d  %s:", player.level, powerOf(lord.army), player.formation,
                               player.roleSkill, player.name.c_str());
                   for (const Fighter& fighter : lord.army.fighters) {
                     const HeroInfo* row = table<HeroInfo>().find(fighter.id);
                     std::printf(" %d %s", fighter.seat,
                                 (row->isNotRole ? player.sex : row->heroName).c_str());
                   }
                   std::puts("");
                 }
               }};

// What the lords of a level win against all others who stand so far below them.
struct Standing {
  Mean all;
  // They start at the wrong ends so that the first lord replaces both, and mean something only
  // when all has a count.
  double least = 1, most = 0;  // of one of them
};

Standing standingOf(int level, int below) {
  constexpr int FIGHTS = 20;
  Standing standing;
  for (const Contender& one : allLords()) {
    if (one.player.level != level) continue;
    Mean own;
    // With below at 0 a lord would meet himself too, so he is left out by his address. With level
    // 40 and below at 3 he meets those of level 37.
    for (const Contender& other : allLords())
      if (other.player.level == level - below && &other != &one) own.add(winsOf(one, other, FIGHTS));
    // A lord who found nobody to fight is skipped, as a 0 would pass for defeats.
    if (!own.count) continue;
    // One value for each lord, whatever the number of his opponents.
    standing.all.add(own.of());
    standing.least = std::min(standing.least, own.of());
    standing.most = std::max(standing.most, own.of());
  }
  return standing;
}

void tell(const Standing& standing) {
  if (standing.all.count)
    std::printf("   %3.0f %% (%3.0f to %3.0f)", 100 * standing.all.of(), 100 * standing.least,
                100 * standing.most);
  else
    std::printf("   %19s", "nobody");
}

const Odds neighbours{
    "neighbours", "what lords win against others of their level, and against those below", [] {
      constexpr int NEAR = 2, BELOW = 3;  // levels
      std::puts("level  lords near   against his level      three below");
      Mean equals, weaker;
      for (int level = allLords().front().player.level; level <= allLords().back().player.level; ++level) {
        // Counts the lords themselves within two levels either way, for level 40 those from 38 to
        // 42; the fights do not use it.
        const auto near = std::ranges::count_if(allLords(), [level](const Contender& lord) {
          return std::abs(lord.player.level - level) <= NEAR;
        });
        const Standing same = standingOf(level, 0), below = standingOf(level, BELOW);
        std::printf("%5d %11d", level, static_cast<int>(near));
        tell(same);
        tell(below);
        std::puts("");
        // The last line averages over levels, not over lords: a level with one pair weighs as much
        // as a crowded one, and a level with nobody does not count.
        if (same.all.count) equals.add(same.all.of());
        if (below.all.count) weaker.add(below.all.of());
      }
      std::printf("on average%10.0f %%%20.0f %%\n", 100 * equals.of(), 100 * weaker.of());
    }};

}  // namespace
