/*
 * Checks which levels can get smart hints, then plays whole games with nothing but hints.
 * SolveByHints wraps the BoardModel in a GameHintBoard and prepares the provider with it before
 * each search. CheckAndApplyHint then changes the BoardModel, so the next search starts from the
 * new state. A gtest ASSERT leaves only the function it stands in, so calls to helpers that assert
 * are wrapped in ASSERT_NO_FATAL_FAILURE to stop the callers too.
 */
#include "game/hints/game_hint_board.h"

#include <gtest/gtest.h>

#include "base/runtime.h"
#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "game/levels/packs/board_storage_provider.h"
#include "tests/game/core/boards.h"
#include "tests/game/hints/puzzles.h"
#include "tests/support/folders.h"

namespace game::tests {
namespace {

TEST(GameHintBoard, SupportsOnlyVariantsWithoutCagesOrIrregularRegions) {
  const std::pair<GameMode, bool> supportedModes[] = {{GameMode::Classic, true},
                                                      {GameMode::MoreLess, true},
                                                      {GameMode::EvenOdd, true},
                                                      {GameMode::Killer, false},
                                                      {GameMode::Jigsaw, false}};
  for (const auto& [mode, isSupported] : supportedModes)
    EXPECT_EQ(HasSmartHints(CreateSampleLevel(mode)), isSupported) << "mode " << static_cast<int>(mode);
}

TEST(GameHintBoard, SupportsOnlyBoxesOf3By3Cells) {
  LevelConfig levelWithRowsAsBoxes = CreateSampleLevel(GameMode::Classic);
  levelWithRowsAsBoxes.Width = levelWithRowsAsBoxes.Height = levelWithRowsAsBoxes.MaxNumber = 6;
  // Boxes of 6 by 1 still hold as many cells as there are digits, and the mode is one that gets
  // hints, so only the dimensions can cause the refusal.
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

// In an even/odd level, cells with an even solution must only have even notes, and all others only odd ones.
bool HasNoteOfWrongParity(const BoardModel& board) {
  if (board.Config().Mode != GameMode::EvenOdd) return false;
  constexpr int OddDigits = NoteBits(1, 3, 5, 7, 9);
  for (int cell = 0; cell < GridCells; ++cell) {
    const bool isOddCell = board.Cells().GetCellAnswer(cell) % 2 != 0;
    // A cell with the answer 4 may keep the notes 2, 4 and 6, but a 3 among them is reported.
    const int forbiddenNotes = isOddCell ? ~OddDigits : OddDigits;
    if (board.Edits().GetBits(cell) & forbiddenNotes) return true;
  }
  return false;
}

// Changes the board as the game does after it has explained a hint.
void ApplyHint(const SmartHintSolution& hint, SmartHintProvider& provider, BoardModel& board) {
  if (hint.Type == HintSolution::incorrect_numbers) {
    provider.ApplyIncorrectNumbers(hint.NotesForWrongCells);
  } else if (!hint.CorrectedEdits.empty()) {
    provider.SetCorrectedEdits(hint.CorrectedEdits);
  } else {
    // Checked before SetCell, so a wrong digit from a hint never reaches the board.
    ASSERT_EQ(hint.Num, board.Cells().GetCellAnswer(hint.Cell)) << ToString(hint.Type);
    board.Cells().SetCell(hint.Cell, hint.Num, PlacedBy::Hint);
  }
}

// Applies a hint, which must change the board, but must not guess or enter a wrong digit. A mistake that
// isn't marked red must be pointed out before any other hint.
void CheckAndApplyHint(const SmartHintSolution& hint, SmartHintProvider& provider, BoardModel& board) {
  const bool isGuess = hint.Type == HintSolution::free_cell;
  ASSERT_FALSE(isGuess);
  const bool reportsMistakes = hint.Type == HintSolution::incorrect_numbers;
  const bool mustReportMistakes = !board.Cells().AreMistakesChecked() && HasWrongDigit(board);
  // An equality, so the test also fails if mistakes are reported when there are none or when the
  // game already checks them.
  ASSERT_EQ(reportsMistakes, mustReportMistakes);

  const LevelData& data = board.Data();
  // These must be copies, because `data` refers to the live board and shows the new state once the
  // hint is applied.
  const std::vector<int> oldCells = data.Cells, oldNotes = data.Edits;
  ASSERT_NO_FATAL_FAILURE(ApplyHint(hint, provider, board));
  ASSERT_TRUE(oldCells != data.Cells || oldNotes != data.Edits);
  ASSERT_FALSE(HasNoteOfWrongParity(board));
}

// Solves a board only with hints. `beforeHint` is called before each hint and may change the board.
void SolveByHints(BoardModel& board, const std::function<void(int hintIndex)>& beforeHint = {}) {
  constexpr int MaxHints = 1000;
  GameHintBoard hintBoard(board);
  SmartHintProvider provider;
  for (int hintIndex = 0;; ++hintIndex) {
    // Runs before Prepare, so the search sees the board with the player's move on it.
    if (beforeHint) beforeHint(hintIndex);
    const SmartHintSolution* hint = provider.Prepare(hintBoard).FindSolution(AllTechniques);
    // Running out of hints is the normal end of the loop. Whether the board is solved or the
    // techniques got stuck is decided after it.
    if (!hint) break;
    SCOPED_TRACE(ToString(hint->Type));
    // Stands after the exit above, so a board may use 1000 hints, with the indexes 0 to 999, and
    // fails at the next one.
    ASSERT_LT(hintIndex, MaxHints);
    ASSERT_NO_FATAL_FAILURE(CheckAndApplyHint(*hint, provider, board));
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
      // Ids start at 1 and the first missing one ends the loop, so a gap would skip the levels
      // behind it. The total at the end of the test guards against that.
      for (int id = 1; const auto level = levels.TryGetLevel({.id = id, .difficulty = difficulty}); ++id) {
        Board board(*level, {SettingsItemType::AutoRemoveNotes});
        ASSERT_NO_FATAL_FAILURE(SolveByHints(*board)) << base::NameOf(difficulty) << " " << id;
        ++solvedLevels;
      }
    }
  constexpr int Difficulties = 7, NormalLevels = 2000, DailyLevels = 750;
  // At least 7 * (2000 + 750) = 19250 levels. Without this bound, empty storages would pass, as
  // there would be nothing to solve.
  EXPECT_GE(solvedLevels, Difficulties * (NormalLevels + DailyLevels));
}

LevelConfig CreateRandomLevel(GameMode mode, base::Random& random) {
  const Puzzle puzzle = CreateRandomPuzzle(random);
  LevelConfig level = CreateSampleLevel(mode);
  for (int cell = 0; cell < GridCells; ++cell) {
    // The solution is stored for all cells, and the visibility alone decides which digits are
    // given.
    level.CellsData[cell] = puzzle.solution[cell];
    level.CellsVisibilityData[cell] = puzzle.givens[cell] != 0;
  }
  return level;
}

void EnterRandomDigitOrNote(BoardModel& board, int cell, base::Random& random) {
  const bool entersDigit = random.Range(0, 2) == 0;
  const int digit = random.Range(1, 10);
  if (entersDigit)
    board.Cells().SetCell(cell, digit);
  else
    board.Edits().ToggleEdit(board.GetInverseFlattenIndex(cell), digit);
}

// Before each of the first 40 hints, the player may enter a random digit or note. The setting that removes
// notes automatically is off.
TEST(GameHintBoard, HintsSolveALevelDespiteRandomMovesOfThePlayer) {
  constexpr int HintsWithMoves = 40;
  base::Random random(3);
  for (int puzzleIndex = 0; puzzleIndex < 80; ++puzzleIndex) {
    const GameMode mode = puzzleIndex % 2 == 0 ? GameMode::Classic : GameMode::EvenOdd;
    // Mode and setting repeat every four puzzles: 0 is classic and 1 even/odd with checks, 2 and 3
    // are the same without them. Each combination gets 20 puzzles.
    const bool checksMistakes = puzzleIndex % 4 < 2;
    Board board(CreateRandomLevel(mode, random));
    board.settings.values[SettingsItemType::AutoCheckMistakes] = checksMistakes;
    const auto makeRandomMove = [&](int hintIndex) {
      const int cell = random.Range(0, GridCells);
      // A draw that hits an immutable cell means no move before this hint.
      const bool canMove = hintIndex < HintsWithMoves && board->Cells().IsCellMutable(cell);
      if (canMove) EnterRandomDigitOrNote(*board, cell, random);
    };
    ASSERT_NO_FATAL_FAILURE(SolveByHints(*board, makeRandomMove)) << "puzzle " << puzzleIndex;
  }
}

}  // namespace
}  // namespace game::tests
