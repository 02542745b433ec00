#include "game/core/variants/kakuro_runs.h"

#include <algorithm>
#include <utility>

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

// Finds the sets of digits that have the right sum and contain all placed digits.
class DigitSetSearch {
 public:
  DigitSetSearch(int digitCount, int wantedSum, int maxNumber, const std::vector<int>& placedDigits)
      : _digitCount(digitCount), _wantedSum(wantedSum), _maxNumber(maxNumber), _placedDigits(placedDigits) {}

  DigitSets Run() {
    constexpr int SumOfNoDigits = 0;
    AddDigits(SumOfNoDigits);
    return std::move(_foundSets);
  }

 private:
  void AddDigits(int sum) {
    const bool isSetFull = static_cast<int>(_digits.size()) == _digitCount;
    if (isSetFull) {
      if (sum == _wantedSum && ContainsPlacedDigits()) _foundSets.push_back(_digits);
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

  bool ContainsPlacedDigits() const {
    return std::ranges::all_of(_placedDigits,
                               [&](int digit) { return std::ranges::find(_digits, digit) != _digits.end(); });
  }

  const int _digitCount, _wantedSum, _maxNumber;
  const std::vector<int>& _placedDigits;
  std::vector<int> _digits;
  DigitSets _foundSets;
};

template <class IndexOf>
DigitSets FindDigitSets(const BoardModel& model, const KakuroRun& run, const std::vector<int>& clues,
                        IndexOf indexOf) {
  const bool isClueCellAtBorder = run.First == 0;
  if (isClueCellAtBorder) return {};
  std::vector<int> placedDigits;
  for (int i = run.First; i <= run.Last; ++i) {
    const int digit = model.Cells().GetCell(indexOf(i));
    if (digit != 0) placedDigits.push_back(digit);
  }
  const int clueCell = indexOf(run.First - 1);
  const int wantedSum = clues[clueCell];
  return DigitSetSearch(run.Size(), wantedSum, model.Config().MaxNumber, placedDigits).Run();
}

}  // namespace

KakuroRuns GetBlocksData(const LevelConfig& config, CellPosition position) {
  const auto [x, y] = position;
  const auto isInColumnRun = [&, x = x](int row) { return !config.IsClueCell(config.IndexOf(x, row)); };
  const auto isInRowRun = [&, y = y](int column) { return !config.IsClueCell(config.IndexOf(column, y)); };
  return {.Column = FindRun(x, y, config.Height, isInColumnRun),
          .Row = FindRun(y, x, config.Width, isInRowRun)};
}

KakuroCombinations GetCombinations(const BoardModel& model, CellPosition position) {
  const LevelConfig& config = model.Config();
  const KakuroRuns runs = GetBlocksData(config, position);
  const auto indexInRow = [&](int x) { return config.IndexOf(x, position.y); };
  const auto indexInColumn = [&](int y) { return config.IndexOf(position.x, y); };
  return {.Row = FindDigitSets(model, runs.Row, config.CellsKeysHorizontalData, indexInRow),
          .Column = FindDigitSets(model, runs.Column, config.CellsKeysVerticalData, indexInColumn)};
}

}  // namespace game
