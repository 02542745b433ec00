#include "game/equations/equation_grid.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using Saved = std::vector<std::int16_t>;

// Creates a grid from equations in ordinary notation, with "." for an empty cell. `tiles` are the number
// tiles, separated by spaces.
GridText Written(const std::vector<std::string>& rows, const std::string& tiles, int size) {
  std::u16string field, clues;
  for (const std::string& row : rows) {
    field += GridText::FromCustomCode("A," + TranslateToGridText(row, true) + ",B")->Clues;
    field.resize((field.size() + size - 1) / size * size, u' ');
  }
  field.resize(size * size, u' ');
  for (const char c : TranslateToGridText(tiles, true))
    if (c != ' ') clues += c;
  return {field, clues, size};
}

TEST(EquationGrid, ReadsFromLeftToRightWithoutRounding) {
  for (const auto& [equation, holds] : {std::pair{"3+4*2=14", true},
                                        {"3+4*2=11", false},
                                        {"7/2=3", false},
                                        {"7/2*2=7", true},
                                        {"150-8=142", true},
                                        {"4/0=0", false},
                                        {"3+.=3", false}})
    EXPECT_EQ(EquationGrid(Written({equation}, "", 7), {}).CalculateEquations(), holds) << equation;
}

TEST(EquationGrid, AWrongEquationMarksOnlyItsTilesAndBeatsARightOne) {
  using enum Correctness;
  EquationGrid grid(Written({".+2=5", "*", "2", "=", "."}, "3 7 6", 5), Saved{0});
  const auto marks = [&] {
    grid.CalculateEquations();
    return std::vector{grid.Correct(0), grid.Correct(1), grid.Correct(4), grid.Correct(10), grid.Correct(20)};
  };
  grid.PlaceTile(0, 0);
  EXPECT_EQ(marks(), (std::vector{Right, Right, Right, Neutral, Neutral}));
  grid.PlaceTile(1, 20);
  EXPECT_EQ(marks(), (std::vector{Wrong, Right, Right, Neutral, Wrong}));
  EXPECT_EQ(grid.PlaceTile(2, 20), 1);
  EXPECT_TRUE(grid.CalculateEquations());
  EXPECT_EQ(grid.GetSavedData(), (Saved{0, 0, -1, 20}));
}

TEST(EquationGrid, TakesFromASaveOnlyWhatFits) {
  const GridText text = Written({".+2=."}, "3 5", 5);
  for (const auto& [saved, kept] : {std::pair{Saved{0, 4, 0}, Saved{0, 4, 0}},
                                    {{0, 4}, {0, -1, -1}},
                                    {{0, 2, 1}, {0, -1, -1}},
                                    {{0, 25, -7}, {0, -1, -1}},
                                    {{0, 4, 4}, {0, -1, 4}}})
    EXPECT_EQ(EquationGrid(text, saved).GetSavedData(), kept);
}

// With the seed 1, the random numbers are 0, 0, 0, 1 and 1.
TEST(EquationGrid, OrdersTheBankByTheSavedSeed) {
  const EquationGrid grid(Written({"."}, "1 2 3 4 5", 5), Saved{1});
  std::u16string bank;
  for (int tile = 0; tile < grid.TileCount(); ++tile) bank += grid.Tile(tile);
  EXPECT_EQ(bank, u"EFBCD");
}

TEST(GridText, ACustomCodeHasThreePartsThatFit) {
  EXPECT_EQ(TranslateToGridText("10+5=15\n6/2*1", true), "K+F=PG÷C×B");
  EXPECT_EQ(GridText::FromCustomCode("B×. ,C,C"), (GridText{u"B×. ", u"C", 2}));
  for (const char* bad : {"", "A,B", "A,,B", "A,B,B,B", "A,B,@", "AB,B,B"})
    EXPECT_FALSE(GridText::FromCustomCode(bad)) << bad;
}

}  // namespace
}  // namespace game
