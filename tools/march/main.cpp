#include <cstdio>
#include <cstdlib>

#include "engine/platform/Files.h"
#include "tools/march/March.h"

namespace {

using March = std::vector<Station> (*)(Habit, int, int);

void tell(const char* maps, March march, int lastMap) {
  constexpr int TRIES = 200;
  const auto diligent = march(Habit::Diligent, lastMap, TRIES),
             careless = march(Habit::Careless, lastMap, TRIES);
  std::printf("\n%s\npoint  level   diligent: wins  rounds  left   careless: wins  rounds  left\n", maps);
  for (size_t i = 0; i < diligent.size(); ++i) {
    std::printf("%5d %6d", diligent[i].point, diligent[i].level);
    for (const Station& station : {diligent[i], careless[i]})
      std::printf("%15.0f%% %7.1f %4.0f%%", station.won * 100, station.rounds, station.soldiers * 100);
    std::puts("");
  }
}

}  // namespace

int main(int argc, char** argv) {
  readFilesFrom({"assets"});
  tell("The storyline", marchThroughStoryline, argc > 1 ? std::atoi(argv[1]) : 303);
  tell("The challenges", marchThroughChallenges, argc > 2 ? std::atoi(argv[2]) : 3);
}
