/*
 * Makes one attempt at a classic level: fills a board, hides digits while the solution stays
 * unique, and grades the result. An attempt that misses the requested difficulty is dropped
 * instead of repaired, so callers must try again with other random numbers. MatchesDifficulty()
 * adds stricter conditions for the three hardest grades.
 */
#include "tools/make-levels/classic_maker.h"

#include <algorithm>

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/givens.h"
#include "tools/make-levels/player_model.h"

namespace make_levels {

using base::LevelDifficulty;

// Harder levels get fewer givens, but the ranges overlap, so the number alone doesn't determine
// the difficulty.
GivensRange GivensOfClassicLevel(LevelDifficulty difficulty) {
  switch (difficulty) {
    case LevelDifficulty::Easy:
      return {30, 40};
    case LevelDifficulty::Medium:
      return {27, 35};
    case LevelDifficulty::Hard:
      return {25, 32};
    case LevelDifficulty::Expert:
      return {24, 30};
    case LevelDifficulty::Evil:
      return {23, 28};
    default:
      return {22, 26};
  }
}

bool MatchesDifficulty(const Level& level, const Grade& grade, Grader& grader) {
  const auto countSteps = [&](std::string_view stepName) {
    // The position of the name in ClassicSteps() is the index into grade.steps. The name must
    // exist there, because a failed search would give an index past the end.
    return grade.steps[std::ranges::find(ClassicSteps(), stepName) - ClassicSteps().begin()];
  };
  const int wings = countSteps("x_wing") + countSteps("y_wing");
  constexpr std::string_view TrialAndErrorStep = "bowman";
  const int trials = countSteps(TrialAndErrorStep);
  switch (grade.difficulty) {
    case LevelDifficulty::Evil: {
      // Two wings without a swordfish aren't enough, but three are, unless the level can also be
      // solved with one wing.
      const bool hasHardPatterns = countSteps("swordfish") > 0 || wings > 2;
      return hasHardPatterns && !grader.IsSolvableWithOneWing(level);
    }
    case LevelDifficulty::Extreme:
      return grader.NeedsTrialAndError(level);
    case LevelDifficulty::Legend: {
      constexpr int MinTrials = 3, MaxTrials = 9;
      return trials >= MinTrials && trials <= MaxTrials && grader.NeedsTrialAndError(level);
    }
    default:
      return true;
  }
}

namespace {

// Returns false if players would solve an Extreme level as quickly as an Evil one, which should be easier.
bool TakesLongEnough(const Level& level, LevelDifficulty difficulty) {
  if (difficulty != LevelDifficulty::Extreme) return true;
  constexpr double MinSeconds = 25 * 60;
  static const std::vector<std::string> stepNames(ClassicSteps().begin(), ClassicSteps().end());
  return TypicalSeconds(stepNames, level) >= MinSeconds;
}

}  // namespace

std::optional<Level> TryCreateClassicLevel(LevelDifficulty difficulty, base::Random& random, Grader& grader) {
  static const Regions boxes = CreateSquareBoxes();
  Level level;
  level.solution = *CreateRandomSolution(boxes, random);

  const auto hasOneSolution = [](const Level& candidate) {
    return game::CountSolutions(candidate.Givens()) == 1;
  };
  const GivensRange givens = GivensOfClassicLevel(difficulty);
  HideDigits(level, random.Range(givens.min, givens.max + 1), random, hasOneSolution);
  // Hiding can end early, with more givens than wanted, when no further digit can go without
  // allowing a second solution.
  if (level.CountGivens() > givens.max) return std::nullopt;
  if (HasBoxWithoutGivens(level)) return std::nullopt;

  Grade grade = grader.GradeClassic(level);
  if (grade.difficulty != difficulty) return std::nullopt;
  if (!MatchesDifficulty(level, grade, grader)) return std::nullopt;
  // Must come after MatchesDifficulty(), which still reads the steps in the grade, and before
  // TakesLongEnough(), which only receives the level.
  level.steps = std::move(grade.steps);
  if (!TakesLongEnough(level, difficulty)) return std::nullopt;
  return level;
}

}  // namespace make_levels
