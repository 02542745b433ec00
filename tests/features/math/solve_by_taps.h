// Solves math puzzles by tapping. A test program that includes this file must link `tools_make-levels`.
#pragma once

#include "base/text.h"
#include "core/services/project_context.h"
#include "features/math/screens/math_puzzle_window.h"
#include "tests/support/scenario.h"
#include "tools/make-levels/math_levels.h"
#include "ui/windows/windows_manager.h"

namespace test {

using make_levels::FindTilesForHoles;

// Starts a math puzzle from the open difficulty sheet and plays until the win screen. Skips the tutorial by
// marking it as completed.
inline void WinMathPuzzle(Scenario& scenario) {
  auto& store = core::ProjectContext::Get<core::IDataProvider>();
  const int nextLevel = 1, indexInLevelList = 0;
  store.SetValue("mplvl", nextLevel);
  store.SetValue("mpseqlvl", indexInLevelList);
  scenario.Tap("math_puzzle");
  const auto isPuzzleReady = [&] {
    return scenario.Screen() == "math_start" && scenario.CanTap("header/back");
  };
  scenario.WaitUntil("the puzzle", isPuzzleReady);
  auto* window = core::ProjectContext::Get<ui::WindowsManager>().GetTop();
  const auto& grid = dynamic_cast<math::MathPuzzleWindowViewController&>(*window).Grid().Model();
  const std::vector<int> tiles = FindTilesForHoles(grid);
  for (std::size_t hole = 0; hole < tiles.size(); ++hole) {
    scenario.Wait(0.7);
    scenario.Do(base::Format("drop tile_{0} hole_{1}", tiles[hole], hole));
  }
  // Don't look for popups before the puzzle has ended, because this could tap the back button.
  scenario.WaitUntil("the end of the puzzle", [&] { return scenario.Screen() != "math_start"; });
  scenario.GetTo("st_win");
}

}  // namespace test
