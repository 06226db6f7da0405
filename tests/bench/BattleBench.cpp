// What eight against eight bring with them: figures, states, effects.

#include <GLES3/gl3.h>
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <set>

#include "engine/Window.h"
#include "engine/platform/Files.h"
#include "engine/platform/StepTime.h"
#include "engine/scene/Stage.h"
#include "game/battle/FightModel.h"
#include "game/battle/SkillEffect.h"
#include "game/battle/SkillScope.h"
#include "game/core/Language.h"
#include "game/core/Resources.h"
#include "game/hero/HeroModel.h"
#include "proto/Battle.h"
#include "tests/SharedScreens.h"
#include "tests/bench/DrawnTriangles.h"

namespace {

// Every hero uses his skill once, and nobody falls: the field stays as full as it can be.
BattleResList eightAgainstEight() {
  constexpr int SOLDIERS = 9600;
  BattleResList fight{.battleType = BattleType::Arena, .isReport = true};
  fight.mine = {.name = "刘玄德", .sex = "m", .totalHP = 8 * SOLDIERS};
  fight.enemy = {.name = "江东小乔", .sex = "w", .totalHP = 8 * SOLDIERS};
  for (const int id : {23, 902, 520, 12, 501, 300, 24, 13, 1056, 1060, 1090, 1075, 1178, 1089, 1088, 1035}) {
    // Taken before the push, so it runs from 0 to 15: number 7 gets camp 1, seat 8, and number 8
    // gets camp 2, seat 1.
    const int number = static_cast<int>(fight.heroes.size());
    const BattleSeat at{1 + number / 8, 1 + number % 8};
    const HeroInfo* hero = getHeroInfo(id);
    fight.heroes.push_back({id, at, SOLDIERS, SOLDIERS, 3, hero});

    const SkillInfo& skill = *table<SkillInfo>().find(hero->skillId);
    const bool helps = skill.effectObject == SkillSide::Own;
    BattleAttackResultVo blow{.skillId = skill.skillId, .recoveryPosition = at.seat};
    // Seats count from 1, but the scope is asked with a seat counted from 0.
    for (const int seat : getSkillScope(skill.effectScope, at.seat - 1))
      blow.skillRes.push_back({.at = {helps ? at.camp : at.otherCamp(), seat}, .hp = helps ? "560" : "-475"});
    for (const int state : {101, 112, 117})
      blow.specialRes.push_back({.at = at, .buffId = state, .round = 9});
    fight.actions.push_back({.actor = at, .attacks = {blow}});
  }
  fight.survivors = fight.heroes;
  return fight;
}

// Frames may share a texture, and the set counts each texture once. At four bytes a pixel, 1000 by
// 500 comes to 2 MB. A name for which packOf has nothing adds nothing.
double megabytes(const std::vector<std::string>& packs) {
  std::set<std::shared_ptr<const Texture>> pictures;
  for (const std::string& name : packs)
    if (auto atlas = packOf(name))
      for (const Picture& frame : atlas->frames("")) pictures.insert(frame.texture);
  double bytes = 0;
  for (const auto& picture : pictures) bytes += 4. * picture->width() * picture->height();
  return bytes / 1e6;
}

// A player watches it, with all that lies over the field.
class WatchedBattle {
 public:
  // Stage and window are both built before this body runs. It steps until the button is on the
  // stage, so that loading stays out of the measured loops.
  WatchedBattle() {
    loadWhatScreensShare(stage, [this](auto&) { model<FightModel>().enter(eightAgainstEight()); });
    while (!stage.find("btn_jieguobutton")) stage.step();
  }
  ~WatchedBattle() { forgetModels(); }

  Stage stage;
  Window window{{.title = "bench", .width = 1600, .height = 900, .shown = false}};
};

constexpr int TEN_SECONDS = 600;  // in steps

void stepBattle(benchmark::State& state) {
  WatchedBattle battle;
  // The result is dropped: what counts is read after the loop, without the steps made while
  // loading.
  takeLongestStep();
  for (auto _ : state) battle.stage.step();
  state.counters["longest, ms"] = takeLongestStep();
}

void drawBattle(benchmark::State& state) {
  WatchedBattle battle;
  for (auto _ : state) {
    battle.stage.step();
    battle.window.draw();
  }
}

// The same triangles of the same pictures.
void drawBare(benchmark::State& state) {
  // Has to outlive the replay: the film keeps texture names, not textures, and draws with the
  // index buffer left bound.
  WatchedBattle battle;
  std::vector<DrawnTriangles> film;
  // Filmed ahead, so the timed loop doesn't pay for the stage. It needs at least one entry for
  // each iteration, since the loop walks the film without looking for its end.
  while (film.size() < TEN_SECONDS) {
    battle.stage.step();
    film.emplace_back([&] { battle.window.draw(); });
  }
  const Shader shader(Shader::Plain);
  // Scale and shift from stage units to clip space, y turned over: x from 0 to width becomes -1 to
  // 1, y from 0 to height becomes 1 to -1.
  shader.use({2 / battle.stage.width(), -2 / battle.stage.height(), -1, 1}, {}, {});
  auto picture = film.begin();
  for (auto _ : state) {
    picture++->draw();
    SDL_GL_SwapWindow(SDL_GL_GetCurrentWindow());
    // Waits until GL has carried everything out, so that the cost of drawing falls into its own
    // iteration.
    glFinish();
  }
}

void ofTenSeconds(benchmark::internal::Benchmark* each) {
  // The CPU time is that of the whole process, so work on other threads counts too.
  each->Unit(benchmark::kMillisecond)->Iterations(TEN_SECONDS)->MeasureProcessCPUTime();
}
BENCHMARK(stepBattle)->Name("Battle/Step")->Apply(ofTenSeconds);
BENCHMARK(drawBattle)->Name("Battle/Drawn")->Apply(ofTenSeconds);
BENCHMARK(drawBare)->Name("Battle/BareGL")->Apply(ofTenSeconds);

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
    // Counting and releasing stay off the clock. The megabytes come first, because they are looked
    // up in the packs that are released next.
    state.PauseTiming();
    state.counters["MB"] = megabytes(packs);
    release(packs);
    state.ResumeTiming();
  }
  state.counters["longest step, ms"] = longest;
}
BENCHMARK(LoadBattle)->Unit(benchmark::kMillisecond)->Iterations(5);

}  // namespace
