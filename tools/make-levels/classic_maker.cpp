#include "tools/make-levels/classic_maker.h"

#include <algorithm>

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/givens.h"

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

namespace {

// The upper ones of each pair of difficulties should be clearly harder, not just by one step.
bool IsHardEnough(const Grade& grade) {
  const auto count = [&](std::string_view name) {
    return grade.steps[std::ranges::find(ClassicSteps(), name) - ClassicSteps().begin()];
  };
  if (grade.difficulty == LevelDifficulty::Evil)
    return count("swordfish") || count("x_wing") + count("y_wing") > 2;
  if (grade.difficulty == LevelDifficulty::Legend) return count("bowman") > 2;
  return true;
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
  if (grade.difficulty != difficulty || !IsHardEnough(grade)) return std::nullopt;
  level.steps = std::move(grade.steps);
  return level;
}

}  // namespace make_levels
