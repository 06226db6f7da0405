#include <benchmark/benchmark.h>

#include "engine/controls/Label.h"
#include "engine/controls/List.h"

namespace {

struct NameRow : Label {
  void show(int number) { text("主公 " + std::to_string(number)); }
};

// What a player waits for when a screen with a long ranking opens.
void openList(benchmark::State& state) {
  Stage stage;
  std::vector<int> ranking(10000);
  for (size_t i = 0; i < ranking.size(); ++i) ranking[i] = static_cast<int>(i);
  for (auto _ : state) {
    auto& list = stage.root().add<List<NameRow, int>>();
    list.size(400, 300);
    list.data(ranking);
    stage.step();
    list.remove();
    stage.step();
  }
}
BENCHMARK(openList)->Name("List/10000rows")->Unit(benchmark::kMillisecond);

// One step of a throw through it.
void scrollList(benchmark::State& state) {
  Stage stage;
  auto& list = stage.root().add<List<NameRow, int>>();
  list.size(400, 300);
  list.data(std::vector<int>(10000));
  stage.step();
  float y = 0;
  for (auto _ : state) {
    list.scrollTo({0, y += 20});
    stage.step();
  }
}
BENCHMARK(scrollList)->Name("List/scroll")->Unit(benchmark::kMillisecond);

}  // namespace
