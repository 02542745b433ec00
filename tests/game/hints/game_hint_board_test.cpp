#include "game/hints/game_hint_board.h"

#include <gtest/gtest.h>

#include "base/runtime.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "game/levels/board_storage_provider.h"
#include "tests/game/core/boards.h"
#include "tests/game/hints/puzzles.h"
#include "tests/support/folders.h"

namespace game::tests {
namespace {

TEST(GameHintBoard, SupportsOnlyBoardsWithBoxesOf3By3Cells) {
  const std::pair<GameMode, bool> supportedModes[] = {{GameMode::Classic, true},
                                                      {GameMode::MoreLess, true},
                                                      {GameMode::EvenOdd, true},
                                                      {GameMode::Killer, false},
                                                      {GameMode::Jigsaw, false}};
  for (const auto& [mode, isSupported] : supportedModes)
    EXPECT_EQ(HasSmartHints(CreateSampleLevel(mode)), isSupported) << "mode " << static_cast<int>(mode);
  LevelConfig levelWithRowsAsBoxes = CreateSampleLevel(GameMode::Classic);
  levelWithRowsAsBoxes.Width = levelWithRowsAsBoxes.Height = levelWithRowsAsBoxes.MaxNumber = 6;
  levelWithRowsAsBoxes.NonetWidth = 6;
  levelWithRowsAsBoxes.NonetHeight = 1;
  EXPECT_FALSE(HasSmartHints(levelWithRowsAsBoxes));
}

bool HasWrongDigit(const BoardModel& board) {
  for (int cell = 0; cell < GridCells; ++cell) {
    const int digit = board.Cells().GetCell(cell);
    if (digit != 0 && digit != board.Cells().GetCellAnswer(cell)) return true;
  }
  return false;
}

// In an even/odd level, a cell must never have both even and odd notes.
bool HasNoteOfWrongParity(const BoardModel& board) {
  if (board.Config().Mode != GameMode::EvenOdd) return false;
  constexpr int OddDigits = NoteBits(1, 3, 5, 7, 9);
  for (int cell = 0; cell < GridCells; ++cell) {
    const bool isOddCell = board.Cells().GetCellAnswer(cell) % 2 != 0;
    const int forbiddenNotes = isOddCell ? ~OddDigits : OddDigits;
    if (board.Edits().GetBits(cell) & forbiddenNotes) return true;
  }
  return false;
}

// Changes the board as the game does after it has explained a hint.
void ApplyHint(const SmartHintSolution& hint, SmartHintProvider& provider, BoardModel& board) {
  if (hint.Type == HintSolution::incorrect_numbers) {
    provider.ApplyIncorrectNumbers(hint.WrongDigits);
  } else if (!hint.CorrectedEdits.empty()) {
    provider.SetCorrectedEdits(hint.CorrectedEdits);
  } else {
    ASSERT_EQ(hint.Num, board.Cells().GetCellAnswer(hint.Cell)) << ToString(hint.Type);
    board.Cells().SetCell(hint.Cell, hint.Num, PlacedBy::Hint);
  }
}

// Solves a board only with hints. Each hint must change the board, but must not guess or enter a wrong digit.
// A mistake that isn't marked red must be pointed out before any other hint. `beforeHint` is called before
// each hint and may change the board.
void SolveByHints(BoardModel& board, const std::function<void(int hintIndex)>& beforeHint = {}) {
  GameHintBoard hintBoard(board);
  SmartHintProvider provider;
  const LevelData& data = board.Data();
  const bool mustReportMistakes = !board.Cells().AreMistakesChecked();
  for (int hintIndex = 0;; ++hintIndex) {
    if (beforeHint) beforeHint(hintIndex);
    const SmartHintSolution* hint = provider.Prepare(hintBoard).FindSolution(AllTechniques);
    if (!hint) break;
    SCOPED_TRACE(ToString(hint->Type));
    ASSERT_LT(hintIndex, 1000);
    ASSERT_NE(hint->Type, HintSolution::free_cell);
    const bool reportsMistakes = hint->Type == HintSolution::incorrect_numbers;
    ASSERT_EQ(reportsMistakes, mustReportMistakes && HasWrongDigit(board));
    const std::vector<int> oldCells = data.Cells, oldNotes = data.Edits;
    ASSERT_NO_FATAL_FAILURE(ApplyHint(*hint, provider, board));
    ASSERT_TRUE(oldCells != data.Cells || oldNotes != data.Edits);
    ASSERT_FALSE(HasNoteOfWrongParity(board));
  }
  ASSERT_TRUE(board.IsResolved());
}

TEST(GameHintBoard, HintsSolveEveryClassicLevelOfTheGame) {
  base::Runtime runtime(std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31)));
  BoardStorageProvider provider(test::AssetsFolder() / "levels");
  int solvedLevels = 0;
  for (const auto& storages : {provider.NormalGameStorage(), provider.DcGameStorage()})
    for (const auto difficulty : provider.Settings().SupportedDifficulties) {
      ILevelStorage& levels = *storages.at(GameMode::Classic);
      for (int id = 1; const auto level = levels.TryGetLevel({.id = id, .difficulty = difficulty}); ++id) {
        Board board(*level, {SettingsItemType::AutoRemoveNotes});
        ASSERT_NO_FATAL_FAILURE(SolveByHints(*board)) << base::NameOf(difficulty) << " " << id;
        ++solvedLevels;
      }
    }
  constexpr int Difficulties = 7, NormalLevels = 2000, DailyLevels = 750;
  EXPECT_GE(solvedLevels, Difficulties * (NormalLevels + DailyLevels));
}

// Between the first 40 hints, the player enters random digits and notes. The game doesn't update notes
// automatically.
TEST(GameHintBoard, HintsSolveALevelDespiteRandomMovesOfThePlayer) {
  constexpr int HintsWithMoves = 40;
  base::Random random(3);
  for (int puzzleIndex = 0; puzzleIndex < 80; ++puzzleIndex) {
    const Puzzle puzzle = CreateRandomPuzzle(random);
    const GameMode mode = puzzleIndex % 2 == 0 ? GameMode::Classic : GameMode::EvenOdd;
    const bool checksMistakes = puzzleIndex % 4 < 2;
    LevelConfig level = CreateSampleLevel(mode);
    for (int cell = 0; cell < GridCells; ++cell) {
      level.CellsData[cell] = puzzle.solution[cell];
      level.CellsVisibilityData[cell] = puzzle.givens[cell] != 0;
    }
    Board board(level);
    board.settings.values[SettingsItemType::AutoCheckMistakes] = checksMistakes;
    const auto makeRandomMove = [&](int hintIndex) {
      const int cell = random.Range(0, GridCells);
      if (hintIndex >= HintsWithMoves || !board->Cells().IsCellMutable(cell)) return;
      const bool entersDigit = random.Range(0, 2) == 0;
      const int digit = random.Range(1, 10);
      if (entersDigit)
        board->Cells().SetCell(cell, digit);
      else
        board->Edits().ToggleEdit(board->GetInverseFlattenIndex(cell), digit);
    };
    ASSERT_NO_FATAL_FAILURE(SolveByHints(*board, makeRandomMove)) << "puzzle " << puzzleIndex;
  }
}

}  // namespace
}  // namespace game::tests
