// Finds the cells that the game can fill in for the player: on a classic board, a cell is filled
// automatically if it is the last empty or wrong one in its box, row or column.
#pragma once

#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

// Appends to `sequence` all cells that autocomplete can fill after a digit is placed at `position`, in the
// order in which to fill them. `box` is the box that contains `position`.
void FindCellsToAutocomplete(const BoardModel& model, CellPosition position, const Nonet& box,
                             AutocompleteSequence& sequence);

class AutocompleteManager {
 public:
  AutocompleteManager(base::ISettings& settings, const IGameplayRules& rules, ILevelReports& reports)
      : _settings(settings), _rules(rules), _reports(reports) {}

  // For a saved level, `startVersion` is the game version in which the level was started. Levels from before
  // version 5.8.0, which introduced autocomplete, are continued without it.
  void Initialize(BoardController& board, bool isSavedLevel, std::string_view startVersion);
  void Dispose() { _cellChanged = {}; }

 private:
  bool CanUseFeature(const LevelConfig& config, bool isSavedLevel, std::string_view startVersion) const;
  void OnCellChanged(const CellChangedMeta& change);
  void CountAutocompletedCells();

  base::ISettings& _settings;
  const IGameplayRules& _rules;
  ILevelReports& _reports;
  BoardController* _board = nullptr;
  AutocompleteSequence _sequence{1, 1};
  int _sequenceCount = 0;
  base::Subscription _cellChanged;
};

}  // namespace game
