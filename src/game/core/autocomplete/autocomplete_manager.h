// The autocomplete of classic boards. After a digit has been placed that isn't known to be wrong, it looks
// for boxes, rows and columns in which only one cell is still empty or wrong. The board then fills these
// cells. Each filled cell can lead to further ones.
#pragma once

#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

// Adds to `sequence` all cells that can be filled after a digit was placed at `position` in the box `nonet`.
// The box, row and column are searched in this order. When a cell is found, the search first continues from
// that cell.
void FindAutocomplete(const BoardModel& model, CellPosition position, const Nonet& nonet,
                      AutocompleteSequence& sequence);

class AutocompleteManager {
 public:
  AutocompleteManager(base::ISettings& settings, const IGameplayRules& rules, ILevelReports& reports)
      : _settings(settings), _rules(rules), _reports(reports) {}

  // `saveVersion` is the version of the game that started a continued level. The autocomplete stays off if
  // that version didn't have it yet, or if it isn't available for this level.
  void Initialize(BoardController& board, bool isContinue, std::string_view saveVersion);
  void Dispose() { _cellChanged = {}; }

 private:
  bool CanUseFeature(const LevelConfig& config, bool isContinue, std::string_view saveVersion) const;
  void OnCellChanged(const CellChangedMeta& meta);
  void CountSequence();

  base::ISettings& _settings;
  const IGameplayRules& _rules;
  ILevelReports& _reports;
  BoardController* _board = nullptr;
  AutocompleteSequence _sequence{1, 1};
  int _fillCounter = 0;
  base::Subscription _cellChanged;
};

}  // namespace game
