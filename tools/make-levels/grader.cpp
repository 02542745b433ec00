/*
 * Plays a level step by step on a hint solver, counts how often each technique was used, and turns
 * the counts into a difficulty. Each grading or check first loads the level with StartLevel, and
 * all later steps change that one board. Killer grading also removes notes through sums, in
 * between the solver's own steps. A level that can't be finished keeps the difficulty Undefined,
 * but the counts up to that point are still returned.
 */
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

// The position of a name is its index in Grade::steps and must match the enum below. The two
// killer steps stay last, because ClassicSteps() cuts them off.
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
  TrialAndError = 17,
  CageSum = 18,
  RuleOf45 = 19,
};

// Looks up a hint by its name. A name that isn't in the list gives 20, one past the last count, so
// CountAndApplyStep turns `free_cell` away first.
int FindStepIndex(const game::SmartHintSolution& hint) {
  if (hint.Type == HintSolution::last_remaining_cell && hint.Zone != game::ZoneType::BOX)
    return LastRemainingCellLine;
  return static_cast<int>(std::ranges::find(Steps, ToString(hint.Type)) - Steps.begin());
}

// Both `first` and `last` are included.
int CountStepsInRange(std::span<const int> stepCounts, Step first, Step last) {
  return std::accumulate(stepCounts.begin() + first, stepCounts.begin() + last + 1, 0);
}

// The tests run from hardest to easiest, and the first match decides. One x-wing and five pairs
// give Expert, while an x-wing and a y-wing give Evil.
LevelDifficulty FindClassicDifficulty(std::span<const int> stepCounts) {
  const int trials = stepCounts[TrialAndError];
  const int wings = CountStepsInRange(stepCounts, XWing, YWing);
  const int pairsAndTriples = CountStepsInRange(stepCounts, ObviousPairs, BoxLineReductionTriples);
  const int harderSingles = CountStepsInRange(stepCounts, LastRemainingCellLine, HiddenSingles);
  if (trials > 1) return LevelDifficulty::Legend;
  if (trials > 0) return LevelDifficulty::Extreme;
  if (stepCounts[Swordfish] > 0 || wings > 1) return LevelDifficulty::Evil;
  if (wings > 0) return LevelDifficulty::Expert;
  if (pairsAndTriples > 0) return LevelDifficulty::Hard;
  return harderSingles > 0 ? LevelDifficulty::Medium : LevelDifficulty::Easy;
}

// Determines the difficulty mostly by the number of pairs, triples and intersections, because harder
// techniques are rarely needed.
LevelDifficulty FindKillerDifficulty(std::span<const int> stepCounts) {
  const int pairsAndTriples = CountStepsInRange(stepCounts, ObviousPairs, BoxLineReductionTriples);
  const int wingsAndSwordfish = CountStepsInRange(stepCounts, XWing, Swordfish);
  // Eight pairs or triples alone give Evil, but a single swordfish raises this to Extreme. Cage
  // sums are counted without affecting the difficulty.
  if (pairsAndTriples >= 13 || stepCounts[TrialAndError] > 0) return LevelDifficulty::Legend;
  if (pairsAndTriples >= 10 || wingsAndSwordfish > 0) return LevelDifficulty::Extreme;
  if (pairsAndTriples >= 7) return LevelDifficulty::Evil;
  if (pairsAndTriples >= 4) return LevelDifficulty::Expert;
  if (pairsAndTriples > 0) return LevelDifficulty::Hard;
  return stepCounts[RuleOf45] > 0 ? LevelDifficulty::Medium : LevelDifficulty::Easy;
}

// Relies on AllTechniques being sorted from easy to hard. `hardest` itself is left out.
std::span<const HintSolution> TechniquesBefore(HintSolution hardest) {
  return {game::AllTechniques.begin(), std::ranges::find(game::AllTechniques, hardest)};
}

// Returns the possible digits of each cell. If a cell is filled, this is only its own digit.
Notes FindPossibleDigits(const game::HintBoard& board) {
  Notes possibleDigits;
  for (int cell = 0; cell < game::GridCells; ++cell) {
    const int placedDigit = board.cells[cell];
    // Here bit 5 stands for the digit 5, so a placed 5 becomes 1 << 5 = 32.
    possibleDigits[cell] =
        static_cast<DigitSet>(placedDigit != 0 ? 1 << placedDigit : board.notes[cell] & AllDigits);
  }
  return possibleDigits;
}

// Finds the first sum that rules out some notes, and removes them. Returns false if there is no such sum.
bool ApplyFirstUsefulSum(const std::vector<SumCombinations>& sums, game::HintBoard& board) {
  // Sums need the digits of filled cells too, so they work on this separate set, and only the
  // notes of empty cells are written back.
  Notes possibleDigits = FindPossibleDigits(board);
  for (const SumCombinations& sum : sums) {
    const bool hasRemovedNotes = sum.RemoveImpossibleNotes(possibleDigits);
    if (!hasRemovedNotes) continue;
    for (int cell = 0; cell < game::GridCells; ++cell) {
      const bool isEmpty = board.cells[cell] == 0;
      if (isEmpty) board.notes[cell] = possibleDigits[cell];
    }
    // Stopping after one sum makes it count as one step and lets the caller try easier techniques
    // again.
    return true;
  }
  return false;
}

}  // namespace

