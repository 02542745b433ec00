// Measures how many puzzles per second the solver can check for a unique solution, on one core.
#include <benchmark/benchmark.h>

#include <vector>

#include "base/random.h"
#include "bench/game/solver/puzzles.h"
#include "game/solver/classic_solver.h"

namespace game {
namespace {

// Returns an equivalent puzzle, with different digits and with reordered rows and columns.
Digits MakeEquivalentPuzzle(const Digits& puzzle, base::Random& random) {
  std::array<std::uint8_t, 9> digits{1, 2, 3, 4, 5, 6, 7, 8, 9};
  std::array<int, 9> rows{0, 1, 2, 3, 4, 5, 6, 7, 8};
  std::array<int, 9> columns = rows;
  random.Shuffle(digits);
  for (int i = 0; i < 9; ++i) {
    const int firstLineOfBox = i / 3 * 3;
    std::swap(rows[i], rows[random.Range(firstLineOfBox, firstLineOfBox + 3)]);
    std::swap(columns[i], columns[random.Range(firstLineOfBox, firstLineOfBox + 3)]);
  }
  Digits equivalentPuzzle{};
  for (int row = 0; row < 9; ++row)
    for (int column = 0; column < 9; ++column) {
      const int digit = puzzle[rows[row] * 9 + columns[column]];
      if (digit != 0) equivalentPuzzle[row * 9 + column] = digits[digit - 1];
    }
  return equivalentPuzzle;
}

// Solves 10,000 different puzzles. With fewer puzzles, the processor's branch prediction would adapt to them.
template <class List>
void MeasureSolver(benchmark::State& state, const List& originalPuzzles) {
  constexpr int PuzzleCount = 10'000;
  base::Random random(1);
  std::vector<Digits> puzzles;
  for (int i = 0; i < PuzzleCount; ++i) {
    const Digits original = *ParseDigits(originalPuzzles[i % originalPuzzles.size()]);
    puzzles.push_back(MakeEquivalentPuzzle(original, random));
  }
  std::size_t puzzleIndex = 0;
  for (auto _ : state) {
    const int solutionCount = CountSolutions(puzzles[puzzleIndex % puzzles.size()]);
    if (solutionCount != 1) state.SkipWithError("the puzzle doesn't have exactly one solution");
    ++puzzleIndex;
  }
  state.SetItemsProcessed(state.iterations());
}

void CountSolutionsOfSparsePuzzles(benchmark::State& state) {
  MeasureSolver(state, SparsePuzzles);
}
BENCHMARK(CountSolutionsOfSparsePuzzles);

void CountSolutionsOfSparsestPuzzles(benchmark::State& state) {
  MeasureSolver(state, SparsestPuzzles);
}
BENCHMARK(CountSolutionsOfSparsestPuzzles);

void CountSolutionsOfGuessedPuzzles(benchmark::State& state) {
  MeasureSolver(state, GuessedPuzzles);
}
BENCHMARK(CountSolutionsOfGuessedPuzzles);

void CountSolutionsOfAdversePuzzles(benchmark::State& state) {
  MeasureSolver(state, AdversePuzzles);
}
BENCHMARK(CountSolutionsOfAdversePuzzles);

}  // namespace
}  // namespace game
