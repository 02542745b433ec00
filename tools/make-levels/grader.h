// Solves a level like a person, with the techniques that the game's hints explain. In killer levels, the sums
// of the cages are used as well. The steps that were needed determine the level's difficulty.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/hints/step_solver.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// The names of the solving steps that are counted in Grade::steps, in the same order. The step
// `last_remaining_cell` means that a digit fits into only one cell of a box. For a row or column, this step
// is called `last_remaining_cell_line`.
std::span<const std::string_view> ClassicSteps();
std::span<const std::string_view> KillerSteps();

struct Grade {
  // Undefined if the hints can't explain every step.
  base::LevelDifficulty difficulty = base::LevelDifficulty::Undefined;
  std::vector<int> steps;  // how often each step was needed
};

// Grades levels. Each thread needs its own object.
class Grader {
 public:
  // Called before each step. The type `free_cell` means that no technique applies, which ends the grading.
  using StepHandler = std::function<void(const game::SmartHintSolution& step, const game::HintBoard& board)>;

  Grade GradeClassic(const Level& level, const StepHandler& onStep = {});
  Grade GradeKiller(const Level& level);

  // These functions check which techniques are necessary to solve a classic level. They assume that the
  // player knows the techniques from the game's hints, and also the patterns in patterns.h. "Wings" are
  // x-wings and y-wings. In a "trial" (`bowman` in the hints), the player assumes a digit and looks for a
  // contradiction.
  bool NeedsOneWingAtMost(const Level& level);
  bool NeedsTrial(const Level& level);

 private:
  void StartLevel(const Level& level);
  bool SolveWith(std::span<const game::HintSolution> techniques);
  bool CountAndApplyStep(const game::SmartHintSolution& step, Grade& grade);
  bool IsSolved();

  game::StepSolver _solver;
};

}  // namespace make_levels
