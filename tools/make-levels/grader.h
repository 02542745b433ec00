// Solves a level like a person, with the techniques that the game's hints explain, and counts the steps. The
// techniques determine the level's difficulty.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/hints/step_solver.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// The names of the counted steps. The classic steps have the names of the hints, and are sorted from easy to
// hard. Killer levels have two more steps for their cages. If only one cell of a box can contain a digit, the
// step is called `last_remaining_cell`. For a row or column, it is called `last_remaining_cell_line`.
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
  // Called before each step. If no technique applies, the step has the type `free_cell`, and the grading
  // ends.
  using StepHandler = std::function<void(const game::SmartHintSolution& step, const game::HintBoard& board)>;

  Grade GradeClassic(const Level& level, const StepHandler& onStep = {});
  Grade GradeKiller(const Level& level);

  // These functions solve a classic level like a player who knows all the patterns in patterns.h. In a trial,
  // the player assumes a digit and follows the consequences until they contradict each other. The hints call
  // a trial `bowman`.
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
