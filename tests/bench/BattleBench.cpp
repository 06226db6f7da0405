// What eight against eight bring with them: figures, states, effects.

#include <benchmark/benchmark.h>
#include <time.h>

#include <set>

#include "engine/Window.h"
#include "engine/platform/Files.h"
#include "engine/scene/Stage.h"
#include "game/battle/SkillEffect.h"
#include "game/core/Resources.h"
#include "game/hero/HeroModel.h"

namespace {

// What this thread has worked, whatever else the machine does.
double workedMs() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Every hero uses his skill once.
BattleResList eightAgainstEight() {
  BattleResList fight;
  for (const int id : {23, 902, 520, 12, 501, 300, 24, 13, 1056, 1060, 1090, 1075, 1178, 1089, 1088, 1035}) {
    const int number = static_cast<int>(fight.heroes.size());
    const BattleSeat at{1 + number / 8, 1 + number % 8};
    fight.heroes.push_back({.id = id, .at = at, .heroInfo = getHeroInfo(id)});
    fight.actions.push_back({.actor = at, .attacks = {{.skillId = fight.heroes.back().heroInfo->skillId}}});
  }
  return fight;
}

double megabytes(const std::vector<std::string>& packs) {
  std::set<std::shared_ptr<const Texture>> pictures;
  for (const std::string& name : packs)
    if (auto atlas = packOf(name))
      for (const Picture& frame : atlas->frames("")) pictures.insert(frame.texture);
  double bytes = 0;
  for (const auto& picture : pictures) bytes += 4. * picture->width() * picture->height();
  return bytes / 1e6;
}

void LoadBattle(benchmark::State& state) {
  readFilesFrom({PROJECT_ROOT "/build/art", PROJECT_ROOT "/assets"});
  Stage stage;
  Window window{{.title = "bench", .width = 1600, .height = 900, .shown = false}};
  const std::vector<std::string> packs = battlePacks(eightAgainstEight());
  double longest = 0;
  for (auto _ : state) {
    bool loaded = false;
    load(stage, packs, [&](const auto&) { loaded = true; });
    while (!loaded) {
      const double start = workedMs();
      stage.step();
      longest = std::max(longest, workedMs() - start);
    }
    state.PauseTiming();
    state.counters["MB"] = megabytes(packs);
    release(packs);
    state.ResumeTiming();
  }
  state.counters["longest step, ms"] = longest;
}
BENCHMARK(LoadBattle)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
