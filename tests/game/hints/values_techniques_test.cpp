// Tests the hint techniques that use the digits on the board, and the steps that all techniques share.
#include <gtest/gtest.h>

#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "tests/game/hints/boards.h"

namespace game {
namespace {

using tests::BoardWithGivens;
using tests::BoardWithHoles;
using tests::BoardWithNotes;
using tests::CellsText;
using tests::CellText;
using tests::NotesText;

TEST(LastFreeCell, NamesBoxThenColumnThenRow) {
  SmartHintProvider provider;
  struct {
    const char* holes;
    ZoneType zone;
  } cases[] = {{"00", ZoneType::BOX}, {"00 11", ZoneType::COL}, {"00 11 30", ZoneType::ROW}};
  for (const auto& [holes, zone] : cases) {
    HintBoard board = BoardWithHoles(holes);
    const SmartHintSolution* found = provider.Prepare(board).LastFreeCell();
    ASSERT_TRUE(found) << holes;
    EXPECT_EQ(found->Zone, zone) << holes;
    EXPECT_EQ(CellText(found->Cell) + ":" + std::to_string(found->Num), "00:1") << holes;
  }
}

TEST(LastFreeCell, IsNotLedAstrayByWrongDigits) {
  HintBoard board = BoardWithHoles("00 01 30");
  // The cells 01 and 30 should contain a 2, but contain a 1. Because of these mistakes, 2 seems to be the
  // only possible digit in cell 00.
  board.cells[1] = board.cells[27] = 1;
  SmartHintProvider provider;
  provider.Prepare(board);
  EXPECT_EQ(provider.GetPossibleNotesMap()[0], 1 << 2);
  EXPECT_EQ(provider.LastFreeCell(), nullptr);
}

// In the sample board, the fives are in the cells 04 11 27 33 40 56 62 78 85.
TEST(LastRemainingCell, ShowsEachReasonOnce) {
  struct {
    const char* what;
    const char* givens;
    ZoneType zone;
    const char* cells;
    const char* rows;
    const char* columns;
    const char* boxes;
  } cases[] = {
      {"a box, by rows and columns", "04 27 40 62", ZoneType::BOX, "04 27 40 62", "04 27", "40 62", ""},
      {"a row, by columns", "33 56 78 85 10 12 14 17", ZoneType::ROW, "33 56 78 85", "", "33 56 78 85", ""},
      {"a row, by a box, which leaves 33 nothing", "04 33 10 12 16 17 18", ZoneType::ROW, "04", "", "", "04"},
      {"a column, by a box, which leaves 33 nothing", "40 33 01 21 61 71 81", ZoneType::COL, "40", "", "",
       "40"},
  };
  SmartHintProvider provider;
  for (const auto& test : cases) {
    HintBoard board = BoardWithGivens(test.givens);
    const SmartHintSolution* found = provider.Prepare(board).LastRemainingCell();
    ASSERT_TRUE(found) << test.what;
    EXPECT_EQ(CellText(found->Cell) + ":" + std::to_string(found->Num), "11:5") << test.what;
    EXPECT_EQ(found->Zone, test.zone) << test.what;
    EXPECT_EQ(CellsText(found->InterestingCells), test.cells) << test.what;
    EXPECT_EQ(CellsText(found->InterestingRows), test.rows) << test.what;
    EXPECT_EQ(CellsText(found->InterestingCols), test.columns) << test.what;
    EXPECT_EQ(CellsText(found->InterestingBoxes), test.boxes) << test.what;
  }
  HintBoard oneHole = BoardWithHoles("11");
  EXPECT_EQ(provider.Prepare(oneHole).LastRemainingCell(), nullptr)
      << "nothing else is free, so nothing is closed";
}

TEST(LastPossibleNumber, ShowsEachOtherDigitOnce) {
  HintBoard board = BoardWithGivens("01 02 03 04 10 20 50 70 80");  // the digit 4 is in the cells 03 and 10
  SmartHintProvider provider;
  const SmartHintSolution* found = provider.Prepare(board).LastPossibleNumber();
  ASSERT_TRUE(found);
  EXPECT_EQ(CellText(found->Cell) + ":" + std::to_string(found->Num), "00:1");
  EXPECT_EQ(CellsText(found->InterestingCells), "01 02 03 04 20 50 70 80");
}

TEST(IncorrectNumbers, GivesBackTheCandidatesOfTheCorrectedBoard) {
  HintBoard board = BoardWithHoles("00 04 10 14");  // the solution is 1 and 5 in row 0, 4 and 8 in row 1
  board.cells[0] = 5;
  board.cells[4] = 1 + 9;  // digits from hints are stored with 9 added
  SmartHintProvider provider;
  const SmartHintSolution* found = provider.Prepare(board).IncorrectNumbers();
  ASSERT_TRUE(found);
  EXPECT_EQ(NotesText(found->WrongDigits), "00:1 04:5");
  provider.ApplyIncorrectNumbers(found->WrongDigits);
  EXPECT_EQ(board.cells[0], 0);
  EXPECT_EQ(board.edits[0], 1 << 1 | 1 << 10);
  EXPECT_EQ(provider.Prepare(board).IncorrectNumbers(), nullptr);
}

// The two top rows are empty. Therefore, two digits are possible in each of their cells: its own digit and
// that of the cell above or below it.
TEST(Notes, CompletesAndCorrects) {
  struct {
    // The notes of the cell 02, where 3 and 6 are possible. The solution is 3.
    const char* notes;
    const char* missingAndWrong;
    const char* written;
  } cases[] = {
      {"02:", "36 -", "02:36"}, {"02:36", "", ""},         {"02:3", "", ""},
      {"02:39", "- 9", "02:3"}, {"02:69", "3 9", "02:36"}, {"02:9", "36 9", "02:36"},
  };
  HintBoard board = BoardWithHoles("00 01 02 03 04 05 06 07 08 10 11 12 13 14 15 16 17 18");
  SmartHintProvider provider;
  const std::vector<int> complete(provider.Prepare(board).GetPossibleNotesMap().begin(),
                                  provider.GetPossibleNotesMap().end());
  for (const auto& [notes, missingAndWrong, written] : cases) {
    std::ranges::copy(complete, board.edits.begin());
    tests::ReadCells(notes, [&](int cell, int mask) { board.edits[cell] = mask; });
    const SmartHintSolution* found = provider.Prepare(board).Notes();
    ASSERT_EQ(found != nullptr, *written != 0) << notes;
    if (!found) continue;
    EXPECT_EQ(CellsText(found->InterestingCells), "02") << notes;
    EXPECT_EQ(tests::MasksText({found->MissingEdits[0], found->WrongEdits[0]}), missingAndWrong);
    EXPECT_EQ(NotesText(found->CorrectedEdits), written) << notes;
  }
}

TEST(SmartHintProvider, WritesOnlyNotesThatKeepTheSolution) {
  HintBoard board = BoardWithHoles("00 01 02");
  SmartHintProvider provider;
  provider.Prepare(board).SetCorrectedEdits(
      std::vector<CellNotes>{{0, 1 << 1 | 1 << 10}, {1, 1 << 3}, {2, 1 << 3 | 1 << 5}, {3, 1 << 4}});
  EXPECT_EQ(board.edits[0], 1 << 1 | 1 << 10);
  EXPECT_EQ(board.edits[1], 0) << "lacks the solution";
  EXPECT_EQ(board.edits[2], 1 << 3 | 1 << 5 | 1 << 10);
  EXPECT_EQ(board.edits[3], 0) << "is filled";
  EXPECT_EQ(board.cells[3], 4);
}

TEST(SmartHintProvider, TriesWhatItIsTold) {
  using enum HintSolution;
  HintBoard board = BoardWithHoles("00 88");
  SmartHintProvider provider;
  provider.Prepare(board);
  const auto first = [&](std::vector<HintSolution> active) {
    const SmartHintSolution* found = provider.FindSolution(active);
    return found ? found->Type : NONE;
  };
  EXPECT_EQ(first({}), NONE);
  EXPECT_EQ(first({NONE}), NONE);
  EXPECT_EQ(first({NONE, bowman, free_cell, last_free_cell}), free_cell);
  EXPECT_EQ(first({last_possible_number, last_free_cell}), last_possible_number);

  const SmartHintSolution* plain = provider.DefaultSolution();
  EXPECT_EQ(CellsText(plain->InterestingCells), "00 88");
  EXPECT_FALSE(SmartHintProvider::CanTryDefaultSolution(plain, AllTechniques));
  EXPECT_FALSE(SmartHintProvider::CanTryDefaultSolution(nullptr, AllTechniques));
  const SmartHintSolution wing(y_wing, 3, {}, ZoneType::NONE);
  EXPECT_TRUE(SmartHintProvider::CanTryDefaultSolution(&wing, AllTechniques));
  EXPECT_FALSE(SmartHintProvider::CanTryDefaultSolution(&wing, std::array{y_wing}));

  HintBoard full = BoardWithHoles("");
  EXPECT_EQ(provider.Prepare(full).FindSolution(AllTechniques), nullptr);
}

}  // namespace
}  // namespace game
