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
    if (static_cast<int>(_digits.size()) == _digitCount) {
      if (sum == _wantedSum && ContainsPlacedDigits())
        _combinations.insert(_combinations.end(), _digits.begin(), _digits.end());
      return;
    }
    for (int digit = _digits.empty() ? 1 : _digits.back() + 1;
         digit <= _maxNumber && sum + digit <= _wantedSum; ++digit) {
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
  RunCombinations result{run.Size(), {}};
  if (run.First == 0) return result;  // `run` is a clue cell in the first row or column
  std::vector<int> placedDigits;
  for (int offset = run.First; offset <= run.Last; ++offset)
    if (const int digit = model.Cells().GetCell(indexOf(offset))) placedDigits.push_back(digit);
  const int wantedSum = clues[indexOf(run.First - 1)];
  CombinationSearch(run.Size(), wantedSum, model.Config().MaxNumber, placedDigits, result.DigitsOfAllSets)
      .AddDigits(0);
  return result;
}

}  // namespace

KakuroBlocks GetBlocksData(const LevelConfig& config, CellPosition position) {
  const auto isRunCell = [&](int x, int y) { return config.CellsData[config.IndexOf(x, y)] != 0; };
  return {FindRun(position.x, position.y, config.Height, [&](int y) { return isRunCell(position.x, y); }),
          FindRun(position.y, position.x, config.Width, [&](int x) { return isRunCell(x, position.y); })};
}

KakuroCombinations GetCombinations(const BoardModel& model, CellPosition position) {
  const LevelConfig& config = model.Config();
  const KakuroBlocks blocks = GetBlocksData(config, position);
  return {FindRunCombinations(model, blocks.Row, config.CellsKeysHorizontalData,
                              [&](int x) { return config.IndexOf(x, position.y); }),
          FindRunCombinations(model, blocks.Column, config.CellsKeysVerticalData,
                              [&](int y) { return config.IndexOf(position.x, y); })};
}

}  // namespace game
