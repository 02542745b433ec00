// The autocomplete of classic boards: after a digit that is not known to be wrong, it finds the boxes,
// rows and columns with one open cell left and has the board fill them; each filled cell may open the next.
#pragma once

#include "game/core/autocomplete/autocomplete_sequence.h"
#include "game/core/play/level_services.h"

namespace game {

class BoardController;

// Fills `sequence` with what follows from a digit at `position` in the box `nonet`. The order is fixed:
// box, row, column, and before each next unit everything that the last found cell brings.
void FindAutocomplete(const BoardModel& model, CellPosition position, const Nonet& nonet,
                      AutocompleteSequence& sequence);

class AutocompleteManager {
 public:
  AutocompleteManager(base::ISettings& settings, const IGameplayRules& rules, ILevelReports& reports)
      : _settings(settings), _rules(rules), _reports(reports) {}

  // `saveVersion` is the version that began a continued game; one from before this feature goes on
  // without it. Stays idle where it is not offered.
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
