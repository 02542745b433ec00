#include "tools/make-levels/classic_maker.h"

#include <algorithm>

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/givens.h"
#include "tools/make-levels/player_model.h"

namespace make_levels {

using base::LevelDifficulty;

GivensRange ClassicGivens(LevelDifficulty difficulty) {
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
  const auto count = [&](std::string_view name) {
    return grade.steps[std::ranges::find(ClassicSteps(), name) - ClassicSteps().begin()];
  };
  switch (grade.difficulty) {
    case LevelDifficulty::Evil:
      return (count("swordfish") || count("x_wing") + count("y_wing") > 2) &&
             !grader.NeedsOneWingAtMost(level);
    case LevelDifficulty::Extreme:
      return !grader.NeedsNoTrial(level);
    case LevelDifficulty::Legend:
      return count("bowman") > 2 && count("bowman") < 10 && !grader.NeedsNoTrial(level);
    default:
      return true;
  }
}

namespace {

// Rejects extreme levels that are too short. An extreme level only needs one trial, in which the player
// assumes a digit until that leads to a contradiction. Without enough other steps, a typical player would
// finish it as quickly as an evil level.
bool IsLongEnough(const Level& level, LevelDifficulty difficulty) {
  constexpr double ShortestExtreme = 25 * 60;
  static const std::vector<std::string> names(ClassicSteps().begin(), ClassicSteps().end());
  return difficulty != LevelDifficulty::Extreme || TypicalSeconds(names, level) >= ShortestExtreme;
}

}  // namespace

std::optional<Level> TryClassic(LevelDifficulty difficulty, base::Random& random, Grader& grader) {
  static const Regions boxes = SquareBoxes();
  Level level;
  level.solution = *RandomSolution(boxes, random);

  const auto [fewest, most] = ClassicGivens(difficulty);
  HideDigits(level, random.Range(fewest, most + 1), random,
             [](const Level& tried) { return game::CountSolutions(tried.Givens()) == 1; });
  if (level.CountGivens() > most) return std::nullopt;
  if (HasEmptyBox(level)) return std::nullopt;

  Grade grade = grader.GradeClassic(level);
  if (grade.difficulty != difficulty || !MatchesDifficulty(level, grade, grader)) return std::nullopt;
  level.steps = std::move(grade.steps);
  if (!IsLongEnough(level, difficulty)) return std::nullopt;
  return level;
}

}  // namespace make_levels
