#include "game/equations/equation_grid.h"

#include <gmock/gmock.h>

#include "base/text.h"

namespace game {
namespace {

// The seed for the order of the tiles, followed by the cell of each tile, or -1 if the tile hasn't been
// placed.
using SavedTiles = std::vector<std::int16_t>;
constexpr std::int16_t OriginalOrder = 0, NotPlaced = -1;

std::u16string ToGridCharacters(const std::string& equation) {
  constexpr bool SkipsLineBreaks = true;
  return base::ToUtf16(ConvertEquationToGridText(equation, SkipsLineBreaks));
}

// Creates a grid from equations in ordinary notation, with "." for a hole. `tileNumbers` are the numbers on
// the tiles, separated by spaces.
GridText CreateGrid(const std::vector<std::string>& rows, const std::string& tileNumbers, std::size_t size) {
  std::u16string field;
  for (const std::string& row : rows) {
    std::u16string cells = ToGridCharacters(row);
    cells.resize(size, GridChar::Nothing);
    field += cells;
  }
  field.resize(size * size, GridChar::Nothing);
  std::u16string tiles = ToGridCharacters(tileNumbers);
  std::erase(tiles, u' ');
  return {field, tiles, static_cast<int>(size)};
}

TEST(EquationGrid, CalculatesFromLeftToRightWithoutRounding) {
  const std::pair<std::string, bool> equations[] = {{"3+4*2=14", true}, {"3+4*2=11", false}, {"7/2=3", false},
                                                    {"7/2*2=7", true},  {"150-8=142", true}, {"4/0=0", false},
                                                    {"3+.=3", false}};
  for (const auto& [equation, isTrue] : equations)
    EXPECT_EQ(EquationGrid(CreateGrid({equation}, "", 7), {}).CalculateEquations(), isTrue) << equation;
}

// Checks all equations and lists the marks of all cells: R for right, W for wrong, "." for neutral.
std::string CalculateMarks(EquationGrid& grid) {
  grid.CalculateEquations();
  std::string marks;
  for (int cell = 0; cell < grid.CellCount(); ++cell) {
    const bool isNewRow = cell > 0 && cell % grid.Size() == 0;
    if (isNewRow) marks += ' ';
    const Correctness mark = grid.Correct(cell);
    if (mark == Correctness::Neutral)
      marks += '.';
    else
      marks += mark == Correctness::Right ? 'R' : 'W';
  }
  return marks;
}

class CrossingEquations : public testing::Test {
 protected:
  // The row is "3 + 2 = 5" and the column "3 * 2 = 6". Both start in the same hole.
  static constexpr int SharedHole = 0, ColumnHole = 20;
  static constexpr int TileWith3 = 0, TileWith7 = 1, TileWith6 = 2;
  EquationGrid grid{CreateGrid({".+2=5", "*", "2", "=", "."}, "3 7 6", 5), SavedTiles{OriginalOrder}};
};

TEST_F(CrossingEquations, WrongOneMarksItsHolesEvenIfTheyAreAlsoInARightOne) {
  grid.PlaceTile(TileWith3, SharedHole);
  EXPECT_EQ(CalculateMarks(grid), "RRRRR ..... ..... ..... .....");
  grid.PlaceTile(TileWith7, ColumnHole);
  EXPECT_EQ(CalculateMarks(grid), "WRRRR ..... ..... ..... W....");
}

TEST_F(CrossingEquations, AreSolvedAfterTheWrongTileWasReplaced) {
  grid.PlaceTile(TileWith3, SharedHole);
  grid.PlaceTile(TileWith7, ColumnHole);
  EXPECT_FALSE(grid.CalculateEquations());
  const int replacedTile = grid.PlaceTile(TileWith6, ColumnHole);
  EXPECT_EQ(replacedTile, TileWith7);
  EXPECT_TRUE(grid.CalculateEquations());
  EXPECT_EQ(grid.GetSavedData(), (SavedTiles{OriginalOrder, SharedHole, NotPlaced, ColumnHole}));
}

TEST(EquationGrid, IgnoresSavedTilesThatDoNotFitTheGrid) {
  const GridText grid = CreateGrid({".+2=."}, "3 5", 5);
  constexpr std::int16_t FirstHole = 0, PlusSign = 1, GivenNumber = 2, LastHole = 4;
  const SavedTiles noTileIsPlaced{OriginalOrder, NotPlaced, NotPlaced};
  struct Case {
    const char* name;
    SavedTiles saved, loaded;
  };
  const Case cases[] = {
      {"valid", {OriginalOrder, LastHole, FirstHole}, {OriginalOrder, LastHole, FirstHole}},
      {"a tile is missing", {OriginalOrder, LastHole}, noTileIsPlaced},
      {"not a hole", {OriginalOrder, GivenNumber, PlusSign}, noTileIsPlaced},
      {"outside the grid", {OriginalOrder, 25, -7}, noTileIsPlaced},
      {"two tiles in one hole", {OriginalOrder, LastHole, LastHole}, {OriginalOrder, NotPlaced, LastHole}},
  };
  for (const auto& [name, saved, loaded] : cases)
    EXPECT_EQ(EquationGrid(grid, saved).GetSavedData(), loaded) << name;
}

// With the seed 1, the random numbers are 0, 0, 0, 1 and 1.
TEST(EquationGrid, SavedSeedDeterminesTheOrderOfTheTiles) {
  constexpr std::int16_t Seed = 1;
  const EquationGrid grid(CreateGrid({"."}, "1 2 3 4 5", 5), SavedTiles{Seed});
  std::u16string tiles;
  for (int tile = 0; tile < grid.TileCount(); ++tile) tiles += grid.Tile(tile);
  EXPECT_EQ(tiles, u"EFBCD");
}

TEST(GridText, ConvertsEquationsToTheCharactersOfAGrid) {
  constexpr bool SkipsLineBreaks = true;
  EXPECT_EQ(ConvertEquationToGridText("10+5=15\n6/2*1", SkipsLineBreaks), "K+F=PG÷C×B");
}

TEST(GridText, CustomCodeContainsTheGridTheTilesAndTheSize) {
  EXPECT_EQ(GridText::FromCustomCode("B×. ,C,C"), (GridText{.Field = u"B×. ", .Clues = u"C", .Size = 2}));
  for (const char* invalidCode : {"", "A,B", "A,,B", "A,B,B,B", "A,B,@", "AB,B,B"})
    EXPECT_FALSE(GridText::FromCustomCode(invalidCode)) << invalidCode;
}

}  // namespace
}  // namespace game
