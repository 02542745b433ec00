// Solves a level like a person, with the techniques that the game's hints explain, and counts the steps. The
// difficulty of the level follows from the techniques that were needed.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/hints/step_solver.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// The names of the counted steps. The classic ones are sorted from easy to hard and have the names of the
// hints. Killer levels add two steps for their cages. `last_remaining_cell_line` is a last remaining cell
// that can only be found in a row or column, not in a box.
std::span<const std::string_view> ClassicSteps();
std::span<const std::string_view> KillerSteps();

struct Grade {
  // Undefined if the hints can't explain every step.
  base::LevelDifficulty difficulty = base::LevelDifficulty::Undefined;
  std::vector<int> steps;  // how often each step was needed
};

// Use a separate object for each thread.
class Grader {
 public:
  // Called before each step. A step of type `free_cell` means that no technique applies, and ends the
  // grading.
  using SeeStep = std::function<void(const game::SmartHintSolution& step, const game::HintBoard& board)>;

  Grade GradeClassic(const Level& level, const SeeStep& seeStep = {});
  Grade GradeKiller(const Level& level);

  // These two solve a classic level like a player who knows all of patterns.h. A trial assumes a digit and
  // follows the consequences until they contradict each other. The hints call it `bowman`.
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
