// Measures how long a player waits for a hint, and how long it takes to solve a whole puzzle with hints.
#include <benchmark/benchmark.h>

#include <chrono>

#include "game/hints/step_solver.h"
#include "tests/game/hints/boards.h"
#include "tests/game/hints/puzzles.h"

namespace game {
namespace {

const SmartHintSolution* FindHint(SmartHintProvider& provider, HintBoard& board) {
  return provider.Prepare(board).FindSolution(AllTechniques);
}

// Returns the shortest time of five searches, because other programs may have slowed down some of them.
double Seconds(SmartHintProvider& provider, HintBoard& board) {
  double least = 1;
  for (int i = 0; i < 5; ++i) {
    const auto start = std::chrono::steady_clock::now();
    benchmark::DoNotOptimize(FindHint(provider, board));
    least = std::min(least, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
  }
  return least;
}

std::vector<tests::Puzzle> CreateRandomPuzzles(int count) {
  base::Random random(1);
  std::vector<tests::Puzzle> puzzles;
  for (int i = 0; i < count; ++i) puzzles.push_back(tests::CreateRandomPuzzle(random));
  return puzzles;
}

// Returns all boards that occur while 1000 puzzles are solved. In each of these puzzles, every given digit is
// necessary for a unique solution.
std::vector<HintBoard> BoardsOnTheWay() {
  std::vector<HintBoard> boards;
  StepSolver solver;
  for (const tests::Puzzle& puzzle : CreateRandomPuzzles(1000)) {
    solver.Start(puzzle.solution, puzzle.givens);
    while (const SmartHintSolution* step = solver.FindNextStep()) {
      boards.push_back(solver.Board());
      solver.ApplyStep(*step);
    }
  }
  return boards;
}

void NextHint(benchmark::State& state) {
  std::vector<HintBoard> boards = BoardsOnTheWay();
  SmartHintProvider provider;
  std::size_t next = 0;
  for (auto _ : state) benchmark::DoNotOptimize(FindHint(provider, boards[next++ % boards.size()]));
}
BENCHMARK(NextHint);

void NextHintOfTheSlowestBoard(benchmark::State& state) {
  std::vector<HintBoard> boards = BoardsOnTheWay();
  SmartHintProvider provider;
  HintBoard* slowest = &boards.front();
  double most = 0;
  for (HintBoard& board : boards) {
    const double seconds = Seconds(provider, board);
    if (seconds <= most) continue;
    most = seconds;
    slowest = &board;
  }
  for (auto _ : state) benchmark::DoNotOptimize(FindHint(provider, *slowest));
}
BENCHMARK(NextHintOfTheSlowestBoard);

// The worst case, which doesn't occur in real puzzles. There are no given digits, and each cell has two
// notes. If a digit is assumed, it can be followed over most of the board without finding a contradiction. A
// long random search hasn't found any board that takes longer.
void NextHintOfTheWorstBoard(benchmark::State& state) {
  HintBoard board = tests::BoardWithNotes("");
  for (int cell = 0; cell < GridCells; ++cell) {
    const int digit = board.solution[cell];
    board.edits[cell] = 1 << digit | 1 << (digit % 3 == 0 ? digit - 2 : digit + 1);
  }
  SmartHintProvider provider;
  for (auto _ : state) benchmark::DoNotOptimize(FindHint(provider, board));
}
BENCHMARK(NextHintOfTheWorstBoard);

void SolveWholePuzzle(benchmark::State& state) {
  const std::vector<tests::Puzzle> puzzles = CreateRandomPuzzles(1000);
  StepSolver solver;
  std::size_t next = 0;
  for (auto _ : state) {
    const tests::Puzzle& puzzle = puzzles[next++ % puzzles.size()];
    solver.Start(puzzle.solution, puzzle.givens);
    while (const SmartHintSolution* step = solver.FindNextStep()) solver.ApplyStep(*step);
  }
}
BENCHMARK(SolveWholePuzzle);

}  // namespace
}  // namespace game
