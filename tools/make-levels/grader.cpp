#include "tools/make-levels/grader.h"

#include <algorithm>
#include <array>
#include <bit>
#include <numeric>

#include "tools/make-levels/patterns.h"
#include "tools/make-levels/rules_solver.h"

namespace make_levels {
namespace {

using base::LevelDifficulty;
using game::HintSolution;

constexpr std::array<std::string_view, 20> Steps{
    "last_free_cell",
    "last_remaining_cell",
    "last_remaining_cell_line",
    "last_possible_number",
    "obvious_singles",
    "hidden_singles",
    "obvious_pairs",
    "obvious_triples",
    "hidden_pairs",
    "hidden_triples",
    "pointing_pairs",
    "pointing_triples",
    "box_line_reduction_pairs",
    "box_line_reduction_triples",
    "x_wing",
    "y_wing",
    "swordfish",
    "bowman",
    "cage_sum",
    "rule_of_45",
};
enum Step {
  LastRemainingCellLine = 2,
  HiddenSingles = 5,
  ObviousPairs = 6,
  BoxLineReductionTriples = 13,
  XWing = 14,
  YWing = 15,
  Swordfish = 16,
  Bowman = 17,
  CageSum = 18,
  RuleOf45 = 19,
};

int StepOf(const game::SmartHintSolution& hint) {
  if (hint.Type == HintSolution::last_remaining_cell && hint.Zone != game::ZoneType::BOX)
    return LastRemainingCellLine;
  return static_cast<int>(std::ranges::find(Steps, ToString(hint.Type)) - Steps.begin());
}

int Count(std::span<const int> steps, Step from, Step to) {
  return std::accumulate(steps.begin() + from, steps.begin() + to + 1, 0);
}

LevelDifficulty ClassicDifficulty(std::span<const int> steps) {
  const int wings = Count(steps, XWing, YWing);
  if (steps[Bowman]) return steps[Bowman] > 1 ? LevelDifficulty::Legend : LevelDifficulty::Extreme;
  if (steps[Swordfish] || wings > 1) return LevelDifficulty::Evil;
  if (wings) return LevelDifficulty::Expert;
  if (Count(steps, ObviousPairs, BoxLineReductionTriples)) return LevelDifficulty::Hard;
  return Count(steps, LastRemainingCellLine, HiddenSingles) ? LevelDifficulty::Medium : LevelDifficulty::Easy;
}

// Determines the difficulty mostly by the number of pairs, triples and intersections. Harder techniques such
// as x-wings are rarely needed, because the cages already rule out so many digits.
LevelDifficulty KillerDifficulty(std::span<const int> steps) {
  const int patterns = Count(steps, ObviousPairs, BoxLineReductionTriples);
  if (patterns >= 13 || steps[Bowman]) return LevelDifficulty::Legend;
  if (patterns >= 10 || Count(steps, XWing, Swordfish)) return LevelDifficulty::Extreme;
  if (patterns >= 7) return LevelDifficulty::Evil;
  if (patterns >= 4) return LevelDifficulty::Expert;
  if (patterns) return LevelDifficulty::Hard;
  return steps[RuleOf45] ? LevelDifficulty::Medium : LevelDifficulty::Easy;
}

std::span<const HintSolution> TechniquesBefore(HintSolution hardest) {
  return {game::AllTechniques.begin(), std::ranges::find(game::AllTechniques, hardest)};
}

// Finds the first sum that rules out some notes, and removes them. Returns false if there is no such sum.
bool NarrowFirst(const std::vector<SumChoices>& sums, game::HintBoard& board) {
  Notes notes;
  for (int cell = 0; cell < 81; ++cell)
    notes[cell] =
        static_cast<DigitSet>(board.cells[cell] ? 1 << board.cells[cell] : board.edits[cell] & AllDigits);
  if (std::ranges::none_of(sums, [&](const SumChoices& sum) { return sum.Narrow(notes); })) return false;
  for (int cell = 0; cell < 81; ++cell)
    if (!board.cells[cell]) board.edits[cell] = notes[cell];
  return true;
}

}  // namespace

std::span<const std::string_view> ClassicSteps() {
  return std::span(Steps).first(CageSum);
}
std::span<const std::string_view> KillerSteps() {
  return Steps;
}

void Grader::Start(const Level& level) {
  std::array<int, 81> solution, givens;
  for (int cell = 0; cell < 81; ++cell) {
    solution[cell] = level.solution[cell];
    givens[cell] = level.isGiven[cell];
  }
  _solver.Start(solution, givens);
}

Grade Grader::GradeClassic(const Level& level, const SeeStep& seeStep) {
  Start(level);
  Grade grade;
  grade.steps.resize(ClassicSteps().size());
  while (const game::SmartHintSolution* step = _solver.FindNextStep()) {
    if (seeStep) seeStep(*step, _solver.Board());
    if (!Take(*step, grade)) return grade;
  }
  if (IsSolved()) grade.difficulty = ClassicDifficulty(grade.steps);
  return grade;
}

Grade Grader::GradeKiller(const Level& level) {
  constexpr std::array Singles{HintSolution::last_free_cell, HintSolution::last_remaining_cell,
                               HintSolution::last_possible_number, HintSolution::obvious_singles,
                               HintSolution::hidden_singles};
  const BoardRules rules = RulesOf(base::GameMode::Killer, level);
  const std::vector<Sum> leftOver = SumsLeftOver(rules);
  const std::vector<SumChoices> cages(rules.sums.begin(), rules.sums.end());
  const std::vector<SumChoices> remainders(leftOver.begin(), leftOver.end());

  Start(level);
  Grade grade;
  grade.steps.resize(KillerSteps().size());
  for (;;) {
    const game::SmartHintSolution* step = _solver.FindNextStep(Singles);
    if (!step && NarrowFirst(cages, _solver.Board())) {
      ++grade.steps[CageSum];
      continue;
    }
    if (!step && NarrowFirst(remainders, _solver.Board())) {
      ++grade.steps[RuleOf45];
      continue;
    }
    if (!step) step = _solver.FindNextStep();
    if (!step) break;
    if (!Take(*step, grade)) return grade;
  }
  if (IsSolved()) grade.difficulty = KillerDifficulty(grade.steps);
  return grade;
}

// Solves the board as far as these techniques allow. Returns true if it is completely solved.
bool Grader::SolveWith(std::span<const HintSolution> techniques) {
  Grade grade{.steps = std::vector<int>(Steps.size())};
  while (const game::SmartHintSolution* step = _solver.FindNextStep(techniques))
    if (!Take(*step, grade)) return false;
  return IsSolved();
}

// Returns true if one wing is enough to solve the level. Uses an x-wing if there is one, otherwise a y-wing.
bool Grader::NeedsOneWingAtMost(const Level& level) {
  Start(level);
  if (SolveWith(TechniquesBefore(HintSolution::x_wing))) return true;
  if (const auto* xWing = _solver.FindNextStep(std::array{HintSolution::x_wing}))
    _solver.ApplyStep(*xWing);
  else
    ClearByYWing(_solver.Board());
  return SolveWith(TechniquesBefore(HintSolution::x_wing));
}

bool Grader::NeedsNoTrial(const Level& level) {
  Start(level);
  while (!SolveWith(TechniquesBefore(HintSolution::bowman)))
    if (!ClearByYWing(_solver.Board()) && !ClearByGroups(_solver.Board())) return false;
  return true;
}

// Counts a step and applies it. Returns false if no technique explains the step. Also returns false after
// more steps than any board can need, which prevents an endless loop.
bool Grader::Take(const game::SmartHintSolution& step, Grade& grade) {
  constexpr int MaxSteps = 81 * 9;
  if (step.Type == HintSolution::free_cell ||
      std::accumulate(grade.steps.begin(), grade.steps.end(), 0) > MaxSteps)
    return false;
  ++grade.steps[StepOf(step)];
  _solver.ApplyStep(step);
  return true;
}

bool Grader::IsSolved() {
  return _solver.Board().cells == _solver.Board().solution;
}

}  // namespace make_levels
