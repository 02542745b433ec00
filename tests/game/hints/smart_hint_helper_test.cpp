#include "game/hints/smart_hint_helper.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;
using Helper = SmartHintHelper;

// Returns a board in which each cell contains its own index.
std::vector<int> Numbered() {
  return Helper::GetPieceByIdAndType({}, 0, ZoneType::ALL, true);
}

TEST(SmartHintHelper, KnowsTheOrderOfEachPiece) {
  const std::vector<int> cells = Numbered();
  for (bool indexes : {true, false}) {
    EXPECT_THAT(Helper::GetBoxByIndex(cells, 4, indexes), ElementsAre(30, 31, 32, 39, 40, 41, 48, 49, 50));
    EXPECT_EQ(Helper::GetBoxByIndex(cells, 9, indexes), Helper::GetBoxByIndex(cells, 0, indexes));
    EXPECT_THAT(Helper::GetPieceByCellAndType(cells, {4, 7}, ZoneType::ROW, indexes),
                ElementsAre(63, 64, 65, 66, 67, 68, 69, 70, 71));
    EXPECT_THAT(Helper::GetPieceByCellAndType(cells, {4, 7}, ZoneType::COL, indexes),
                ElementsAre(4, 13, 22, 31, 40, 49, 58, 67, 76));
    EXPECT_THAT(Helper::GetPieceByCellAndType(cells, {4, 7}, ZoneType::CELL, indexes), ElementsAre(67));
    EXPECT_THAT(Helper::GetPieceByCellAndType(cells, {4, 7}, ZoneType::NONE, indexes), IsEmpty());
  }
  EXPECT_THAT(Helper::GetAllRelatedCells({0, 0}),
              ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 18, 19, 20, 27, 36, 45, 54, 63, 72));
  EXPECT_EQ(Helper::IndexToCoord(9), (CellPosition{0, 1}));
  for (int cell = 0; cell < 81; ++cell) {
    const auto [x, y] = Helper::IndexToCoord(cell);
    EXPECT_EQ(Helper::GetBoxIdQuick(x, y), Helper::GetBoxId(x, y));
  }
  EXPECT_EQ(Helper::GetBoxIdQuick(7, 4), 5);
}

TEST(SmartHintHelper, TellsWhetherCellsShareAPiece) {
  const CellPosition cell{4, 4};
  struct {
    CellPosition other;
    bool cell, box, row, column;
  } cases[] = {{{4, 4}, true, true, true, true},
               {{3, 5}, false, true, false, false},
               {{0, 4}, false, false, true, false},
               {{4, 0}, false, false, false, true}};
  for (const auto& test : cases) {
    EXPECT_EQ(Helper::IsCellsInSamePiece(cell, test.other, ZoneType::CELL), test.cell);
    EXPECT_EQ(Helper::IsCellsInSamePiece(cell, test.other, ZoneType::BOX), test.box);
    EXPECT_EQ(Helper::IsCellsInSamePiece(cell, test.other, ZoneType::ROW), test.row);
    EXPECT_EQ(Helper::IsCellsInSamePiece(cell, test.other, ZoneType::COL), test.column);
    EXPECT_TRUE(Helper::IsCellsInSamePiece(cell, test.other, ZoneType::ALL));
    EXPECT_FALSE(Helper::IsCellsInSamePiece(cell, test.other, ZoneType::NONE));
  }
}

TEST(SmartHintHelper, FindsNeighboursByWhatTheyHold) {
  std::vector<int> cells(81);
  cells[1] = cells[9] = 5;  // neighbours of cell 0, unlike cell 40
  cells[40] = 5;
  cells[72] = 7;
  EXPECT_EQ(Helper::GetCellsInRowColBox(0, cells, false, false).size(), 20u);
  EXPECT_THAT(Helper::GetCellsInRowColBox(0, cells, true, false),
              ElementsAre(CellPosition{1, 0}, CellPosition{0, 1}, CellPosition{0, 8}));
  EXPECT_THAT(Helper::GetCellsInRowColBox(0, cells, false, true),
              ElementsAre(CellPosition{1, 0}, CellPosition{0, 8}));
  EXPECT_THAT(Helper::GetCellsWithNum(cells, 5, 9), ElementsAre(1, 40));
  EXPECT_THAT(Helper::GetCellsWithNum(cells, 0, -1), IsEmpty());
}

TEST(SmartHintHelper, SortsAndCountsNotes) {
  const std::vector<int> digits = Helper::AllDigits();
  // The notes of four cells: 1 and 2 in the first, 1 and 3 in the second, 1 in the third (written by a hint),
  // and 2 in the fourth.
  const std::vector<int> notes{0b110, 0b1010, 0b10 | 1 << 10, 0b100};
  const std::vector<int> indexes{3, 2, 1, 0};
  EXPECT_THAT(Helper::GetIndexesWithEdit(indexes, notes, 1), ElementsAre(2, 1, 0));
  EXPECT_THAT(Helper::GetIndexesWithCount(indexes, notes, 1, digits), ElementsAre(3, 2));
  EXPECT_THAT(Helper::GetCellIndexForEachEdit(notes, ~(1 << 10), std::vector{2, 9}),
              ElementsAre(Pair(2, ElementsAre(0, 3)), Pair(9, IsEmpty())));
  std::set<int> found{7};
  Helper::FillNotesThatAppearXTimes(found, notes, 2);
  EXPECT_THAT(found, ElementsAre(2));
  Helper::FillSetNumbersInMask(found, notes[1], digits);
  EXPECT_THAT(found, ElementsAre(1, 2, 3));

  std::vector<int> row{5};
  std::vector<int> column{5};
  Helper::FillCellsIndexWithCoord(row, column, std::vector{0, 4, 9, 18, 22}, {0, 0}, 0);
  EXPECT_THAT(row, ElementsAre(4));
  EXPECT_THAT(column, ElementsAre(9, 18));
  EXPECT_THAT(Helper::GetIntersection(std::vector{3, 3, 5}, std::vector{5, 3}), ElementsAre(3, 5));
}

TEST(SmartHintHelper, ReadsMasks) {
  EXPECT_EQ(Helper::RemoveEdits(0b11110, std::vector{1, 3, 9}), 0b10100);
  EXPECT_THAT(Helper::GetNumbersInMask(0b11110, std::vector{4, 9, 1}), ElementsAre(4, 1));
  EXPECT_TRUE(Helper::MaskContainsMask(0b1110, 0b110));
  EXPECT_FALSE(Helper::MaskContainsMask(0b110, 0b1110));
  EXPECT_TRUE(Helper::FirstMaskHasExtraItemsFromSecond(0b1110, 0b110));
  EXPECT_FALSE(Helper::FirstMaskHasExtraItemsFromSecond(0b110, 0b1110));
  EXPECT_EQ(Helper::GetBitsCount(-1), 0);
  for (int digit = 1; digit <= 9; ++digit) EXPECT_EQ(Helper::GetBitHiBitNum(1 << digit), digit);
}

}  // namespace
}  // namespace game
