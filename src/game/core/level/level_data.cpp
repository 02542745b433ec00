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
  static constexpr Counter CountersWithoutSignal[] = {
      &LevelAnalyticsData::AutocompleteStreaks,  &LevelAnalyticsData::AutocompleteCorrections,
      &LevelAnalyticsData::AutocompleteFills,    &LevelAnalyticsData::SecondChanceMistakesUsed,
      &LevelAnalyticsData::SecondChanceTimeUsed, &LevelAnalyticsData::FastModeStateChangesCount,
  };
  _data.*counter += count;
  if (std::ranges::find(CountersWithoutSignal, counter) == std::end(CountersWithoutSignal)) Changed.Invoke();
}

void LevelAnalytics::AddFastModeFillCell(int index) {
  auto& filledCells = _data.FastModeFilledCell;
  if (std::ranges::find(filledCells, index) == filledCells.end()) filledCells.push_back(index);
}

void LevelAnalytics::UndoneFastModeFillCell(int index) {
  std::erase(_data.FastModeFilledCell, index);
}

namespace {

std::optional<std::string> FindError(std::span<const int> cells, std::span<const int> edits,
                                     const LevelConfig& config) {
  const std::size_t cellCount = config.CellCount();
  if (cells.size() != cellCount || edits.size() != cellCount)
    return base::Format("{0} values and {1} notes for {2} cells", cells.size(), edits.size(), cellCount);
  const auto isValidValue = [&](int value) { return value >= 0 && value <= 2 * config.MaxNumber; };
  if (!std::ranges::all_of(cells, isValidValue)) return "a value that no cell can hold";
  const auto areValidNotes = [&](int notes) { return notes >= 0 && notes < 1 << (config.MaxNumber + 2); };
  if (!std::ranges::all_of(edits, areValidNotes)) return "notes that no cell can hold";
  return {};
}

bool IsOnBoard(CellPosition position, const LevelConfig& config) {
  return position.x >= 0 && position.x < config.Width && position.y >= 0 && position.y < config.Height;
}

}  // namespace

std::optional<std::string> FindError(const LevelData& data, const LevelConfig& config) {
  if (data.Mode != config.Mode) return "the state of another variant";
  if (auto error = FindError(data.Cells, data.Edits, config)) return error;
  if (data.RewardedCells.size() != data.Cells.size()) return "rewarded marks do not fit the board";
  if (!std::isfinite(data.Statistics.TimePlayed) || !std::isfinite(data.Statistics.LastActionTime))
    return "a time that is no number";
  if (!IsOnBoard(data.SelectedCellPosition, config)) return "the selected cell is outside the board";
  for (int i = 0; i < data.History.Count(); ++i) {
    const BoardSnapshot& snapshot = data.History[i];
    if (auto error = FindError(snapshot.Cells, snapshot.Edits, config)) return "undo step: " + *error;
    const CellPosition selectedCell{snapshot.SelectedCellPosition.X, snapshot.SelectedCellPosition.Y};
    if (selectedCell.x != -1 && selectedCell.y != -1 && !IsOnBoard(selectedCell, config))
      return "an undo step selects a cell outside the board";
  }
  return {};
}

}  // namespace game
