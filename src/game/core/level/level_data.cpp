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
  static constexpr Counter CountersThatDoNotRaiseChanged[] = {
      &LevelAnalyticsData::AutocompleteStreaks,  &LevelAnalyticsData::AutocompleteCorrections,
      &LevelAnalyticsData::AutocompleteFills,    &LevelAnalyticsData::SecondChanceMistakesUsed,
      &LevelAnalyticsData::SecondChanceTimeUsed, &LevelAnalyticsData::FastModeStateChangesCount,
  };
  _data.*counter += count;
  const bool raisesChanged =
      std::ranges::find(CountersThatDoNotRaiseChanged, counter) == std::end(CountersThatDoNotRaiseChanged);
  if (raisesChanged) Changed.Invoke();
}

void LevelAnalytics::AddFastModeFillCell(int index) {
  auto& filledCells = _data.FastModeFilledCell;
  if (std::ranges::find(filledCells, index) == filledCells.end()) filledCells.push_back(index);
}

void LevelAnalytics::UndoneFastModeFillCell(int index) {
  std::erase(_data.FastModeFilledCell, index);
}

namespace {

std::optional<std::string> FindErrorInCells(std::span<const int> cellValues,
                                            std::span<const int> notesOfCells, const LevelConfig& config) {
  const std::size_t cellCount = config.CellCount();
  if (cellValues.size() != cellCount || notesOfCells.size() != cellCount)
    return base::Format("{0} values and {1} notes for {2} cells", cellValues.size(), notesOfCells.size(),
                        cellCount);

  const int largestValue = config.LockedValueOf(config.MaxNumber);
  const auto isValidValue = [&](int value) { return value >= 0 && value <= largestValue; };
  if (!std::ranges::all_of(cellValues, isValidValue)) return "a value that no cell can hold";

  const int placedByHintBit = 1 << (config.MaxNumber + 1);  // the highest bit that notes can contain
  const auto areValidNotes = [&](int notes) { return notes >= 0 && notes < 2 * placedByHintBit; };
  if (!std::ranges::all_of(notesOfCells, areValidNotes)) return "notes that no cell can hold";
  return {};
}

bool IsOnBoard(CellPosition position, const LevelConfig& config) {
  return position.x >= 0 && position.x < config.Width && position.y >= 0 && position.y < config.Height;
}

std::optional<std::string> FindErrorInUndoStep(const BoardSnapshot& undoStep, const LevelConfig& config) {
  if (auto error = FindErrorInCells(undoStep.Cells, undoStep.Edits, config)) return "undo step: " + *error;
  const std::optional<CellPosition> selectedCell = SelectedCellOf(undoStep);
  if (selectedCell && !IsOnBoard(*selectedCell, config))
    return "an undo step selects a cell outside the board";
  return {};
}

}  // namespace

std::optional<std::string> FindError(const LevelData& data, const LevelConfig& config) {
  if (data.Mode != config.Mode) return "the state of another variant";
  if (auto error = FindErrorInCells(data.Cells, data.Edits, config)) return error;
  if (data.RewardedCells.size() != data.Cells.size()) return "rewarded marks do not fit the board";
  if (!std::isfinite(data.Statistics.TimePlayed) || !std::isfinite(data.Statistics.LastActionTime))
    return "a time that is no number";
  if (!IsOnBoard(data.SelectedCellPosition, config)) return "the selected cell is outside the board";
  for (int age = 0; age < data.History.Count(); ++age)
    if (auto error = FindErrorInUndoStep(data.History[age], config)) return error;
  return {};
}

}  // namespace game
