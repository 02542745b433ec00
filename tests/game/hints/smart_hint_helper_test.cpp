/*
 * Tests the static helpers that hint techniques can use to pick cells, compare positions and work
 * with masks of notes. Each test builds its own small input and shares no state with the others.
 * Cells are numbered row by row from 0 to 80, while positions are written as x and y, so {4, 7} is
 * the cell 7 * 9 + 4 = 67.
 */
#include "game/hints/smart_hint_helper.h"

#include <gmock/gmock.h>

#include "tests/game/core/note_bits.h"

namespace game {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;
using tests::HintMark;
using tests::NoteBits;
using Helper = SmartHintHelper;

// Returns a board in which each cell contains its own index.
std::vector<int> CreateBoardOfIndexes() {
  // With indexes requested for the whole grid, the board isn't read, so an empty one will do.
  return Helper::GetPieceByIdAndType({}, 0, ZoneType::ALL, true);
}

TEST(SmartHintHelper, ReturnsTheCellsOfAZoneInTheirOrder) {
  const std::vector<int> board = CreateBoardOfIndexes();
  const CellPosition cell{4, 7};
  // As each cell holds its own index, values and indexes must give the same lists, and one
  // expectation covers both.
  for (const bool returnsIndexes : {true, false}) {
    const auto getZoneOfCell = [&](ZoneType kind) {
      return Helper::GetPieceByCellAndType(board, cell, kind, returnsIndexes);
    };
    EXPECT_THAT(Helper::GetBoxByIndex(board, 4, returnsIndexes),
                ElementsAre(30, 31, 32, 39, 40, 41, 48, 49, 50));
    // Valid boxes are 0 to 8; the index 9 falls back to box 0.
    EXPECT_EQ(Helper::GetBoxByIndex(board, 9, returnsIndexes),
              Helper::GetBoxByIndex(board, 0, returnsIndexes))
        << "an invalid box";
    EXPECT_THAT(getZoneOfCell(ZoneType::ROW), ElementsAre(63, 64, 65, 66, 67, 68, 69, 70, 71));
    EXPECT_THAT(getZoneOfCell(ZoneType::COL), ElementsAre(4, 13, 22, 31, 40, 49, 58, 67, 76));
    EXPECT_THAT(getZoneOfCell(ZoneType::CELL), ElementsAre(67));
    EXPECT_THAT(getZoneOfCell(ZoneType::NONE), IsEmpty());
  }
  // The cell itself is included, and cells that lie in two zones appear once: 9 of the row, 8 more
  // of the column and 4 more of the box make 21.
  EXPECT_THAT(Helper::GetAllRelatedCells({0, 0}),
              ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 18, 19, 20, 27, 36, 45, 54, 63, 72));
}

TEST(SmartHintHelper, ConvertsIndexesToPositionsAndBoxes) {
  EXPECT_EQ(Helper::IndexToCoord(9), (CellPosition{0, 1}));
  // Row 4 is in the second band of boxes, which starts at 3, and column 7 is in the third box of
  // it: 3 + 2 = 5.
  EXPECT_EQ(Helper::GetBoxIdQuick(7, 4), 5);
  for (int cell = 0; cell < 81; ++cell) {
    const auto [x, y] = Helper::IndexToCoord(cell);
    EXPECT_EQ(Helper::GetBoxIdQuick(x, y), Helper::GetBoxId(x, y));
  }
}

