#include <benchmark/benchmark.h>

#include <chrono>

#include "base/text.h"
#include "game/equations/math_puzzle_generator.h"
#include "tests/support/folders.h"

namespace game {
namespace {

// Generates all levels of the math puzzle from the codes in levels.txt. `slowest_ms` is the time of the
// slowest level, for which the fastest of several tries counts.
void GenerateAllMathLevels(benchmark::State& state) {
  auto codes = base::Split(*base::ReadText(test::CheckoutFolder() / "assets/config/math/levels.txt"), '\n');
  std::erase(codes, "");
  std::vector<double> fastestTimes(codes.size(), 1e9);  // milliseconds for each level
  for (auto _ : state)
    for (std::size_t level = 0; level < codes.size(); ++level) {
      const auto start = std::chrono::steady_clock::now();
      benchmark::DoNotOptimize(MathPuzzleGenerator().GenerateLevel(codes[level]));
      const std::chrono::duration<double, std::milli> duration = std::chrono::steady_clock::now() - start;
      fastestTimes[level] = std::min(fastestTimes[level], duration.count());
    }
  state.counters["slowest_ms"] = std::ranges::max(fastestTimes);
}
BENCHMARK(GenerateAllMathLevels)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace game
