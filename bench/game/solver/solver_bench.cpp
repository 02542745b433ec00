// Measures how many puzzles per second the solver can check for a unique solution, on one core.
#include <benchmark/benchmark.h>

#include <vector>

#include "base/random.h"
#include "bench/game/solver/puzzles.h"
#include "game/solver/classic_solver.h"

namespace game {
namespace {

// Returns an equivalent puzzle. Exchanges the digits, and reorders the rows and columns without changing
// which cells share a box.
Digits MakeEquivalentPuzzle(const Digits& puzzle, base::Random& random) {
  std::array<std::uint8_t, 9> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::array<int, 9> rows{0, 1, 2, 3, 4, 5, 6, 7, 8};
  std::array<int, 9> columns = rows;
  random.Shuffle(digits);
  for (int i = 0; i < 9; ++i) {
    std::swap(rows[i], rows[random.Range(i / 3 * 3, i / 3 * 3 + 3)]);
    std::swap(columns[i], columns[random.Range(i / 3 * 3, i / 3 * 3 + 3)]);
  }
  Digits equivalent{};
  for (int cell = 0; cell < 81; ++cell)
    if (const int digit = puzzle[rows[cell / 9] * 9 + columns[cell % 9]])
      equivalent[cell] = digits[digit - 1];
  return equivalent;
}

// Solves 10,000 different puzzles. With fewer puzzles, the processor's branch prediction would adapt to them.
template <class List>
void CountAll(benchmark::State& state, const List& list) {
  base::Random random(1);
  std::vector<Digits> puzzles;
  for (int i = 0; i < 10'000; ++i)
    puzzles.push_back(MakeEquivalentPuzzle(*ParseDigits(list[i % list.size()]), random));
  for (std::size_t i = 0; auto _ : state)
    if (CountSolutions(puzzles[i++ % puzzles.size()]) != 1)
      state.SkipWithError("the puzzle doesn't have exactly one solution");
  state.SetItemsProcessed(state.iterations());
}

void CountSolutionsOfSparsePuzzles(benchmark::State& state) {
  CountAll(state, SparsePuzzles);
}
BENCHMARK(CountSolutionsOfSparsePuzzles);

void CountSolutionsOfSparsestPuzzles(benchmark::State& state) {
  CountAll(state, SparsestPuzzles);
}
BENCHMARK(CountSolutionsOfSparsestPuzzles);

void CountSolutionsOfGuessedPuzzles(benchmark::State& state) {
  CountAll(state, GuessedPuzzles);
}
BENCHMARK(CountSolutionsOfGuessedPuzzles);

void CountSolutionsOfAdversePuzzles(benchmark::State& state) {
  CountAll(state, AdversePuzzles);
}
BENCHMARK(CountSolutionsOfAdversePuzzles);

}  // namespace
}  // namespace game
