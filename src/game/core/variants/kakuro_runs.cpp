#include "game/core/variants/kakuro_runs.h"

#include <algorithm>

namespace game {

namespace {

template <class IsRunCell>
KakuroRun FindRun(int lineIndex, int start, int lineLength, IsRunCell isRunCell) {
  KakuroRun run{lineIndex, start, start};
  if (!isRunCell(start)) return run;
  while (run.First > 0 && isRunCell(run.First - 1)) --run.First;
  while (run.Last + 1 < lineLength && isRunCell(run.Last + 1)) ++run.Last;
  return run;
}

// Finds the sets of digits that have the right sum and contain all placed digits, by a depth-first search.
// The digits of each set are in ascending order.
class CombinationSearch {
 public:
  CombinationSearch(int digitCount, int wantedSum, int maxNumber, const std::vector<int>& placedDigits,
                    std::vector<int>& combinations)
      : _digitCount(digitCount),
        _wantedSum(wantedSum),
        _maxNumber(maxNumber),
        _placedDigits(placedDigits),
        _combinations(combinations) {}

  void AddDigits(int sum) {
    const bool isSetFull = static_cast<int>(_digits.size()) == _digitCount;
    if (isSetFull) {
      if (sum == _wantedSum && ContainsPlacedDigits())
        _combinations.insert(_combinations.end(), _digits.begin(), _digits.end());
      return;
    }
    const int smallestNextDigit = _digits.empty() ? 1 : _digits.back() + 1;
    const int largestNextDigit = std::min(_maxNumber, _wantedSum - sum);
    for (int digit = smallestNextDigit; digit <= largestNextDigit; ++digit) {
      _digits.push_back(digit);
      AddDigits(sum + digit);
      _digits.pop_back();
    }
  }

 private:
  bool ContainsPlacedDigits() const {
    return std::ranges::all_of(_placedDigits,
                               [&](int digit) { return std::ranges::find(_digits, digit) != _digits.end(); });
  }

  const int _digitCount, _wantedSum, _maxNumber;
  const std::vector<int>& _placedDigits;
  std::vector<int>& _combinations;
  std::vector<int> _digits;
};

template <class IndexOf>
RunCombinations FindRunCombinations(const BoardModel& model, const KakuroRun& run,
                                    const std::vector<int>& clues, IndexOf indexOf) {
  RunCombinations combinations{.DigitsPerSet = run.Size(), .DigitsOfAllSets = {}};
  const bool isClueCellAtBorder = run.First == 0;
  if (isClueCellAtBorder) return combinations;
  std::vector<int> placedDigits;
  for (int i = run.First; i <= run.Last; ++i) {
    const int digit = model.Cells().GetCell(indexOf(i));
    if (digit != 0) placedDigits.push_back(digit);
  }
  const int wantedSum = clues[indexOf(run.First - 1)];
  CombinationSearch search(run.Size(), wantedSum, model.Config().MaxNumber, placedDigits,
                           combinations.DigitsOfAllSets);
  constexpr int SumOfNoDigits = 0;
  search.AddDigits(SumOfNoDigits);
  return combinations;
}

}  // namespace

KakuroBlocks GetBlocksData(const LevelConfig& config, CellPosition position) {
  const auto [x, y] = position;
  const auto isInColumnRun = [&, x = x](int row) { return !config.IsClueCell(config.IndexOf(x, row)); };
  const auto isInRowRun = [&, y = y](int column) { return !config.IsClueCell(config.IndexOf(column, y)); };
  return {.Column = FindRun(x, y, config.Height, isInColumnRun),
          .Row = FindRun(y, x, config.Width, isInRowRun)};
}

KakuroCombinations GetCombinations(const BoardModel& model, CellPosition position) {
  const LevelConfig& config = model.Config();
  const KakuroBlocks runs = GetBlocksData(config, position);
  const auto indexInRow = [&](int x) { return config.IndexOf(x, position.y); };
  const auto indexInColumn = [&](int y) { return config.IndexOf(position.x, y); };
  return {.Row = FindRunCombinations(model, runs.Row, config.CellsKeysHorizontalData, indexInRow),
          .Column = FindRunCombinations(model, runs.Column, config.CellsKeysVerticalData, indexInColumn)};
}

}  // namespace game