TEST(SmartHintHelper, ChecksWhetherTwoCellsShareAZone) {
  const CellPosition centre{4, 4};
  struct Case {
    CellPosition otherCell;
    bool isSameCell, isSameBox, isSameRow, isSameColumn;
  };
  // The first number is x, so {0, 4} shares the row of the centre and {4, 0} its column.
  const Case cases[] = {
      {.otherCell = {4, 4}, .isSameCell = true, .isSameBox = true, .isSameRow = true, .isSameColumn = true},
      {.otherCell = {3, 5},
       .isSameCell = false,
       .isSameBox = true,
       .isSameRow = false,
       .isSameColumn = false},
      {.otherCell = {0, 4},
       .isSameCell = false,
       .isSameBox = false,
       .isSameRow = true,
       .isSameColumn = false},
      {.otherCell = {4, 0},
       .isSameCell = false,
       .isSameBox = false,
       .isSameRow = false,
       .isSameColumn = true},
  };
  for (const auto& [otherCell, isSameCell, isSameBox, isSameRow, isSameColumn] : cases) {
    EXPECT_EQ(Helper::IsCellsInSamePiece(centre, otherCell, ZoneType::CELL), isSameCell);
    EXPECT_EQ(Helper::IsCellsInSamePiece(centre, otherCell, ZoneType::BOX), isSameBox);
    EXPECT_EQ(Helper::IsCellsInSamePiece(centre, otherCell, ZoneType::ROW), isSameRow);
    EXPECT_EQ(Helper::IsCellsInSamePiece(centre, otherCell, ZoneType::COL), isSameColumn);
    EXPECT_TRUE(Helper::IsCellsInSamePiece(centre, otherCell, ZoneType::ALL));
    EXPECT_FALSE(Helper::IsCellsInSamePiece(centre, otherCell, ZoneType::NONE));
  }
}

TEST(SmartHintHelper, FindsNeighboursOfACellByTheirDigits) {
  constexpr bool SkipsEmpty = true, SkipsEmptyAndRepeated = true, SkipsNothing = false;
  constexpr int MainCell = 0;
  std::vector<int> board(81);
  board[1] = board[9] = 5;  // neighbours of the main cell
  board[72] = 7;            // also a neighbour
  board[40] = 5;            // no neighbour
  // Unlike GetAllRelatedCells, this leaves out the main cell, so 20 remain.
  EXPECT_EQ(Helper::GetCellsInRowColBox(MainCell, board, SkipsNothing, SkipsNothing).size(), 20u);
  EXPECT_THAT(Helper::GetCellsInRowColBox(MainCell, board, SkipsEmpty, SkipsNothing),
              ElementsAre(CellPosition{1, 0}, CellPosition{0, 1}, CellPosition{0, 8}));
  // The 5 in cell 9 is dropped because cell 1 comes first with the same digit. The 7 in cell 72 is
  // new and stays.
  EXPECT_THAT(Helper::GetCellsInRowColBox(MainCell, board, SkipsNothing, SkipsEmptyAndRepeated),
              ElementsAre(CellPosition{1, 0}, CellPosition{0, 8}));
}

TEST(SmartHintHelper, FindsCellsWithADigit) {
  constexpr int ExcludedCell = 9, NoCell = -1;
  std::vector<int> board(81);
  board[1] = board[ExcludedCell] = board[40] = 5;
  EXPECT_THAT(Helper::GetCellsWithNum(board, 5, ExcludedCell), ElementsAre(1, 40));
  // 78 cells hold 0, but an empty cell is no match for a digit.
  EXPECT_THAT(Helper::GetCellsWithNum(board, 0, NoCell), IsEmpty());
}

TEST(SmartHintHelper, FindsCellsByTheirNotes) {
  constexpr int NoteWrittenByHint = NoteBits(1) | HintMark;
  const std::vector<int> notesOfCells{NoteBits(1, 2), NoteBits(1, 3), NoteWrittenByHint, NoteBits(2)};
  const std::vector<int> cellsInReverse{3, 2, 1, 0};
  const auto cellsWithNote1 = Helper::GetIndexesWithEdit(cellsInReverse, notesOfCells, 1);
  EXPECT_THAT(cellsWithNote1, ElementsAre(2, 1, 0)) << "keeps the order of the cells";
  constexpr int NoteCount = 1;
  const std::vector<int> digits = Helper::AllDigits();
  // Cell 2 has the note 1 and the mark. It counts as one note, since only the digits passed in are
  // counted.
  const auto cellsWithOneNote = Helper::GetIndexesWithCount(cellsInReverse, notesOfCells, NoteCount, digits);
  EXPECT_THAT(cellsWithOneNote, ElementsAre(3, 2));
  // Each requested digit gets an entry, even 9, which no cell has, so callers can look it up
  // without checking first.
  const auto cellsOfEachNote = Helper::GetCellIndexForEachEdit(notesOfCells, ~HintMark, std::vector{2, 9});
  EXPECT_THAT(cellsOfEachNote, ElementsAre(Pair(2, ElementsAre(0, 3)), Pair(9, IsEmpty())));
}

