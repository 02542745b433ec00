// Finds the cells that the game can fill in for the player. A cell qualifies if it is the last unsolved one
// in its row, column or box.
#pragma once

#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

// Appends the cells that can be filled after a digit was placed at `position`, in the order in which to fill
// them. `box` is the box that contains `position`.
void FindCellsToAutocomplete(const BoardModel& model, CellPosition position, const Nonet& box,
                             AutocompleteSequence& sequence);

class AutocompleteManager {
 public:
  AutocompleteManager(base::ISettings& settings, const IGameplayRules& rules, ILevelReports& reports)
      : _settings(settings), _rules(rules), _reports(reports) {}

  // `startVersion` is the game version that is stored with a saved level. If it is older than 5.8.0,
  // autocomplete stays off.
  void Initialize(BoardController& board, bool isSavedLevel, std::string_view startVersion);
  void Dispose() { _cellChanged = {}; }

 private:
  bool CanUseFeature(const LevelConfig& config, bool isSavedLevel, std::string_view startVersion) const;
  void OnCellChanged(const CellChangedMeta& change);
  void RecordAutocompleteAnalytics();

  base::ISettings& _settings;
  const IGameplayRules& _rules;
  ILevelReports& _reports;
  BoardController* _board = nullptr;
  AutocompleteSequence _sequence{1, 1};
  int _sequenceCount = 0;
  base::Subscription _cellChanged;
};

}  // namespace game
