// Solves a level as a person does, with the searches that find the hints of the game, and counts what it
// takes. The hardest of it is the level's difficulty.
#pragma once

#include <functional>
#include <span>
#include <string_view>
#include <vector>

#include "base/terms/game_terms.h"
#include "game/hints/step_solver.h"
#include "tools/make-levels/level.h"

namespace make_levels {

// The techniques by the hints' own names, from the easiest to the hardest; killer boards add what their
// cages say. `last_remaining_cell_line` is a last remaining cell that only a row or column shows, no box.
std::span<const std::string_view> ClassicSteps();
std::span<const std::string_view> KillerSteps();

struct Grade {
  // Undefined when the hints cannot explain every step.
  base::LevelDifficulty difficulty = base::LevelDifficulty::Undefined;
  std::vector<int> steps;  // how often each was taken
};

// One a thread.
class Grader {
 public:
  // Sees each step before it is taken; `free_cell` is the one that no technique explains.
  using SeeStep = std::function<void(const game::SmartHintSolution& step, const game::HintBoard& board)>;

  Grade GradeClassic(const Level& level, const SeeStep& seeStep = {});
  Grade GradeKiller(const Level& level);

  // A second look at a classic level, by a player who knows patterns.h.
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