std::span<const std::string_view> ClassicSteps() {
  return std::span(Steps).first(CageSum);
}
std::span<const std::string_view> KillerSteps() {
  return Steps;
}

void Grader::StartLevel(const Level& level) {
  std::array<int, 81> solution, givens;
  for (int cell = 0; cell < 81; ++cell) {
    solution[cell] = level.solution[cell];
    givens[cell] = level.isGiven[cell];
  }
  _solver.Start(solution, givens);
}

Grade Grader::GradeClassic(const Level& level, const StepHandler& onStep) {
  StartLevel(level);
  Grade grade;
  grade.steps.resize(ClassicSteps().size());
  while (const game::SmartHintSolution* step = _solver.FindNextStep()) {
    // The handler sees the board before the step is applied, and it is also told about a final
    // `free_cell`.
    if (onStep) onStep(*step, _solver.Board());
    const bool wasApplied = CountAndApplyStep(*step, grade);
    if (!wasApplied) return grade;
  }
  if (IsSolved()) grade.difficulty = FindClassicDifficulty(grade.steps);
  return grade;
}

Grade Grader::GradeKiller(const Level& level) {
  constexpr std::array Singles{HintSolution::last_free_cell, HintSolution::last_remaining_cell,
                               HintSolution::last_possible_number, HintSolution::obvious_singles,
                               HintSolution::hidden_singles};
  const BoardRules rules = CreateRules(base::GameMode::Killer, level);
  const std::vector<Sum> remainingSums = FindRemainingSums(rules);
  const std::vector<SumCombinations> cageCombinations(rules.sums.begin(), rules.sums.end());
  const std::vector<SumCombinations> remainingCombinations(remainingSums.begin(), remainingSums.end());

  StartLevel(level);
  Grade grade;
  grade.steps.resize(KillerSteps().size());
  // Each success starts again with the singles. Cage sums come next, then the sums from
  // FindRemainingSums, and the full set of techniques only if none of these helps. This way,
  // harder steps are counted only when the easier ones are exhausted.
  for (;;) {
    const game::SmartHintSolution* step = _solver.FindNextStep(Singles);
    if (!step) {
      if (ApplyFirstUsefulSum(cageCombinations, _solver.Board())) {
        ++grade.steps[CageSum];
        continue;
      }
      if (ApplyFirstUsefulSum(remainingCombinations, _solver.Board())) {
        ++grade.steps[RuleOf45];
        continue;
      }
      step = _solver.FindNextStep();
    }
    if (!step) break;
    const bool wasApplied = CountAndApplyStep(*step, grade);
    if (!wasApplied) return grade;
  }
  if (IsSolved()) grade.difficulty = FindKillerDifficulty(grade.steps);
  return grade;
}

// Solves the board as far as these techniques allow. Returns true if it is completely solved.
bool Grader::SolveWith(std::span<const HintSolution> techniques) {
  // The counts are thrown away, but CountAndApplyStep needs them for its step limit, which
  // therefore starts afresh with each call.
  Grade ignoredGrade{.steps = std::vector<int>(Steps.size())};
  while (const game::SmartHintSolution* step = _solver.FindNextStep(techniques))
    if (!CountAndApplyStep(*step, ignoredGrade)) return false;
  return IsSolved();
}

// Returns true if the level can be solved with at most one x-wing or y-wing, besides easier techniques. Only
// tries the first wing that it finds.
bool Grader::NeedsOneWingAtMost(const Level& level) {
  StartLevel(level);
  if (SolveWith(TechniquesBefore(HintSolution::x_wing))) return true;
  // A y-wing is only tried if there is no x-wing. SolveWith then has to finish the level without
  // another wing.
  if (const auto* xWing = _solver.FindNextStep(std::array{HintSolution::x_wing}))
    _solver.ApplyStep(*xWing);
  else
    RemoveNotesByYWing(_solver.Board());
  return SolveWith(TechniquesBefore(HintSolution::x_wing));
}

bool Grader::NeedsTrial(const Level& level) {
  constexpr HintSolution Trial = HintSolution::bowman;
  StartLevel(level);
  while (!SolveWith(TechniquesBefore(Trial))) {
    // Groups and fish are only tried if no y-wing removes a note. After any removal, the easier
    // techniques get another chance. A trial is needed once neither pattern helps.
    const bool hasRemovedNotes =
        RemoveNotesByYWing(_solver.Board()) || RemoveNotesByGroupsAndFish(_solver.Board());
    if (!hasRemovedNotes) return true;
  }
  return false;
}

// Counts a step and applies it. Returns false if no technique explains the step, or if there are too many
// steps.
bool Grader::CountAndApplyStep(const game::SmartHintSolution& step, Grade& grade) {
  constexpr int MaxSteps = 81 * 9;
  if (step.Type == HintSolution::free_cell) return false;
  // Tested before this step is added, so a step is refused once the counts, including the sums in
  // killer levels, exceed 729.
  if (std::accumulate(grade.steps.begin(), grade.steps.end(), 0) > MaxSteps) return false;
  ++grade.steps[FindStepIndex(step)];
  _solver.ApplyStep(step);
  return true;
}

bool Grader::IsSolved() {
  // Comparing with the solution also rules out a full board with wrong digits.
  return _solver.Board().cells == _solver.Board().solution;
}

}  // namespace make_levels
