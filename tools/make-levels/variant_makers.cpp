#include "tools/make-levels/variant_makers.h"

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/givens.h"
#include "tools/make-levels/rules_solver.h"

namespace make_levels {
namespace {

using base::GameMode;
using base::LevelDifficulty;

struct Givens {
  LevelDifficulty difficulty;
  int jigsaw;
  int greaterLess;
  int evenOdd;
};
constexpr std::array GivensTable{
    Givens{LevelDifficulty::Easy, 36, 24, 32},  Givens{LevelDifficulty::Medium, 33, 20, 29},
    Givens{LevelDifficulty::Hard, 30, 16, 26},  Givens{LevelDifficulty::Expert, 28, 12, 24},
    Givens{LevelDifficulty::Evil, 26, 8, 22},   Givens{LevelDifficulty::Extreme, 24, 6, 20},
    Givens{LevelDifficulty::Legend, 22, 4, 18},
};

int GivensFor(GameMode mode, LevelDifficulty difficulty) {
  for (const Givens& givens : GivensTable)
    if (givens.difficulty == difficulty)
      return mode == GameMode::Jigsaw     ? givens.jigsaw
             : mode == GameMode::MoreLess ? givens.greaterLess
                                          : givens.evenOdd;
  return 81;
}

}  // namespace

std::optional<Level> TryWithGivens(GameMode mode, LevelDifficulty difficulty, base::Random& random) {
  const Regions regions = mode == GameMode::Jigsaw ? RandomRegions(random) : SquareBoxes();
  const std::optional<Digits> solution = RandomSolution(regions, random);
  if (!solution) return std::nullopt;
  Level level;
  level.solution = *solution;
  if (mode == GameMode::Jigsaw)
    for (int region : regions) level.areas += static_cast<char>('0' + region);

  const int givens = GivensFor(mode, difficulty);
  int rounds = 0;
  HideDigits(level, givens, random, [&](const Level& tried) {
    const BoardRules rules = RulesOf(mode, tried);
    RulesSolver solver(rules);
    const bool isGood = solver.CountSolutions() == 1 && solver.Guesses() == 0;
    if (isGood) rounds = solver.Rounds();
    return isGood;
  });
  if (level.CountGivens() > givens + 1) return std::nullopt;
  level.steps = {rounds};
  return level;
}

}  // namespace make_levels
