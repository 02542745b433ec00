// Solves a level like a person, with the techniques that the game's hints explain. These determine the
// level's difficulty.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/hints/step_solver.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// The names of the counted steps, sorted from easy to hard. If only one cell can contain a digit, the step is
// called `last_remaining_cell` for a box, and `last_remaining_cell_line` for a row or column.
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

  // Solve a classic level like a player who knows all the patterns in patterns.h. In a trial (called `bowman`
  // in the hints), the player assumes a digit and looks for a contradiction.
  bool NeedsOneWingAtMost(const Level& level);
  bool NeedsNoTrial(const Level& level);

 private:
  void StartLevel(const Level& level);
  bool SolveWith(std::span<const game::HintSolution> techniques);
  bool CountAndApplyStep(const game::SmartHintSolution& step, Grade& grade);
  bool IsSolved();

  game::StepSolver _solver;
};

}  // namespace make_levels
