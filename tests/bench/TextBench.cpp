#include <benchmark/benchmark.h>

#include "engine/render/Text.h"

namespace {

// A thousand lines of Chinese, as a long chat has them: each its own text, wrapped at the list's width.
void layOutChinese(benchmark::State& state) {
  constexpr auto LINE = "【世界】赵云：主公，有三位名士愿意投奔您的麾下，请速往招贤馆一叙，莫要错过良机。";
  for (auto _ : state)
    for (int i = 0; i < 1000; ++i)
      benchmark::DoNotOptimize(TextLayout(LINE, {.size = 14}, {.width = 300, .wrap = true}));
}
BENCHMARK(layOutChinese)->Name("Text/1000lines")->Unit(benchmark::kMillisecond);

}  // namespace
