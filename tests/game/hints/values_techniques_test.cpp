// Tests the hint techniques that use the digits on the board, and the steps that all techniques share.
#include <gtest/gtest.h>

#include "game/hints/smart_hint_provider.h"
#include "game/hints/smart_hint_solutions_provider.h"
#include "tests/game/hints/boards.h"

namespace game {
namespace {

using tests::BoardWithEmptyCells;
using tests::BoardWithGivens;
using tests::CellsText;
using tests::CellText;
using tests::HintMark;
using tests::NoteBits;
using tests::NotesText;

// Returns the cell and the digit that a hint places, for example "00:1".
std::string PlacedDigit(const SmartHintSolution& hint) {
  return CellText(hint.Cell) + ":" + std::to_string(hint.Num);
}

TEST(LastFreeCell, PrefersTheBoxThenTheColumnThenTheRow) {
  const std::pair<const char*, ZoneType> zonesByEmptyCells[] = {
      {"00", ZoneType::BOX}, {"00 11", ZoneType::COL}, {"00 11 30", ZoneType::ROW}};
  SmartHintProvider provider;
  for (const auto& [emptyCells, zone] : zonesByEmptyCells) {
    HintBoard board = BoardWithEmptyCells(emptyCells);
    const SmartHintSolution* hint = provider.Prepare(board).LastFreeCell();
    ASSERT_TRUE(hint) << emptyCells;
    EXPECT_EQ(hint->Zone, zone) << emptyCells;
    EXPECT_EQ(PlacedDigit(*hint), "00:1") << emptyCells;
  }
}

TEST(LastFreeCell, GivesNoHintIfWrongDigitsSuggestAWrongSolution) {
  HintBoard board = BoardWithEmptyCells("00 01 30");
  // Cells 01 and 30 should contain a 2, but contain a 1. Because of these mistakes, 2 seems to be the only
  // possible digit in cell 00.
  constexpr int Cell00 = 0, Cell01 = 1, Cell30 = 27;
  board.cells[Cell01] = board.cells[Cell30] = 1;
  SmartHintProvider provider;
  provider.Prepare(board);
  EXPECT_EQ(provider.GetPossibleNotesMap()[Cell00], NoteBits(2));
  EXPECT_EQ(provider.LastFreeCell(), nullptr);
}

// In the sample board, the fives are in cells 04, 11, 27, 33, 40, 56, 62, 78 and 85. The hint places the 5 in
// cell 11, and shows which other fives rule out the remaining cells of its row, column or box.
TEST(LastRemainingCell, ShowsEachReasonOnlyOnce) {
  struct Case {
    const char* name;
    const char* givens;
    ZoneType zone;
    const char* fives;  // the cells that are shown
    const char* rows = "";
    const char* columns = "";
    const char* boxes = "";
  };
  const Case cases[] = {
      {.name = "last cell of a box, because of rows and columns",
       .givens = "04 27 40 62",
       .zone = ZoneType::BOX,
       .fives = "04 27 40 62",
       .rows = "04 27",
       .columns = "40 62"},
      {.name = "last cell of a row, because of columns",
       .givens = "33 56 78 85 10 12 14 17",
       .zone = ZoneType::ROW,
       .fives = "33 56 78 85",
       .columns = "33 56 78 85"},
      {.name = "last cell of a row, because of a box, so the column of 33 isn't needed",
       .givens = "04 33 10 12 16 17 18",
       .zone = ZoneType::ROW,
       .fives = "04",
       .boxes = "04"},
      {.name = "last cell of a column, because of a box, so the row of 33 isn't needed",
       .givens = "40 33 01 21 61 71 81",
       .zone = ZoneType::COL,
       .fives = "40",
       .boxes = "40"},
  };
  SmartHintProvider provider;
  for (const Case& expected : cases) {
    SCOPED_TRACE(expected.name);
    HintBoard board = BoardWithGivens(expected.givens);
    const SmartHintSolution* hint = provider.Prepare(board).LastRemainingCell();
    ASSERT_TRUE(hint);
    EXPECT_EQ(PlacedDigit(*hint), "11:5");
    EXPECT_EQ(hint->Zone, expected.zone);
    EXPECT_EQ(CellsText(hint->InterestingCells), expected.fives);
    EXPECT_EQ(CellsText(hint->InterestingRows), expected.rows);
    EXPECT_EQ(CellsText(hint->InterestingCols), expected.columns);
    EXPECT_EQ(CellsText(hint->InterestingBoxes), expected.boxes);
  }
}

TEST(LastRemainingCell, GivesNoHintIfOnlyOneCellIsEmpty) {
  HintBoard board = BoardWithEmptyCells("11");
  SmartHintProvider provider;
  EXPECT_EQ(provider.Prepare(board).LastRemainingCell(), nullptr) << "there are no other cells to rule out";
}

TEST(LastPossibleNumber, ShowsEachOtherDigitOnlyOnce) {
  HintBoard board = BoardWithGivens("01 02 03 04 10 20 50 70 80");  // the digit 4 is in cells 03 and 10
  SmartHintProvider provider;
  const SmartHintSolution* hint = provider.Prepare(board).LastPossibleNumber();
  ASSERT_TRUE(hint);
  EXPECT_EQ(PlacedDigit(*hint), "00:1");
  EXPECT_EQ(CellsText(hint->InterestingCells), "01 02 03 04 20 50 70 80");
}

TEST(IncorrectNumbers, AreReplacedByThePossibleNotes) {
  HintBoard board = BoardWithEmptyCells("00 04 10 14");  // the solution is 1 and 5 in row 0, 4 and 8 in row 1
  constexpr int Cell00 = 0, Cell04 = 4;
  const int wrongDigit = 5, wrongDigitPlacedByHint = 1 + GridSize;
  board.cells[Cell00] = wrongDigit;
  board.cells[Cell04] = wrongDigitPlacedByHint;
  SmartHintProvider provider;
  const SmartHintSolution* hint = provider.Prepare(board).IncorrectNumbers();
  ASSERT_TRUE(hint);
  EXPECT_EQ(NotesText(hint->NotesForWrongCells), "00:1 04:5");
  provider.ApplyIncorrectNumbers(hint->NotesForWrongCells);
  EXPECT_EQ(board.cells[Cell00], 0) << "the wrong digit must be removed from the board";
  EXPECT_EQ(board.notes[Cell00], NoteBits(1) | HintMark);
  EXPECT_EQ(provider.Prepare(board).IncorrectNumbers(), nullptr);
}

// The two top rows are empty. Therefore, two digits are possible in each of their cells: the solution of the
// cell itself, and that of the cell above or below it. In cell 02, these are the solution 3 and the digit 6.
class NotesHint : public testing::Test {
 protected:
  // Finds the hint for a board on which only the notes of cell 02 can be wrong.
  const SmartHintSolution* FindHint(std::string_view notesOfCell02) {
    const auto possibleNotes = _provider.Prepare(_board).GetPossibleNotesMap();
    std::ranges::copy(possibleNotes, _board.notes.begin());
    tests::SetNotes(_board, notesOfCell02);
    return _provider.Prepare(_board).Notes();
  }

