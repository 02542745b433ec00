// The player's state of a game: everything that a saved game holds beside the puzzle itself.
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
  void RemoveMistakes(int count) { Mistakes -= count; }  // from those that count against the limit
  void RemoveMistake() { RemoveMistakes(1); }
  int Time1S() const;  // whole seconds, halves to the even neighbour
};

using serialization::LevelAnalyticsData;

// The counters of one game. `data.Analytics.Add(&LevelAnalyticsData::Undos)` counts and, for what the
// player did with a button, tells that there is something to save.
class LevelAnalytics {
 public:
  using Counter = int LevelAnalyticsData::*;

  const LevelAnalyticsData& operator*() const { return _data; }
  const LevelAnalyticsData* operator->() const { return &_data; }

  void Add(Counter counter, int count = 1);
  void Load(LevelAnalyticsData data) { _data = std::move(data); }
  void AddFastModeFillCell(int index);
  void UndoneFastModeFillCell(int index);
  // For counters that stay silent on their own.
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
  // 0 empty; a digit, entered or given; or a digit + MaxNumber, locked by a hint or the autocomplete.
  std::vector<int> Cells;
  // Bit d: note d. Bit MaxNumber + 1: placed by the smart hint.
  std::vector<int> Edits;
  std::vector<bool> RewardedCells;  // already earned their points
  CellPosition SelectedCellPosition;
  bool EditEnabled = false;      // notes mode
  std::optional<bool> FastMode;  // none: not offered to this player
  // On the number pad, 0: the player has none. Not saved, and unset until they choose or play something in
  // this mode.
  std::optional<int> ChosenDigit;
  UndoHistory History;
  base::RxProperty<int> HintsCount{1};  // hints of this game alone
};

// Why a saved state does not fit its puzzle; none when it does. Whoever loads one asks once.
std::optional<std::string> FindFault(const LevelData& data, const LevelConfig& config);

}  // namespace game
