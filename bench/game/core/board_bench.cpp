// Measures how long the board takes to play a whole level, with wrong digits, notes, undo, erasing and the
// score. Uses the most common settings. Each processed item is a move. Target: a million moves per second.
#include <benchmark/benchmark.h>

#include "game/core/play/score_handler.h"
#include "tests/game/core/boards.h"

namespace game {
namespace {

using base::SettingsItemType;

// Clears the board, which is faster than creating a new one.
void Restart(BoardModel& board) {
  LevelData& data = board.Data();
  std::ranges::fill(data.Cells, 0);
  std::ranges::fill(data.Edits, 0);
  data.RewardedCells.assign(data.RewardedCells.size(), false);
  data.History.Clear();
}

// Makes seven moves in each cell. The last one enters the right digit.
int PlayGame(BoardModel& board) {
  int moves = 0;
  for (int cell = 0; cell < 81; ++cell) {
    const CellPosition at = board.GetInverseFlattenIndex(cell);
    const int answer = board.Cells().GetCellAnswer(cell);
    board.Edits().ToggleEdit(at, answer);
    board.Edits().ToggleEdit(at, answer % 9 + 1);
    board.Edits().ToggleEdit(at, (answer + 1) % 9 + 1);
    board.Cells().SetCell(cell, answer % 9 + 1);
    board.Undo();
    board.Cells().ClearCell(cell);
    board.Cells().SetCell(cell, answer);
    moves += 7;
  }
  return moves;
}

void PlayWholeGame(benchmark::State& state) {
  const auto mode = static_cast<base::GameMode>(state.range(0));
  tests::Board board(tests::CreateSampleLevel(mode),
                     {SettingsItemType::AutoCheckMistakes, SettingsItemType::AutoRemoveNotes,
                      SettingsItemType::MistakesLimit});
  const ScoreHandler score(*board, tests::CreateSamplePoints(), board.rules);
  std::int64_t moves = 0;
  for (auto _ : state) {
    Restart(*board);
    moves += PlayGame(*board);
    if (!board->IsResolved()) state.SkipWithError("the game was not solved");
  }
  state.SetItemsProcessed(moves);
}
BENCHMARK(PlayWholeGame)->ArgName("mode")->Arg(0)->Arg(1);

}  // namespace
}  // namespace game
