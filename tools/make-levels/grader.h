// Solves a level like a person, with the techniques that the game's hints explain, and counts the steps. The
// techniques that were needed determine the level's difficulty.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/hints/step_solver.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// The names of the counted steps. The classic steps are sorted from easy to hard and named like the hints.
// Killer levels add two steps for their cages. `last_remaining_cell_line` means that only one cell of a row
// or column can contain a digit. If that is true for a box, the step is `last_remaining_cell`.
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
  // Called before each step. If no technique applies, the step has the type `free_cell` and the grading ends.
  using SeeStep = std::function<void(const game::SmartHintSolution& step, const game::HintBoard& board)>;

  Grade GradeClassic(const Level& level, const SeeStep& seeStep = {});
  Grade GradeKiller(const Level& level);

  // NeedsOneWingAtMost and NeedsNoTrial solve a classic level like a player who knows all the patterns in
  // patterns.h. A trial assumes a digit and follows the consequences until they contradict each other. The
  // hints call it `bowman`.
  bool NeedsOneWingAtMost(const Level& level);
  bool NeedsNoTrial(const Level& level);

 private:
  void Start(const Level& level);
  bool SolveWith(std::span<const game::HintSolution> techniques);
  bool Take(const game::SmartHintSolution& step, Grade& grade);
  bool IsSolved();

  game::StepSolver _solver;
};

}  // namespace make_levels
