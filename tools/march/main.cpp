/*
 * Prints tables that set diligent players beside a careless one, point by point. Each march gives
 * a road of stations; tellOdds() gathers the roads, one tell() picks the points that can be
 * compared, and the other averages over the roads. The assets are read before the first march
 * begins.
 */
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "engine/platform/Files.h"
#include "server/battle/Armies.h"
#include "tools/march/March.h"

namespace {

constexpr int LAST_MAP = 328;
constexpr int LORDS = 16, TRIES = 20;  // who march, and how often each tries

// The point has to be on this road; isThere makes sure of that before anybody asks.
const Station& stationAt(const std::vector<Station>& stations, int point) {
  return *std::ranges::find(stations, point, &Station::point);
}

// What they have on average.
void tell(const std::vector<Road>& roads, const std::vector<Station> Road::*stations, int point) {
  double day = 0, level = 0, heroes = 0, power = 0, won = 0, rounds = 0, left = 0, tries = 0;
  for (const Road& road : roads) {
    const Station& station = stationAt(road.*stations, point);
    day += station.day;
    level += station.level;
    heroes += static_cast<double>(station.army.fighters.size());
    power += powerOf(station.army);
    // A share becomes a percentage: 0.85 is shown as 85%.
    won += station.won * 100;
    rounds += station.rounds;
    left += station.soldiers * 100;
    tries += station.tries;
  }
  const auto all = static_cast<double>(roads.size());
  // These widths add up to the 50 characters of COLUMNS, so both have to change together.
  std::printf("%5.0f %5.0f %6.1f %7.0f %4.0f%% %6.1f %4.0f%% %5.1f", day / all, level / all, heroes / all,
              power / all, won / all, rounds / all, left / all, tries / all);
}

void tell(const char* maps, const std::vector<Road>& diligent, const std::vector<Road>& careless,
          const std::vector<Station> Road::*stations) {
  std::printf("\n%s\n%5s  %-50s   %s\n", maps, "", "the diligent one", "the careless one");
  constexpr auto COLUMNS = "  day level heroes   power  wins rounds  left tries";
  std::printf("point%s   %s\n", COLUMNS, COLUMNS);
  // The points of the first road suffice, since one that it lacks can't be on all of them.
  for (const Station& station : diligent.front().*stations) {
    const auto isThere = [&](const Road& road) {
      return std::ranges::count(road.*stations, station.point, &Station::point) > 0;
    };
    // An average over some of them would tell only of those who came that far, so the point is
    // left out.
    if (!std::ranges::all_of(diligent, isThere)) continue;
    std::printf("%5d", station.point);
    tell(diligent, stations, station.point);
    std::printf("   ");
    // Where the careless one has no such station his half stays empty, but the row is printed.
    if (std::ranges::all_of(careless, isThere)) tell(careless, stations, station.point);
    std::puts("");
  }
}

void tellOdds(int lastMap) {
  std::vector<Road> diligent;
  for (uint32_t luck = 1; luck <= LORDS; ++luck)
    diligent.push_back(march({.lastMap = lastMap, .tries = TRIES, .luck = luck}));
  // A single road, but with 20 * 16 = 320 tries, as many as the 16 diligent ones have together.
  const std::vector<Road> careless = {
      march({.manner = Manner::Careless, .lastMap = lastMap, .tries = TRIES * LORDS})};
  tell("The storyline", diligent, careless, &Road::storyline);
  tell("The challenges", diligent, careless, &Road::challenges);
}

}  // namespace

int main(int argc, char** argv) {
  readFilesFrom({"assets"});
  // An argument that is no number gives 0.
  tellOdds(argc > 1 ? std::atoi(argv[1]) : LAST_MAP);
}
