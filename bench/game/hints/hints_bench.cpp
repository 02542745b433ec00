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

// Returns the shortest time of five searches, because other programs may slow down some of them.
double MeasureShortestSearch(SmartHintProvider& provider, HintBoard& board) {
  constexpr int Searches = 5;
  double shortestSeconds = 1;
  for (int i = 0; i < Searches; ++i) {
    const auto start = std::chrono::steady_clock::now();
    benchmark::DoNotOptimize(FindHint(provider, board));
    const std::chrono::duration<double> duration = std::chrono::steady_clock::now() - start;
    shortestSeconds = std::min(shortestSeconds, duration.count());
  }
  return shortestSeconds;
}

std::vector<tests::Puzzle> CreateRandomPuzzles(int count) {
  base::Random random(1);
  std::vector<tests::Puzzle> puzzles;
  for (int i = 0; i < count; ++i) puzzles.push_back(tests::CreateRandomPuzzle(random));
  return puzzles;
}

// Returns all boards that occur while 1000 minimal puzzles are solved. In a minimal puzzle, no given digit
// can be removed, because there would then be several solutions.
std::vector<HintBoard> CollectBoardsWhileSolving() {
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

void FindNextHint(benchmark::State& state) {
  std::vector<HintBoard> boards = CollectBoardsWhileSolving();
  SmartHintProvider provider;
  std::size_t boardIndex = 0;
  for (auto _ : state) {
    benchmark::DoNotOptimize(FindHint(provider, boards[boardIndex % boards.size()]));
    ++boardIndex;
  }
}
BENCHMARK(FindNextHint);

void FindHintOnSlowestBoard(benchmark::State& state) {
  std::vector<HintBoard> boards = CollectBoardsWhileSolving();
  SmartHintProvider provider;
  HintBoard* slowestBoard = &boards.front();
  double longestSearch = 0;
  for (HintBoard& board : boards) {
    const double seconds = MeasureShortestSearch(provider, board);
    if (seconds <= longestSearch) continue;
    longestSearch = seconds;
    slowestBoard = &board;
  }
  for (auto _ : state) benchmark::DoNotOptimize(FindHint(provider, *slowestBoard));
}
BENCHMARK(FindHintOnSlowestBoard);

// Returns an artificial board without given digits. Each cell has two notes: its right digit and the next one
// of the triple 123, 456 or 789. A long random search hasn't found any board that takes longer.
HintBoard CreateSlowestKnownBoard() {
  HintBoard board = tests::BoardWithNotes("");
  for (int cell = 0; cell < GridCells; ++cell) {
    const int rightDigit = board.solution[cell];
    const int nextDigitInTriple = rightDigit % 3 == 0 ? rightDigit - 2 : rightDigit + 1;
    board.notes[cell] = tests::NoteBits(rightDigit, nextDigitInTriple);
  }
  return board;
}

void FindHintOnWorstCaseBoard(benchmark::State& state) {
  HintBoard board = CreateSlowestKnownBoard();
  SmartHintProvider provider;
  for (auto _ : state) benchmark::DoNotOptimize(FindHint(provider, board));
}
BENCHMARK(FindHintOnWorstCaseBoard);

void SolveWholePuzzle(benchmark::State& state) {
  const std::vector<tests::Puzzle> puzzles = CreateRandomPuzzles(1000);
  StepSolver solver;
  std::size_t puzzleIndex = 0;
  for (auto _ : state) {
    const tests::Puzzle& puzzle = puzzles[puzzleIndex % puzzles.size()];
    solver.Start(puzzle.solution, puzzle.givens);
    while (const SmartHintSolution* step = solver.FindNextStep()) solver.ApplyStep(*step);
    ++puzzleIndex;
  }
}
BENCHMARK(SolveWholePuzzle);

}  // namespace
}  // namespace game
