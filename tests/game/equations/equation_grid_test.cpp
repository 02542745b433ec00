#include "game/equations/equation_grid.h"

#include <gmock/gmock.h>

namespace game {
namespace {

// The seed for the order of the tiles, followed by the cell of each tile, or -1 if the tile hasn't been
// placed.
using SavedTiles = std::vector<std::int16_t>;
constexpr std::int16_t OriginalOrder = 0;

// Creates a grid from equations in ordinary notation, with "." for a hole. `tiles` are the number tiles,
// separated by spaces.
GridText CreateGrid(const std::vector<std::string>& rows, const std::string& tiles, int size) {
  constexpr bool SkipsLineBreaks = true;
  std::u16string field, clues;
  for (const std::string& row : rows) {
    // Parse the row as if it were a list of tiles. This converts it to UTF-16.
    field += GridText::FromCustomCode("A," + TranslateToGridText(row, SkipsLineBreaks) + ",B")->Clues;
    const std::size_t startedRows = (field.size() + size - 1) / size;
    field.resize(startedRows * size, u' ');
  }
  field.resize(size * size, u' ');
  for (const char character : TranslateToGridText(tiles, SkipsLineBreaks))
    if (character != ' ') clues += character;
  return {field, clues, size};
}

TEST(EquationGrid, CalculatesFromLeftToRightWithoutRounding) {
  const std::pair<std::string, bool> equations[] = {{"3+4*2=14", true}, {"3+4*2=11", false}, {"7/2=3", false},
                                                    {"7/2*2=7", true},  {"150-8=142", true}, {"4/0=0", false},
                                                    {"3+.=3", false}};
  for (const auto& [equation, isTrue] : equations)
    EXPECT_EQ(EquationGrid(CreateGrid({equation}, "", 7), {}).CalculateEquations(), isTrue) << equation;
}

TEST(EquationGrid, WrongEquationMarksItsHolesEvenIfTheyAreAlsoInARightOne) {
  using enum Correctness;
  constexpr int SharedHole = 0, PlusSign = 1, RowResult = 4, ColumnOperand = 10, ColumnHole = 20;
  constexpr int TileWith3 = 0, TileWith7 = 1, TileWith6 = 2;
  // The row is "3 + 2 = 5" and the column "3 * 2 = 6". Both start in the same hole.
  EquationGrid grid(CreateGrid({".+2=5", "*", "2", "=", "."}, "3 7 6", 5), SavedTiles{OriginalOrder});
  const auto checkCells = [&] {
    grid.CalculateEquations();
    std::vector<Correctness> marks;
    for (const int cell : {SharedHole, PlusSign, RowResult, ColumnOperand, ColumnHole})
      marks.push_back(grid.Correct(cell));
    return marks;
  };
  grid.PlaceTile(TileWith3, SharedHole);
  EXPECT_EQ(checkCells(), (std::vector{Right, Right, Right, Neutral, Neutral}));
  grid.PlaceTile(TileWith7, ColumnHole);
  EXPECT_EQ(checkCells(), (std::vector{Wrong, Right, Right, Neutral, Wrong}));
  EXPECT_EQ(grid.PlaceTile(TileWith6, ColumnHole), TileWith7) << "returns the replaced tile";
  EXPECT_TRUE(grid.CalculateEquations());
  EXPECT_EQ(grid.GetSavedData(), (SavedTiles{OriginalOrder, SharedHole, -1, ColumnHole}));
}

TEST(EquationGrid, IgnoresSavedTilesThatDoNotFitTheGrid) {
  const GridText grid = CreateGrid({".+2=."}, "3 5", 5);
  struct Case {
    const char* name;
    SavedTiles saved, loaded;
  };
  const Case cases[] = {
      {"valid", {0, 4, 0}, {0, 4, 0}},
      {"a tile is missing", {0, 4}, {0, -1, -1}},
      {"not a hole", {0, 2, 1}, {0, -1, -1}},
      {"outside the grid", {0, 25, -7}, {0, -1, -1}},
      {"two tiles in one hole", {0, 4, 4}, {0, -1, 4}},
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
  EXPECT_EQ(TranslateToGridText("10+5=15\n6/2*1", SkipsLineBreaks), "K+F=PG÷C×B");
}

TEST(GridText, CustomCodeContainsTheGridTheTilesAndTheSize) {
  EXPECT_EQ(GridText::FromCustomCode("B×. ,C,C"), (GridText{.Field = u"B×. ", .Clues = u"C", .Size = 2}));
  for (const char* invalidCode : {"", "A,B", "A,,B", "A,B,B,B", "A,B,@", "AB,B,B"})
    EXPECT_FALSE(GridText::FromCustomCode(invalidCode)) << invalidCode;
}

}  // namespace
}  // namespace game
