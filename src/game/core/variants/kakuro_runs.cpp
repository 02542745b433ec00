#include "game/core/variants/kakuro_runs.h"

#include <algorithm>

namespace game {

namespace {

template <class IsRunCell>
KakuroRun FindRun(int line, int at, int length, IsRunCell isRunCell) {
  KakuroRun run{line, at, at};
  if (!isRunCell(at)) return run;
  while (run.First > 0 && isRunCell(run.First - 1)) --run.First;
  while (run.Last + 1 < length && isRunCell(run.Last + 1)) ++run.Last;
  return run;
}

// Finds the sets of digits that have the right sum, by a depth-first search. The digits of each set are in
// ascending order.
class CombinationSearch {
 public:
  CombinationSearch(int size, int target, int maxNumber, const std::vector<int>& placed,
                    std::vector<int>& output)
      : _size(size), _target(target), _maxNumber(maxNumber), _placed(placed), _output(output) {}

  void Extend(int sum) {
    if (static_cast<int>(_set.size()) == _size) {
      if (sum == _target && HoldsPlaced()) _output.insert(_output.end(), _set.begin(), _set.end());
      return;
    }
    for (int digit = _set.empty() ? 1 : _set.back() + 1; digit <= _maxNumber && sum + digit <= _target;
         ++digit) {
      _set.push_back(digit);
      Extend(sum + digit);
      _set.pop_back();
    }
  }

 private:
  bool HoldsPlaced() const {
    return std::ranges::all_of(_placed,
                               [&](int digit) { return std::ranges::find(_set, digit) != _set.end(); });
  }

  const int _size, _target, _maxNumber;
  const std::vector<int>& _placed;
  std::vector<int>& _output;
  std::vector<int> _set;
};

template <class IndexOf>
RunCombinations Combine(const BoardModel& model, const KakuroRun& run, const std::vector<int>& clues,
                        IndexOf indexOf) {
  RunCombinations result{run.Size(), {}};
  if (run.First == 0) return result;  // `run` is a clue cell in the first row or column
  std::vector<int> placed;
  for (int i = run.First; i <= run.Last; ++i)
    if (const int digit = model.Cells().GetCell(indexOf(i))) placed.push_back(digit);
  const int target = clues[indexOf(run.First - 1)];
  CombinationSearch(run.Size(), target, model.Config().MaxNumber, placed, result.Digits).Extend(0);
  return result;
}

}  // namespace

KakuroBlocks GetBlocksData(const LevelConfig& config, CellPosition at) {
  const auto isRunCell = [&](int x, int y) { return config.CellsData[config.IndexOf(x, y)] != 0; };
  return {FindRun(at.x, at.y, config.Height, [&](int y) { return isRunCell(at.x, y); }),
          FindRun(at.y, at.x, config.Width, [&](int x) { return isRunCell(x, at.y); })};
}

KakuroCombinations GetCombinations(const BoardModel& model, CellPosition at) {
  const LevelConfig& config = model.Config();
  const KakuroBlocks blocks = GetBlocksData(config, at);
  return {Combine(model, blocks.Row, config.CellsKeysHorizontalData,
                  [&](int x) { return config.IndexOf(x, at.y); }),
          Combine(model, blocks.Column, config.CellsKeysVerticalData,
                  [&](int y) { return config.IndexOf(at.x, y); })};
}

}  // namespace game
