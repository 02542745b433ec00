// Solves math puzzles for stories. A test program that includes this links tools_make-levels.
#pragma once

#include "base/text.h"
#include "core/services/project_context.h"
#include "features/math/screens/math_puzzle_window.h"
#include "tests/support/story.h"
#include "tools/make-levels/math_levels.h"
#include "ui/windows/windows_manager.h"

namespace test {

// The tile for each hole, by the search that proves the levels.
inline std::vector<int> TilesForHoles(const game::EquationGrid& grid) {
  game::GridText text{.Size = grid.Size()};
  for (int cell = 0; cell < grid.CellCount(); ++cell) text.Field += grid.CharacterOf(cell);
  for (int tile = 0; tile < grid.TileCount(); ++tile) text.Clues += grid.Tile(tile);
  std::vector<int> tiles;
  const std::vector<int> numbers = make_levels::SolveEquations(text).value();
  for (const int number : numbers) {
    tiles.push_back(static_cast<int>(text.Clues.find(game::GridChar::Of(number))));
    text.Clues[tiles.back()] = 0;
  }
  return tiles;
}

// From the open difficulty sheet to the win screen, as a player who is past the tutorial.
inline void WinMathPuzzle(Story& story) {
  auto& store = core::ProjectContext::Get<core::IDataProvider>();
  store.SetValue("mplvl", 1);
  store.SetValue("mpseqlvl", 0);
  story.Tap("math_puzzle");
  story.WaitUntil("the puzzle",
                  [&] { return story.Screen() == "math_start" && story.CanTap("header/back"); });
  auto* window = core::ProjectContext::Get<ui::WindowsManager>().GetTop();
  const auto& grid = dynamic_cast<math::MathPuzzleWindowViewController&>(*window).Grid().Model();
  for (int hole = 0; const int tile : TilesForHoles(grid)) {
    story.Wait(0.7);
    story.Do(base::Format("drop tile_{0} hole_{1}", tile, hole++));
  }
  story.GetTo("st_win");
}

}  // namespace test
