/*
 * Builds one random candidate level and gives up with std::nullopt when it isn't good enough, so
 * the caller has to expect failures. A full solution comes first, then digits are hidden for as
 * long as the rules alone still lead to a single solution. The same solvability test guides the
 * hiding and finally supplies the stored step count.
 */
#include "tools/make-levels/variant_makers.h"

#include <algorithm>

#include "tools/make-levels/full_board.h"
#include "tools/make-levels/givens.h"
#include "tools/make-levels/rules_solver.h"

namespace make_levels {
namespace {

using base::GameMode;
using base::LevelDifficulty;

// The number of given digits in levels of each variant.
struct GivenCounts {
  LevelDifficulty difficulty;
  int jigsaw;
  int greaterLess;
  int evenOdd;
};
constexpr std::array GivenCountsTable{
    GivenCounts{LevelDifficulty::Easy, 36, 24, 32},  GivenCounts{LevelDifficulty::Medium, 33, 20, 29},
    GivenCounts{LevelDifficulty::Hard, 30, 16, 26},  GivenCounts{LevelDifficulty::Expert, 28, 12, 24},
    GivenCounts{LevelDifficulty::Evil, 26, 8, 22},   GivenCounts{LevelDifficulty::Extreme, 24, 6, 20},
    GivenCounts{LevelDifficulty::Legend, 22, 4, 18},
};

// An unlisted difficulty gets 81, a full board. Modes other than jigsaw and greater/less use the
// even/odd column.
int FindGivenCount(GameMode mode, LevelDifficulty difficulty) {
  const auto counts = std::ranges::find(GivenCountsTable, difficulty, &GivenCounts::difficulty);
  if (counts == GivenCountsTable.end()) return 81;
  if (mode == GameMode::Jigsaw) return counts->jigsaw;
  if (mode == GameMode::MoreLess) return counts->greaterLess;
  return counts->evenOdd;
}

// Writes one character for each cell, in cell order, so region 0 becomes '0' and region 8 becomes
// '8'.
std::string EncodeRegions(const Regions& regions) {
  std::string text;
  for (const int region : regions) text += static_cast<char>('0' + region);
  return text;
}

// Returns how many times the rules must be applied to solve the level, or std::nullopt if the level doesn't
// have exactly one solution or needs a guess.
std::optional<int> CountRoundsWithoutGuessing(GameMode mode, const Level& level) {
  const BoardRules rules = CreateRules(mode, level);
  RulesSolver solver(rules);
  // CountSolutions() has to run first, because the guesses and rounds are counted while it solves.
  const bool needsNoGuess = solver.CountSolutions() == 1 && solver.Guesses() == 0;
  return needsNoGuess ? std::optional(solver.Rounds()) : std::nullopt;
}

}  // namespace

std::optional<Level> TryCreateLevelWithGivens(GameMode mode, LevelDifficulty difficulty,
                                              base::Random& random) {
  const Regions regions = mode == GameMode::Jigsaw ? CreateRandomRegions(random) : CreateSquareBoxes();
  const std::optional<Digits> solution = CreateRandomSolution(regions, random);
  if (!solution) return std::nullopt;
  Level level;
  level.solution = *solution;
  if (mode == GameMode::Jigsaw) level.areas = EncodeRegions(regions);

  const int minGivens = FindGivenCount(mode, difficulty);
  const int maxGivens = minGivens + 1;  // because most digits are hidden in pairs
  const auto needsNoGuess = [mode](const Level& candidate) {
    return CountRoundsWithoutGuessing(mode, candidate).has_value();
  };
  HideDigits(level, minGivens, random, needsNoGuess);
  // For an easy jigsaw level, 36 or 37 givens are accepted, but 38 are too many.
  if (level.CountGivens() > maxGivens) return std::nullopt;
  // value() throws if the finished level fails the test that HideDigits received.
  level.steps = {CountRoundsWithoutGuessing(mode, level).value()};
  return level;
}

}  // namespace make_levels