 private:
  HintBoard _board = BoardWithEmptyCells("00 01 02 03 04 05 06 07 08 10 11 12 13 14 15 16 17 18");
  SmartHintProvider _provider;
};

TEST_F(NotesHint, CompletesAndCorrectsNotes) {
  struct Case {
    const char* notes;
    const char* missingDigits;
    const char* wrongDigits;
    const char* correctedNotes;
  };
  constexpr const char* None = "-";
  const Case cases[] = {{"02:", "36", None, "02:36"},
                        {"02:39", None, "9", "02:3"},
                        {"02:69", "3", "9", "02:36"},
                        {"02:9", "36", "9", "02:36"}};
  for (const auto& [notes, missingDigits, wrongDigits, correctedNotes] : cases) {
    SCOPED_TRACE(notes);
    const SmartHintSolution* hint = FindHint(notes);
    ASSERT_TRUE(hint);
    EXPECT_EQ(CellsText(hint->InterestingCells), "02");
    EXPECT_EQ(tests::DigitsText(hint->MissingNotes[0]), missingDigits);
    EXPECT_EQ(tests::DigitsText(hint->WrongEdits[0]), wrongDigits);
    EXPECT_EQ(NotesText(hint->CorrectedEdits), correctedNotes);
  }
}

TEST_F(NotesHint, AcceptsPossibleNotesThatContainTheSolution) {
  for (const char* notes : {"02:36", "02:3"}) EXPECT_EQ(FindHint(notes), nullptr) << notes;
}

TEST(SmartHintProvider, WritesOnlyNotesThatContainTheSolution) {
  HintBoard board = BoardWithEmptyCells("00 01 02");
  constexpr int FilledCell = 3;
  const int solution0 = board.solution[0], solution2 = board.solution[2], wrongDigit = 5;
  SmartHintProvider provider;
  provider.Prepare(board).SetCorrectedEdits(
      std::vector<CellNotes>{{.Cell = 0, .Mask = NoteBits(solution0) | HintMark},
                             {.Cell = 1, .Mask = NoteBits(wrongDigit)},
                             {.Cell = 2, .Mask = NoteBits(solution2, wrongDigit)},
                             {.Cell = FilledCell, .Mask = NoteBits(board.solution[FilledCell])}});
  EXPECT_EQ(board.notes[0], NoteBits(solution0) | HintMark);
  EXPECT_EQ(board.notes[1], 0) << "the solution is missing";
  EXPECT_EQ(board.notes[2], NoteBits(solution2, wrongDigit) | HintMark);
  EXPECT_EQ(board.notes[FilledCell], 0);
  EXPECT_EQ(board.cells[FilledCell], board.solution[FilledCell]);
}

constexpr const char* FirstAndLastCell = "00 88";

TEST(SmartHintProvider, TriesTheGivenTechniquesInTheirOrder) {
  using enum HintSolution;
  constexpr HintSolution TechniqueWithoutResult = bowman;
  HintBoard board = BoardWithEmptyCells(FirstAndLastCell);
  SmartHintProvider provider;
  provider.Prepare(board);
  const auto findTechnique = [&](std::vector<HintSolution> techniques) {
    const SmartHintSolution* hint = provider.FindSolution(techniques);
    return hint ? hint->Type : NONE;
  };
  EXPECT_EQ(findTechnique({}), NONE);
  EXPECT_EQ(findTechnique({NONE}), NONE);
  EXPECT_EQ(findTechnique({NONE, TechniqueWithoutResult, free_cell, last_free_cell}), free_cell);
  EXPECT_EQ(findTechnique({last_possible_number, last_free_cell}), last_possible_number);
}

TEST(SmartHintProvider, FindsNoHintForAFullBoard) {
  HintBoard fullBoard = BoardWithEmptyCells("");
  SmartHintProvider provider;
  EXPECT_EQ(provider.Prepare(fullBoard).FindSolution(AllTechniques), nullptr);
}

TEST(SmartHintProvider, DefaultHintShowsAllEmptyCells) {
  HintBoard board = BoardWithEmptyCells(FirstAndLastCell);
  SmartHintProvider provider;
  const SmartHintSolution* defaultHint = provider.Prepare(board).DefaultSolution();
  EXPECT_EQ(CellsText(defaultHint->InterestingCells), FirstAndLastCell);
}

TEST(SmartHintProvider, DefaultHintCanReplaceOtherHintsIfItIsActive) {
  using enum HintSolution;
  const SmartHintSolution defaultHint(free_cell, 0, {}, ZoneType::NONE);
  const SmartHintSolution otherHint(y_wing, 3, {}, ZoneType::NONE);
  const std::array techniquesWithoutDefault{y_wing};
  EXPECT_TRUE(SmartHintProvider::CanTryDefaultSolution(&otherHint, AllTechniques));
  EXPECT_FALSE(SmartHintProvider::CanTryDefaultSolution(&otherHint, techniquesWithoutDefault));
  EXPECT_FALSE(SmartHintProvider::CanTryDefaultSolution(&defaultHint, AllTechniques));
  EXPECT_FALSE(SmartHintProvider::CanTryDefaultSolution(nullptr, AllTechniques));
}

}  // namespace
}  // namespace game
