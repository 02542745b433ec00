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
  int maxRunLength;
  int minRounds;  // see RulesSolver::Rounds()
  int maxRounds;
};
constexpr std::array Recipes{
    KakuroRecipe{LevelDifficulty::Easy, 4, 0, 8},       KakuroRecipe{LevelDifficulty::Medium, 5, 7, 9},
    KakuroRecipe{LevelDifficulty::Hard, 5, 9, 11},      KakuroRecipe{LevelDifficulty::Expert, 6, 10, 12},
    KakuroRecipe{LevelDifficulty::Evil, 6, 12, 14},     KakuroRecipe{LevelDifficulty::Extreme, 6, 14, 16},
    KakuroRecipe{LevelDifficulty::Legend, 6, 16, 1000},
};

// The cells that the player fills in a kakuro level. The first row and column only contain sums.
class KakuroPattern {
 public:
  KakuroPattern() {
    for (int cell = 0; cell < 81; ++cell) _isOpen[cell] = RowOf(cell) > 0 && ColumnOf(cell) > 0;
  }

  bool IsOpen(int cell) const { return _isOpen[cell]; }
  std::vector<int> Cells() const {
    std::vector<int> cells;
    for (int cell = 0; cell < 81; ++cell)
      if (_isOpen[cell]) cells.push_back(cell);
    return cells;
  }

  // A run is an unbroken horizontal or vertical line of open cells. Returns the other cells of the run that
  // contains `cell`. `step` is StepRight for the horizontal run, and StepDown for the vertical one.
  std::vector<int> OtherCellsOfRun(int cell, int step) const {
    std::vector<int> otherCells;
    for (int other = cell - step; _isOpen[other]; other -= step) otherCells.push_back(other);
    for (int other = cell + step; other < 81 && _isOpen[other]; other += step) otherCells.push_back(other);
    return otherCells;
  }
  std::size_t LongestRunLength(int cell) const {
    return 1 + std::max(OtherCellsOfRun(cell, StepRight).size(), OtherCellsOfRun(cell, StepDown).size());
  }

  // Closes a cell and the opposite one, so that the pattern stays symmetric. Then closes all cells that are
  // no longer part of both a horizontal and a vertical run of at least two cells.
  void CloseCell(int cell) {
    const int oppositeCell = 90 - cell;  // seen from the centre of the area without the first row and column
    _isOpen[cell] = _isOpen[oppositeCell] = false;
    for (int remaining : Cells()) {
      if (!_isOpen[remaining]) continue;
      const bool hasBothRuns =
          !OtherCellsOfRun(remaining, StepRight).empty() && !OtherCellsOfRun(remaining, StepDown).empty();
      if (!hasBothRuns) CloseCell(remaining);
    }
  }

 private:
  std::array<bool, 81> _isOpen{};
};

int ChooseCell(const std::vector<int>& cells, base::Random& random) {
  return cells[random.Range(0, static_cast<int>(cells.size()))];
}

// Closes random cells until no run is longer than `maxRunLength`. Returns std::nullopt if this takes too many
// tries.
std::optional<KakuroPattern> CreateRandomPattern(std::size_t maxRunLength, base::Random& random) {
  constexpr std::size_t MinCells = 34;
  constexpr int MaxTries = 500;
  KakuroPattern pattern;
  for (int tries = 0; tries < MaxTries; ++tries) {
    std::vector<int> cellsInLongRuns = pattern.Cells();
    std::erase_if(cellsInLongRuns, [&](int cell) { return pattern.LongestRunLength(cell) <= maxRunLength; });
    if (cellsInLongRuns.empty()) return pattern;
    KakuroPattern candidate = pattern;
    candidate.CloseCell(ChooseCell(cellsInLongRuns, random));
    const bool isLargeEnough = candidate.Cells().size() >= MinCells;
    if (isLargeEnough && IsConnected([&](int cell) { return candidate.IsOpen(cell); })) pattern = candidate;
  }
  return std::nullopt;
}

bool RunsContainDigit(const KakuroPattern& pattern, const Digits& board, int cell, int digit) {
  for (int step : {StepRight, StepDown})
    for (int other : pattern.OtherCellsOfRun(cell, step))
      if (board[other] == digit) return true;
  return false;
}

// Returns false if some cell has no possible digit.
bool FillAtRandom(const KakuroPattern& pattern, Digits& board, base::Random& random) {
  for (int cell : pattern.Cells()) {
    std::vector<std::uint8_t> possibleDigits;
    for (std::uint8_t digit = 1; digit <= 9; ++digit)
      if (!RunsContainDigit(pattern, board, cell, digit)) possibleDigits.push_back(digit);
    if (possibleDigits.empty()) return false;
    board[cell] = possibleDigits[random.Range(0, static_cast<int>(possibleDigits.size()))];
  }
  return true;
}

// Changes random digits, one at a time, until the puzzle has only one solution. Returns false if this fails.
bool MakeSolutionUnique(Level& level, const KakuroPattern& pattern, base::Random& random) {
  constexpr int MaxTries = 5000;
  const auto countUnsolvedCells = [&] {
    const BoardRules rules = CreateRules(base::GameMode::Kakuro, level);
    return RulesSolver(rules).CountUnsolvedCells();
  };
  const std::vector<int> cells = pattern.Cells();
  int unsolvedCells = countUnsolvedCells();
  for (int tries = 0; tries < MaxTries && unsolvedCells > 0; ++tries) {
    const int cell = ChooseCell(cells, random);
    const int newDigit = random.Range(1, 10);
    const std::uint8_t oldDigit = level.solution[cell];
    if (newDigit == oldDigit || RunsContainDigit(pattern, level.solution, cell, newDigit)) continue;
    level.solution[cell] = static_cast<std::uint8_t>(newDigit);
    const int newUnsolvedCells = countUnsolvedCells();
    if (newUnsolvedCells <= unsolvedCells)
      unsolvedCells = newUnsolvedCells;
    else
      level.solution[cell] = oldDigit;
  }
  return unsolvedCells == 0;
}

}  // namespace

std::optional<Level> TryCreateKakuroLevel(LevelDifficulty difficulty, base::Random& random) {
  const KakuroRecipe& recipe = *std::ranges::find(Recipes, difficulty, &KakuroRecipe::difficulty);
  const std::optional<KakuroPattern> pattern = CreateRandomPattern(recipe.maxRunLength, random);
  if (!pattern) return std::nullopt;
  Level level;
  if (!FillAtRandom(*pattern, level.solution, random)) return std::nullopt;
  if (!MakeSolutionUnique(level, *pattern, random)) return std::nullopt;
  const BoardRules rules = CreateRules(base::GameMode::Kakuro, level);
  RulesSolver solver(rules);
  if (solver.CountSolutions() != 1) return std::nullopt;
  const bool isTooEasy = solver.Rounds() < recipe.minRounds;
  const bool isTooHard = solver.Rounds() > recipe.maxRounds;
  if (isTooEasy || isTooHard) return std::nullopt;
  level.steps = {solver.Rounds()};
  return level;
}

}  // namespace make_levels
