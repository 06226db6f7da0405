/*
 * Lets each lord fight as a newcomer against the guards of the merit field and on the deepest
 * palace floors open to his level, and prints the share of wins by tens of levels. One world in a
 * temporary folder serves them all, but only to name the enemies: meet() settles the lord there,
 * asks contestOf() for his opponents, and then fights them outside the world.
 */
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <map>

#include "engine/platform/Time.h"
#include "game/training/DiGongConfigInfo.h"
#include "proto/Battle.h"
#include "proto/MeritField.h"
#include "proto/Palace.h"
#include "server/battle/Contest.h"
#include "tools/odds/Odds.h"

namespace {

// How a lord fares who comes there for the first time; the same each time. Where he may not fight nothing
// counts.
void meet(World& world, const Contender& lord, int battleType, int point, Mean& wins) {
  constexpr int FIGHTS = 20;
  constexpr int64_t VISITOR = 1;
  Player visitor = lord.player;
  visitor.id = VISITOR;
  visitor.today.date = dateOf(wallClock());
  // Set for the merit field too, where point is the number of a guard.
  visitor.palace.floor = point;
  world.settle(std::move(visitor));
  msg::BattleReqMsg wish;
  wish.add_battleparams(point);
  Army enemies;
  world.act("looks", [&] { enemies = contestOf(battleType)->opponents(world.session(VISITOR), wish); });
  // The fight's number is its seed, so each place sees seeds 0 to 19. Without enemies nothing is
  // added, and the mean keeps its count.
  for (int number = 0; number < FIGHTS && !enemies.fighters.empty(); ++number)
    wins.add(fight(battleType, lord.army, enemies, static_cast<uint32_t>(number)).winner == 1);
}

int deepestFloor(const Player& player) {
  int deepest = 1;
  // The last row that he qualifies for decides, not the greatest, so the table has to be in rising
  // order. Somebody who qualifies for none gets floor 1.
  for (const DiGongConfigInfo& floor : table<DiGongConfigInfo>())
    if (floor.needLevel <= player.level) deepest = std::min(floor.id, LAST_PALACE_FLOOR);
  return deepest;
}

const Odds fields{
    "fields", "how lords fare who come to the merit field and into the palace for the first time", [] {
      constexpr int PLACES = static_cast<int>(std::size(MERIT_PLACES)), FLOORS = 10;
      const Settings settings{.folder = std::filesystem::temp_directory_path() /
                                        ("fields-" + std::to_string(getpid()))};
      World world{settings};
      std::map<int, std::array<Mean, PLACES + 1>> wins;  // by tens of levels: each guard, and the floors
      for (const Contender& lord : allLords()) {
        // Level 47 falls under 40.
        auto& tens = wins[lord.player.level / 10 * 10];
        for (int point = 1; point <= PLACES; ++point)
          meet(world, lord, BattleType::Merit, point, tens[static_cast<size_t>(point) - 1]);
        const int deepest = deepestFloor(lord.player);
        // With 25 as the deepest floor these are 16 to 25, with 4 they are 1 to 4.
        for (int floor = std::max(1, deepest - FLOORS + 1); floor <= deepest; ++floor)
          meet(world, lord, BattleType::Palace, floor, tens.back());
      }
      std::puts("Of 100 fights they win so many against the five guards, and on the ten deepest floors:");
      for (const auto& [level, each] : wins) {
        // A group that had no fight in the palace is left out, whatever it did against the guards.
        if (!each.back().count) continue;
        std::printf("level %2d:", level);
        for (const Mean& mean : each) std::printf(" %3.0f", 100 * mean.of());
        std::puts("");
      }
      std::error_code unimportant;
      std::filesystem::remove_all(settings.folder, unimportant);
    }};

}  // namespace