TEST(SmartHintHelper, ReplacesDigitsByNotesThatAppearTwice) {
  const std::vector<int> notesOfCells{NoteBits(1, 2), NoteBits(1, 3), NoteBits(1), NoteBits(2)};
  std::set<int> digits{7};
  constexpr int Times = 2;
  // The number must match exactly: 1 appears three times and 3 once, so only 2 is left. The 7 from
  // before is gone, as the set is replaced.
  Helper::FillNotesThatAppearXTimes(digits, notesOfCells, Times);
  EXPECT_THAT(digits, ElementsAre(2));
}

TEST(SmartHintHelper, AddsTheDigitsOfAMaskToASet) {
  std::set<int> digits{2};
  // Here the old content stays, in contrast to FillNotesThatAppearXTimes.
  Helper::FillSetNumbersInMask(digits, NoteBits(1, 3), Helper::AllDigits());
  EXPECT_THAT(digits, ElementsAre(1, 2, 3));
}

TEST(SmartHintHelper, FindsCellsInTheRowAndColumnOfACell) {
  std::vector<int> row{5};
  std::vector<int> column{5};
  constexpr int ExcludedCell = 0;
  // Both lists lose their old 5. Cell 22 is at x 4 and y 2, so it belongs to neither, and cell 0
  // is left out although it lies in both lines.
  Helper::FillCellsIndexWithCoord(row, column, std::vector{0, 4, 9, 18, 22}, {0, 0}, ExcludedCell);
  EXPECT_THAT(row, ElementsAre(4));
  EXPECT_THAT(column, ElementsAre(9, 18));
}

TEST(SmartHintHelper, IntersectionHasNoRepetitions) {
  EXPECT_THAT(Helper::GetIntersection(std::vector{3, 3, 5}, std::vector{5, 3}), ElementsAre(3, 5));
}

TEST(SmartHintHelper, CalculatesWithMasksOfDigits) {
  constexpr int FourDigits = NoteBits(1, 2, 3, 4), TwoOfThem = NoteBits(2, 4), InvalidMask = -1;
  // Removing 9, which the mask doesn't have, must change nothing; a toggle would add it.
  EXPECT_EQ(Helper::RemoveEdits(FourDigits, std::vector{1, 3, 9}), TwoOfThem);
  // The result follows the order of the list, not of the bits.
  EXPECT_THAT(Helper::GetNumbersInMask(FourDigits, std::vector{4, 9, 1}), ElementsAre(4, 1));
  EXPECT_TRUE(Helper::MaskContainsMask(FourDigits, TwoOfThem));
  EXPECT_FALSE(Helper::MaskContainsMask(TwoOfThem, FourDigits));
  EXPECT_TRUE(Helper::FirstMaskHasExtraItemsFromSecond(FourDigits, TwoOfThem));
  EXPECT_FALSE(Helper::FirstMaskHasExtraItemsFromSecond(TwoOfThem, FourDigits));
  // All bits of -1 are set, yet a negative mask counts as having none.
  EXPECT_EQ(Helper::GetBitsCount(InvalidMask), 0);
  for (int digit = 1; digit <= 9; ++digit) EXPECT_EQ(Helper::GetBitHiBitNum(NoteBits(digit)), digit);
}

}  // namespace
}  // namespace game
