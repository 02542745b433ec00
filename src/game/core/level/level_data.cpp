#include "game/core/level/level_data.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "base/geometry.h"
#include "base/text.h"

namespace game {

int LevelStatistics::Time1S() const {
  return base::RoundToInt(TimePlayed);
}

void LevelAnalytics::Add(Counter counter, int count) {
  static constexpr Counter Silent[] = {
      &LevelAnalyticsData::AutocompleteStreaks,  &LevelAnalyticsData::AutocompleteCorrections,
      &LevelAnalyticsData::AutocompleteFills,    &LevelAnalyticsData::SecondChanceMistakesUsed,
      &LevelAnalyticsData::SecondChanceTimeUsed, &LevelAnalyticsData::FastModeStateChangesCount,
  };
  _data.*counter += count;
  if (std::ranges::find(Silent, counter) == std::end(Silent)) Changed.Invoke();
}

void LevelAnalytics::AddFastModeFillCell(int index) {
  auto& filled = _data.FastModeFilledCell;
  if (std::ranges::find(filled, index) == filled.end()) filled.push_back(index);
}

void LevelAnalytics::UndoneFastModeFillCell(int index) {
  std::erase(_data.FastModeFilledCell, index);
}

namespace {

std::optional<std::string> FindError(std::span<const int> cells, std::span<const int> edits,
                                     const LevelConfig& config) {
  const std::size_t count = config.CellCount();
  if (cells.size() != count || edits.size() != count)
    return base::Format("{0} values and {1} notes for {2} cells", cells.size(), edits.size(), count);
  const auto isValue = [&](int value) { return value >= 0 && value <= 2 * config.MaxNumber; };
  if (!std::ranges::all_of(cells, isValue)) return "a value that no cell can hold";
  const auto isMask = [&](int bits) { return bits >= 0 && bits < 1 << (config.MaxNumber + 2); };
  if (!std::ranges::all_of(edits, isMask)) return "notes that no cell can hold";
  return {};
}

bool IsOnBoard(CellPosition at, const LevelConfig& config) {
  return at.x >= 0 && at.x < config.Width && at.y >= 0 && at.y < config.Height;
}

}  // namespace

std::optional<std::string> FindError(const LevelData& data, const LevelConfig& config) {
  if (data.Mode != config.Mode) return "the state of another variant";
  if (auto fault = FindError(data.Cells, data.Edits, config)) return fault;
  if (data.RewardedCells.size() != data.Cells.size()) return "rewarded marks do not fit the board";
  if (!std::isfinite(data.Statistics.TimePlayed) || !std::isfinite(data.Statistics.LastActionTime))
    return "a time that is no number";
  if (!IsOnBoard(data.SelectedCellPosition, config)) return "the selected cell is outside the board";
  for (int i = 0; i < data.History.Count(); ++i) {
    const BoardSnapshot& step = data.History[i];
    if (auto fault = FindError(step.Cells, step.Edits, config)) return "undo step: " + *fault;
    const CellPosition selected{step.SelectedCellPosition.X, step.SelectedCellPosition.Y};
    if (selected.x != -1 && selected.y != -1 && !IsOnBoard(selected, config))
      return "an undo step selects a cell outside the board";
  }
  return {};
}

}  // namespace game
