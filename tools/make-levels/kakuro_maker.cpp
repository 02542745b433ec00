#include <algorithm>
#include <vector>

#include "tools/make-levels/grid.h"
#include "tools/make-levels/rules_solver.h"
#include "tools/make-levels/variant_makers.h"

namespace make_levels {
namespace {

using base::LevelDifficulty;

struct KakuroRecipe {
  LevelDifficulty difficulty;
  int longestRun;
  int fewestRounds;
  int mostRounds;
};
constexpr std::array Recipes{
    KakuroRecipe{LevelDifficulty::Easy, 4, 0, 8},       KakuroRecipe{LevelDifficulty::Medium, 5, 7, 9},
    KakuroRecipe{LevelDifficulty::Hard, 5, 9, 11},      KakuroRecipe{LevelDifficulty::Expert, 6, 10, 12},
    KakuroRecipe{LevelDifficulty::Evil, 6, 12, 14},     KakuroRecipe{LevelDifficulty::Extreme, 6, 14, 16},
    KakuroRecipe{LevelDifficulty::Legend, 6, 16, 1000},
};

// The cells that the player fills in a kakuro level. The first row and column only contain sums.
class Pattern {
 public:
  Pattern() {
    for (int cell = 0; cell < 81; ++cell) _isOpen[cell] = cell >= 9 && cell % 9 > 0;
  }

  bool IsOpen(int cell) const { return _isOpen[cell]; }
  std::vector<int> Cells() const {
    std::vector<int> cells;
    for (int cell = 0; cell < 81; ++cell)
      if (_isOpen[cell]) cells.push_back(cell);
    return cells;
  }

  // Returns the other cells of the run that contains this cell. A run is an unbroken line of open cells. It
  // is horizontal if `step` is 1, and vertical if `step` is 9.
  std::vector<int> Run(int cell, int step) const {
    std::vector<int> run;
    for (int next = cell - step; _isOpen[next]; next -= step) run.push_back(next);
    for (int next = cell + step; next < 81 && _isOpen[next]; next += step) run.push_back(next);
    return run;
  }
  std::size_t LongestRun(int cell) const { return 1 + std::max(Run(cell, 1).size(), Run(cell, 9).size()); }

  // Closes a cell, and the cell opposite it, so that the pattern stays symmetric. Then closes all cells that
  // are no longer part of both a horizontal and a vertical run of at least two cells.
  void Close(int cell) {
    _isOpen[cell] = _isOpen[90 - cell] = false;
    for (int other : Cells())
      if (_isOpen[other] && (Run(other, 1).empty() || Run(other, 9).empty())) Close(other);
  }

 private:
  std::array<bool, 81> _isOpen{};
};

std::optional<Pattern> RandomPattern(std::size_t longestRun, base::Random& random) {
  constexpr std::size_t FewestCells = 34;
  Pattern pattern;
  for (int tries = 0; tries < 500; ++tries) {
    std::vector<int> tooLong = pattern.Cells();
    std::erase_if(tooLong, [&](int cell) { return pattern.LongestRun(cell) <= longestRun; });
    if (tooLong.empty()) return pattern;
    Pattern closed = pattern;
    closed.Close(tooLong[random.Range(0, static_cast<int>(tooLong.size()))]);
    if (closed.Cells().size() >= FewestCells && IsInOnePiece([&](int cell) { return closed.IsOpen(cell); }))
      pattern = closed;
  }
  return std::nullopt;
}

bool HasDigitInRuns(const Pattern& pattern, const Digits& board, int cell, int digit) {
  for (int step : {1, 9})
    for (int other : pattern.Run(cell, step))
      if (board[other] == digit) return true;
  return false;
}

bool Fill(const Pattern& pattern, Digits& board, base::Random& random) {
  for (int cell : pattern.Cells()) {
    std::vector<std::uint8_t> fitting;
    for (std::uint8_t digit = 1; digit <= 9; ++digit)
      if (!HasDigitInRuns(pattern, board, cell, digit)) fitting.push_back(digit);
    if (fitting.empty()) return false;
    board[cell] = fitting[random.Range(0, static_cast<int>(fitting.size()))];
  }
  return true;
}

// Changes random digits, one at a time, until the puzzle has only one solution. Undoes a change if the sums
// determine fewer cells than before. Returns true if the sums finally determine all digits.
bool MakeUnique(Level& level, const Pattern& pattern, base::Random& random) {
  const auto countOpen = [&] {
    const BoardRules rules = RulesOf(base::GameMode::Kakuro, level);
    return RulesSolver(rules).CountOpenCells();
  };
  const std::vector<int> cells = pattern.Cells();
  int open = countOpen();
  for (int tries = 0; tries < 5000 && open > 0; ++tries) {
    const int cell = cells[random.Range(0, static_cast<int>(cells.size()))];
    const int digit = random.Range(1, 10);
    const std::uint8_t before = level.solution[cell];
    if (digit == before || HasDigitInRuns(pattern, level.solution, cell, digit)) continue;
    level.solution[cell] = static_cast<std::uint8_t>(digit);
    const int nowOpen = countOpen();
    if (nowOpen <= open)
      open = nowOpen;
    else
      level.solution[cell] = before;
  }
  return open == 0;
}

}  // namespace

std::optional<Level> TryKakuro(LevelDifficulty difficulty, base::Random& random) {
  const KakuroRecipe& recipe = *std::ranges::find(Recipes, difficulty, &KakuroRecipe::difficulty);
  const std::optional<Pattern> pattern = RandomPattern(recipe.longestRun, random);
  Level level;
  if (!pattern || !Fill(*pattern, level.solution, random) || !MakeUnique(level, *pattern, random))
    return std::nullopt;
  const BoardRules rules = RulesOf(base::GameMode::Kakuro, level);
  RulesSolver solver(rules);
  if (solver.CountSolutions() != 1) return std::nullopt;
  if (solver.Rounds() < recipe.fewestRounds || solver.Rounds() > recipe.mostRounds) return std::nullopt;
  level.steps = {solver.Rounds()};
  return level;
}

}  // namespace make_levels
