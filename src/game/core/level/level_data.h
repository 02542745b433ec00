// The player's progress in a level: everything in a saved game except the puzzle itself.
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "base/signal.h"
#include "base/terms/game_terms.h"
#include "game/core/board/board_terms.h"
#include "game/core/board/undo_history.h"
#include "game/core/level/level_config.h"
#include "game/core/play/local_level_settings.h"
#include "serialization/records/level_data.h"

namespace game {

struct LevelStatistics : serialization::LevelStatisticsData {
  void AddMistakes(int count = 1) {
    Mistakes += count;
    AllMistakes += count;
  }
  void SetMistakes(int count) { Mistakes = AllMistakes = count; }
  void RemoveMistakes(int count) { Mistakes -= count; }  // `AllMistakes` isn't reduced
  void RemoveMistake() { RemoveMistakes(1); }
  int Time1S() const;  // play time in whole seconds, rounded half to even
};

using serialization::LevelAnalyticsData;

// Counts what the player does in a level, for analytics: `data.Analytics.Add(&LevelAnalyticsData::Undos)`.
// Most counters raise `Changed`, so that the level is saved.
class LevelAnalytics {
 public:
  using Counter = int LevelAnalyticsData::*;

  const LevelAnalyticsData& operator*() const { return _data; }
  const LevelAnalyticsData* operator->() const { return &_data; }

  void Add(Counter counter, int count = 1);
  void Load(LevelAnalyticsData data) { _data = std::move(data); }
  void AddFastModeFillCell(int index);
  void UndoneFastModeFillCell(int index);
  // The autocomplete counters don't raise `Changed`. Call this after changing them.
  void SaveAutocompleteData() { Changed.Invoke(); }

  base::Signal<> Changed;

 private:
  LevelAnalyticsData _data;
};

struct LevelData {
  explicit LevelData(base::GameMode mode, LocalSettingsType settings = LocalSettingsType::Default,
                     bool errorsLimit = false)
      : Mode(mode), LocalSettings(settings, errorsLimit) {}

  const base::GameMode Mode;
  LocalLevelSettings LocalSettings;
  LevelStatistics Statistics;
  LevelAnalytics Analytics;
  // One value per cell: 0 if it is empty, its digit, or digit + MaxNumber if a hint or autocomplete placed
  // it.
  std::vector<int> Cells;
  // The notes of each cell, as bits: bit d for the digit d, and bit MaxNumber + 1 if a hint placed the notes.
  std::vector<int> Edits;
  std::vector<bool> RewardedCells;  // cells that have already earned points
  CellPosition SelectedCellPosition;
  bool EditEnabled = false;      // new digits are entered as notes
  std::optional<bool> FastMode;  // std::nullopt if fast mode isn't available to this player
  // The digit chosen on the number pad, or 0 if there is none. std::nullopt if the level was just created or
  // loaded, or if fast mode was just turned on without a chosen digit.
  std::optional<int> ChosenDigit;
  UndoHistory History;
  base::RxProperty<int> HintsCount{1};  // hints that can only be used in this level
};

// Returns the reason why a saved state doesn't match its puzzle, or std::nullopt if it is valid.
std::optional<std::string> FindError(const LevelData& data, const LevelConfig& config);

}  // namespace game
