/*
 * Turns a change of one cell into the list of cells that autocomplete fills next. The search
 * starts at the changed cell, looks through its box, row and column, and continues from the cells
 * it finds. A non-empty result is recorded in the level analytics, then played by the board, and
 * finally reported. Initialize() connects this to the changes of a board, and a later call
 * replaces that connection.
 */
#include "game/core/autocomplete/autocomplete_manager.h"

#include <algorithm>

#include "base/text.h"
#include "game/core/board/board_controller.h"

namespace game {

using base::LevelDifficulty;

namespace {

constexpr std::string_view FirstVersionWithAutocomplete = "5.8.0";

// Collects the sequence by recursion, depth first: cells that follow from the box come before
// those found through the row and column. The recursion ends because IsUnsolved() rejects cells
// that are already in the sequence, so a cell can be added only once.
class AutocompleteSearch {
 public:
  AutocompleteSearch(const BoardModel& model, AutocompleteSequence& sequence)
      : _model(model), _sequence(sequence) {}

  // Searches the box, row and column of a solved cell. If one of them has a single unsolved cell, adds that
  // cell to the sequence. It then counts as solved, so its own box, row and column are searched as well.
  void CheckConditions(CellPosition position, const Nonet& box) {
    const LevelConfig& config = _model.Config();
    SearchZone(box, AutocompleteType::Block);
    // Zones exclude their end. For a cell at x = 2, y = 5 on a 9x9 board, the row zone goes from
    // (0, 5) to (9, 6), which covers x = 0 to 8 in row 5.
    SearchZone({{0, position.y}, {config.Width, position.y + 1}}, AutocompleteType::Row);
    SearchZone({{position.x, 0}, {position.x + 1, config.Height}}, AutocompleteType::Column);
  }

 private:
  void SearchZone(const Nonet& zone, AutocompleteType type) {
    const auto cell = FindOnlyUnsolvedCell(zone);
    if (!cell) return;
    // Add the cell before searching on. Otherwise the recursive call would find the same cell
    // again, without end.
    _sequence.Add(*cell, type);
    CheckConditions(*cell, _sequence.GetNonet({*cell, type}));
  }

  // Returns nothing both for a zone without unsolved cells and for a zone with two or more. The
  // search stops at the second one.
  std::optional<CellPosition> FindOnlyUnsolvedCell(const Nonet& zone) const {
    std::optional<CellPosition> unsolvedCell;
    for (int x = zone.Start.x; x < zone.End.x; ++x)
      for (int y = zone.Start.y; y < zone.End.y; ++y) {
        if (!IsUnsolved({x, y})) continue;
        if (unsolvedCell) return std::nullopt;
        unsolvedCell = {x, y};
      }
    return unsolvedCell;
  }

  // Returns true if the cell is empty or wrong, and isn't in the sequence yet.
  bool IsUnsolved(CellPosition position) const {
    const BoardModelCells& cells = _model.Cells();
    return cells.GetCell(position) != cells.GetCellAnswer(position) && !_sequence.Contain(position);
  }

  const BoardModel& _model;
  AutocompleteSequence& _sequence;
};

}  // namespace

void FindCellsToAutocomplete(const BoardModel& model, CellPosition position, const Nonet& box,
                             AutocompleteSequence& sequence) {
  AutocompleteSearch(model, sequence).CheckConditions(position, box);
  const bool completesBoard = model.Cells().CountEmptyCells() == sequence.Count();
  // An empty sequence must not count as the last one. On a full board, 0 empty cells would equal
  // its count of 0.
  sequence.IsLast = sequence.Count() > 0 && completesBoard;
}

namespace {

// Completing the board takes priority over the other types. A single cell that completes it gives
// `Final`, not `Row`. Three cells that don't complete it give `Series`.
AutocompleteType TypeOf(const AutocompleteSequence& sequence) {
  if (sequence.IsLast) return AutocompleteType::Final;
  return sequence.Count() == 1 ? sequence[0].Type : AutocompleteType::Series;
}

}  // namespace

bool AutocompleteManager::CanUseFeature(const LevelConfig& config, bool isSavedLevel,
                                        std::string_view startVersion) const {
  if (config.Difficulty == LevelDifficulty::Fast || config.Difficulty == LevelDifficulty::Giant) return false;
  if (!_rules.AutocompleteEnabled()) return false;
  const bool hadStartVersionAutocomplete =
      base::CompareVersions(FirstVersionWithAutocomplete, startVersion) >= 0;
  return !isSavedLevel || hadStartVersionAutocomplete;
}

void AutocompleteManager::Initialize(BoardController& board, bool isSavedLevel,
                                     std::string_view startVersion) {
  // Drop the old subscription before the early return below, so that a level without autocomplete
  // doesn't keep reacting to the previous board.
  Dispose();
  const auto model = board.Model();
  const LevelConfig& config = model->Config();
  if (!CanUseFeature(config, isSavedLevel, startVersion)) return;
  _board = &board;
  _sequence = AutocompleteSequence(config.NonetWidth, config.NonetHeight);
  _cellChanged = model->CellChanged.Subscribe([this](const CellChangedMeta& meta) { OnCellChanged(meta); });
}

void AutocompleteManager::OnCellChanged(const CellChangedMeta& change) {
  // The setting is read at each change, so switching it takes effect during a level.
  if (!_settings.GetValue(base::SettingsItemType::Autocomplete)) return;
  constexpr Nonet NoBox{};
  const bool mayCompleteBox = change.Nonet != NoBox;
  const bool isUndo = Has(change.Type, EventType::Undone);
  const bool isFilledByAutocomplete = Has(change.Type, EventType::Autocomplete);
  // Cells filled by autocomplete also report changes, which must not start another search. After
  // an undo, a search could fill the emptied cell again.
  if (!mayCompleteBox || isUndo || isFilledByAutocomplete) return;

  const auto model = _board->Model();
  _sequence.Clear();
  FindCellsToAutocomplete(*model, change.CellPosition, change.Nonet, _sequence);
  if (_sequence.Count() == 0) return;
  // Record this before the animation starts, while cells to be corrected still contain their wrong
  // digits.
  RecordAutocompleteAnalytics();
  const AutocompleteType sequenceType = TypeOf(_sequence);
  ++_sequenceCount;
  _board->PlayAutocompleteAnimation(_sequence);
  const int secondsPlayed = model->Data().Statistics.Time1S();
  _reports.SendAutocomplete(model->Config(), sequenceType, _sequenceCount, secondsPlayed);
}

void AutocompleteManager::RecordAutocompleteAnalytics() {
  const auto model = _board->Model();
  LevelAnalytics& analytics = model->Data().Analytics;
  const auto isCorrection = [&](const AutocompleteSequenceItem& cellToFill) {
    return model->Cells().GetCell(cellToFill.CellPosition) != 0;
  };
  const auto correctionCount = static_cast<int>(std::ranges::count_if(_sequence, isCorrection));
  // For three cells, one of which contains a wrong digit, this adds 1 correction and 3 fills, and
  // the sequence also counts as a streak.
  analytics.Add(&LevelAnalyticsData::AutocompleteCorrections, correctionCount);
  if (_sequence.Count() > 1) analytics.Add(&LevelAnalyticsData::AutocompleteStreaks);
  analytics.Add(&LevelAnalyticsData::AutocompleteFills, _sequence.Count());
  analytics.SaveAutocompleteData();
}

}  // namespace game
