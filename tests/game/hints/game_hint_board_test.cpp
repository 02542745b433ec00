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

TEST(GameHintBoard, IsOnlyForBoardsWithPlainBoxes) {
  for (const auto& [mode, has] : std::map<GameMode, bool>{{GameMode::Classic, true},
                                                          {GameMode::MoreLess, true},
                                                          {GameMode::EvenOdd, true},
                                                          {GameMode::Killer, false},
                                                          {GameMode::Jigsaw, false}})
    EXPECT_EQ(HasSmartHints(CreateSampleLevel(mode)), has) << static_cast<int>(mode);
  LevelConfig wide = CreateSampleLevel(GameMode::Classic);
  wide.Width = wide.Height = wide.MaxNumber = wide.NonetWidth = 6;
  wide.NonetHeight = 1;
  EXPECT_FALSE(HasSmartHints(wide));
}

bool HasWrongDigit(const BoardModel& board) {
  for (int cell = 0; cell < GridCells; ++cell) {
    const int value = board.Data().Cells[cell], digit = board.Config().CellsData[cell];
    if (value && value != digit && value != digit + GridSize) return true;
  }
  return false;
}

bool HasNoteOfWrongParity(const BoardModel& board) {
  constexpr int OddDigits = 0b10'1010'1010;
  for (int cell = 0; board.Config().Mode == GameMode::EvenOdd && cell < GridCells; ++cell)
    if (board.Edits().GetBits(cell) & (board.Config().CellsData[cell] % 2 ? ~OddDigits : OddDigits))
      return true;
  return false;
}

// Solves a board only with hints. Each hint must change the board, but must not guess or enter a wrong digit.
// A mistake that isn't marked red must be pointed out before any other hint. `beforeHint` is called before
// each hint and may change the board.
void PlayByHints(BoardModel& board, const std::function<void(int)>& beforeHint = {}) {
  GameHintBoard forHints(board);
  SmartHintProvider provider;
  const LevelData& data = board.Data();
  const bool isMistakeNews = !board.Cells().AreMistakesChecked();
  for (int hints = 0;; ++hints) {
    if (beforeHint) beforeHint(hints);
    const auto* hint = provider.Prepare(forHints).FindSolution(AllTechniques);
    if (!hint) break;
    ASSERT_LT(hints, 1000);
    ASSERT_NE(hint->Type, HintSolution::free_cell);
    ASSERT_EQ(hint->Type == HintSolution::incorrect_numbers, isMistakeNews && HasWrongDigit(board))
        << ToString(hint->Type);
    const std::vector<int> cells = data.Cells, edits = data.Edits;
    if (hint->Type == HintSolution::incorrect_numbers) {
      provider.ApplyIncorrectNumbers(hint->WrongDigits);
    } else if (!hint->CorrectedEdits.empty()) {
      provider.SetCorrectedEdits(hint->CorrectedEdits);
    } else {
      ASSERT_EQ(hint->Num, board.Cells().GetCellAnswer(hint->Cell)) << ToString(hint->Type);
      board.Cells().SetCell(hint->Cell, hint->Num, PlacedBy::Hint);
    }
    ASSERT_TRUE(cells != data.Cells || edits != data.Edits) << ToString(hint->Type);
    ASSERT_FALSE(HasNoteOfWrongParity(board)) << ToString(hint->Type);
  }
  ASSERT_TRUE(board.IsResolved());
}

TEST(GameHintBoard, LeadsThroughEveryClassicLevelOfTheGame) {
  base::Runtime runtime(std::make_unique<base::SimulatedClock>(base::DateTime(2026, 1, 31)));
  BoardStorageProvider provider(test::AssetsFolder() / "levels");
  int solved = 0;
  for (const auto& storages : {provider.NormalGameStorage(), provider.DcGameStorage()})
    for (const auto difficulty : provider.Settings().SupportedDifficulties) {
      ILevelStorage& levels = *storages.at(GameMode::Classic);
      for (int id = 1; const auto level = levels.TryGetLevel({.id = id, .difficulty = difficulty}); ++id) {
        Board board(*level, {SettingsItemType::AutoRemoveNotes});
        ASSERT_NO_FATAL_FAILURE(PlayByHints(*board)) << base::NameOf(difficulty) << " " << id;
        ++solved;
      }
    }
  EXPECT_GE(solved, 7 * (2000 + 750));
}

// Between the first 40 hints, the player enters random digits and notes. The game doesn't update notes
// automatically.
TEST(GameHintBoard, LeadsARunningGameToItsEnd) {
  base::Random random(3);
  for (int i = 0; i < 80; ++i) {
    const Puzzle puzzle = MakePuzzle(random);
    const GameMode mode = i % 2 == 0 ? GameMode::Classic : GameMode::EvenOdd;
    LevelConfig config = CreateSampleLevel(mode);
    for (int cell = 0; cell < GridCells; ++cell) {
      config.CellsData[cell] = puzzle.solution[cell];
      config.CellsVisibilityData[cell] = puzzle.givens[cell] != 0;
    }
    Board board(config);
    board.settings.values[SettingsItemType::AutoCheckMistakes] = i % 4 < 2;
    const auto enterAnything = [&](int hints) {
      const int cell = random.Range(0, GridCells);
      if (hints >= 40 || !board->Cells().IsCellMutable(cell)) return;
      if (random.Range(0, 2) == 0)
        board->Cells().SetCell(cell, random.Range(1, 10));
      else
        board->Edits().ToggleEdit(board->GetInverseFlattenIndex(cell), random.Range(1, 10));
    };
    ASSERT_NO_FATAL_FAILURE(PlayByHints(*board, enterAnything)) << "puzzle " << i;
  }
}

}  // namespace
}  // namespace game::tests
