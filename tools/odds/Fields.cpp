#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>

#include "engine/platform/Time.h"
#include "proto/Battle.h"
#include "proto/MeritField.h"
#include "server/Contest.h"
#include "tools/odds/Odds.h"

namespace {

// The share of the fights that a lord wins who comes there for the first time; the same each time.
double winsAt(World& world, const Contender& lord, int battleType, int point) {
  constexpr int FIGHTS = 20;
  constexpr int64_t VISITOR = 1;
  Player visitor = lord.player;
  visitor.id = VISITOR;
  visitor.today.date = dateOf(wallClock());
  visitor.palace.floor = point;
  world.settle(std::move(visitor));
  msg::BattleReqMsg wish;
  wish.add_battleparams(point);
  Army enemies;
  world.act("looks", [&] { enemies = contestOf(battleType)->opponents(world.session(VISITOR), wish); });
  int wins = 0;
  for (int number = 0; number < FIGHTS && !enemies.fighters.empty(); ++number)
    wins += fight(battleType, lord.army, enemies, static_cast<uint32_t>(number)).winner == 1;
  return 1.0 * wins / FIGHTS;
}

const Odds fields{
    "fields", "how lords do who come to the merit field and into the palace for the first time", [] {
      constexpr int DEEPEST = 10;  // the floor that he may just fight on lies so far below his level
      const Settings settings{.folder = std::filesystem::temp_directory_path() /
                                        ("fields-" + std::to_string(getpid()))};
      World world{settings, [](Ledger::Task) {}};
      std::map<int, std::vector<Mean>> wins;  // by tens of levels: each guard, and two floors
      for (const Contender& lord : allLords()) {
        std::vector<Mean>& tens = wins[lord.player.level / 10 * 10];
        tens.resize(std::size(MERIT_PLACES) + 2);
        auto mean = tens.begin();
        for (int point = 1; point <= static_cast<int>(std::size(MERIT_PLACES)); ++point)
          mean++->add(winsAt(world, lord, BattleType::Merit, point));
        for (const int above : {3, 0})
          mean++->add(
              winsAt(world, lord, BattleType::Palace, std::max(1, lord.player.level - DEEPEST - above)));
      }
      std::puts("The five guards, and the floors that ask for three levels less and for the lord's own:");
      for (const auto& [level, each] : wins) {
        std::printf("level %2d:", level);
        for (const Mean& mean : each) std::printf(" %3.0f %%", 100 * mean.of());
        std::puts("");
      }
      std::error_code unimportant;
      std::filesystem::remove_all(settings.folder, unimportant);
    }};

}  // namespace
