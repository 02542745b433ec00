// Measures how many moves per second the board model can process. Target: one million.
#include <benchmark/benchmark.h>

#include "game/core/play/score_handler.h"
#include "tests/game/core/boards.h"

namespace game {
namespace {

using base::SettingsItemType;

// Clears the board, which is faster than creating a new one.
void ClearBoard(BoardModel& board) {
  LevelData& data = board.Data();
  std::ranges::fill(data.Cells, 0);
  std::ranges::fill(data.Edits, 0);
  data.RewardedCells.assign(data.RewardedCells.size(), false);
  data.History.Clear();
}

// Writes notes, enters a wrong digit, undoes it, clears the cell and enters the right digit.
void SolveCellWithDetours(BoardModel& board, int cell) {
  const CellPosition position = board.GetInverseFlattenIndex(cell);
  const int rightDigit = board.Cells().GetCellAnswer(cell);
  const int wrongDigit = rightDigit % 9 + 1, otherWrongDigit = wrongDigit % 9 + 1;
  for (const int note : {rightDigit, wrongDigit, otherWrongDigit}) board.Edits().ToggleEdit(position, note);
  board.Cells().SetCell(cell, wrongDigit);
  board.Undo();
  board.Cells().ClearCell(cell);
  board.Cells().SetCell(cell, rightDigit);
}

void PlayWholeLevel(benchmark::State& state) {
  const auto mode = static_cast<base::GameMode>(state.range(0));
  tests::Board board(tests::MakeConfig(mode),
                     {SettingsItemType::AutoCheckMistakes, SettingsItemType::AutoRemoveNotes,
                      SettingsItemType::MistakesLimit});
  const ScoreHandler score(*board, tests::MakePoints(), board.rules);
  constexpr int CellCount = 81, MovesPerCell = 7;
  for (auto _ : state) {
    ClearBoard(*board);
    for (int cell = 0; cell < CellCount; ++cell) SolveCellWithDetours(*board, cell);
    if (!board->IsResolved()) state.SkipWithError("the game was not solved");
  }
  state.SetItemsProcessed(state.iterations() * CellCount * MovesPerCell);
}
BENCHMARK(PlayWholeLevel)->ArgName("mode")->Arg(0)->Arg(1);

}  // namespace
}  // namespace game
