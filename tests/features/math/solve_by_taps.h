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
  store.SetValue("mplvl", 1);
  store.SetValue("mpseqlvl", 0);
  scenario.Tap("math_puzzle");
  scenario.WaitUntil("the puzzle",
                     [&] { return scenario.Screen() == "math_start" && scenario.CanTap("header/back"); });
  auto* window = core::ProjectContext::Get<ui::WindowsManager>().GetTop();
  const auto& grid = dynamic_cast<math::MathPuzzleWindowViewController&>(*window).Grid().Model();
  for (int hole = 0; const int tile : FindTilesForHoles(grid)) {
    scenario.Wait(0.7);
    scenario.Do(base::Format("drop tile_{0} hole_{1}", tile, hole++));
  }
  scenario.GetTo("st_win");
}

}  // namespace test
