#include "engine/platform/Time.h"
#include "proto/Ask.h"
#include "server/Happenings.h"
#include "server/league/League.h"

namespace {

int64_t midnightAfter(int64_t time) {
  LocalTime day = localTime(time);
  day.hour = day.minute = day.second = 0;
  ++day.day;
  return sinceEpoch(day);
}

// Everybody can give and water again, and whoever looks at that sees it. What immortals have watered,
// somebody has paid for: it stays until the tree bears fruit.
const Happening newDay(
    "a day begins in the leagues",
    [](const World& world) {
      return leagues(world).all.empty() ? Happening::NEVER : midnightAfter(leagues(world).day);
    },
    [](World& world) {
      Leagues& all = changeLeagues(world);
      all.day = wallClock();
      for (auto& [number, league] : all.all) {
        league.donations.clear();
        league.turnedDown.clear();
        std::erase_if(league.watering, [](int64_t who) { return who != IMMORTAL; });
        tellMembers(world, league, LeagueAction::Open);
      }
    });

}  // namespace
