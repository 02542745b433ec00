#include <benchmark/benchmark.h>

#include <chrono>

#include "base/text.h"
#include "game/equations/math_puzzle_generator.h"
#include "tests/support/folders.h"

namespace game {
namespace {

// Generates all levels of the math puzzle from the codes in levels.txt. `slowest_ms` is the time of the
// slowest level. Each level is generated several times, and only its fastest time counts.
void MathCodesToGrids(benchmark::State& state) {
  auto codes = base::Split(*base::ReadText(test::CheckoutFolder() / "assets/config/math/levels.txt"), '\n');
  std::erase(codes, "");
  std::vector<double> best(codes.size(), 1e9);
  for (auto _ : state)
    for (std::size_t i = 0; i < codes.size(); ++i) {
      const auto start = std::chrono::steady_clock::now();
      benchmark::DoNotOptimize(MathPuzzleGenerator().GenerateLevel(codes[i]));
      const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
      best[i] = std::min(best[i], took.count());
    }
  state.counters["slowest_ms"] = std::ranges::max(best);
}
BENCHMARK(MathCodesToGrids)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
