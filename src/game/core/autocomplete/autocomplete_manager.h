// Autocomplete for classic boards: if only one cell of a box, row or column is still empty or wrong, the game
// fills it in for the player. This class looks for such cells after a digit is placed, unless that digit is
// marked as wrong. Filling one cell may make it possible to fill more.
#pragma once

#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

// Appends to `sequence` all cells that autocomplete can fill after a digit is placed at `position`. `box` is
// the box that contains `position`. Searches the box, the row and the column of the cell, in that order. When
// it finds a cell to fill, it searches that cell's box, row and column next.
void FindCellsToAutocomplete(const BoardModel& model, CellPosition position, const Nonet& box,
                             AutocompleteSequence& sequence);

class AutocompleteManager {
 public:
  AutocompleteManager(base::ISettings& settings, const IGameplayRules& rules, ILevelReports& reports)
      : _settings(settings), _rules(rules), _reports(reports) {}

  // For a saved level, `startVersion` is the game version in which the level was started. Levels that were
  // started before version 5.8.0, which introduced autocomplete, are continued without it. Autocomplete also
  // stays off if it isn't available for this level.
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
