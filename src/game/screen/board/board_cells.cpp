#include "game/screen/board/board_cells.h"

#include "engine/scene/node.h"
#include "game/screen/board/board_view_base.h"

namespace game {

using base::SettingsItemType;

BoardCells::BoardCells(BoardViewBase& view, BoardModel& model, HighlightRules rules)
    : _view(view), _model(model), _rules(rules) {
  _cellChanged =
      model.CellChanged.Subscribe([this](const CellChangedMeta& change) { OnCellChanged(change); });
}

template <class Visit>
void BoardCells::ForEachZone(CellPosition position, EventType kinds, Visit visit) const {
  Zones().ForEachZone(_model.Cells().IndexOf(position), [&](const BoardZones::Zone& zone) {
    if (Has(kinds, zone.CompletionEvent)) visit(zone);
  });
}

// --- updates from the model

void BoardCells::OnCellChanged(const CellChangedMeta& change) {
  const int index = _model.Cells().IndexOf(change.CellPosition);
  const bool areHighlightsUnaffected = AreHighlightsUnaffected(index, change.Type);
  ShowCellContent(index);
  const bool hasHintPlacedDigit = Has(change.Type, EventType::Hint) && _model.Cells().GetCell(index) != 0;
  if (hasHintPlacedDigit) CellAt(change.CellPosition).Animation().AnimateHint();
  if (_view.IsInit() && !areHighlightsUnaffected) UpdateHighlights(change);
}

// When the player enters a digit, OnCellChanged() is also called for each cell that loses a note. The result
// is true for these cells, which avoids many unnecessary updates of the highlights.
bool BoardCells::AreHighlightsUnaffected(int index, EventType type) const {
  const bool hadDigit = (*this)[index].Number() != 0;
  const bool hasDigit = _model.Cells().GetCell(index) != 0;
  const bool staysEmpty = !hadDigit && !hasDigit;
  const bool isUndoOrHint = Has(type, EventType::Undone) || Has(type, EventType::Hint);
  const bool onlyNotesChanged = staysEmpty && !isUndoOrHint;
  const int selectedCell = _model.Cells().IndexOf(_model.Data().SelectedCellPosition);
  const bool isOtherCellSelected = _isCellSelected && selectedCell != index;
  return onlyNotesChanged && isOtherCellSelected;
}

void BoardCells::ShowCellContent(int index) {
  Cell& cell = (*this)[index];
  if (const int digit = _model.Cells().GetCell(index)) {
    cell.SetNumber(digit);
    cell.SetState(_model.Cells().GetCellState(index));
    return;
  }
  if (cell.Number() != 0) cell.SetNumber(0);
  const int notes = _model.Edits().GetBits(index);
  cell.Edits().Change(notes);
}

void BoardCells::UpdateCells() {
  for (int i = 0; i < _model.Config().CellCount(); ++i) ShowCellContent(i);
  UpdateSelection();
}

void BoardCells::RefreshEnteredDigits() {
  const LevelConfig& config = _model.Config();
  for (int i = 0; i < config.CellCount(); ++i) {
    const bool hasEnteredDigit = !config.IsGiven(i) && _model.Cells().GetCell(i) != 0;
    if (hasEnteredDigit) ShowCellContent(i);
  }
  UpdateSelection();
}

// --- highlights

void BoardCells::SelectCurrentCell() {
  const CellPosition position = _model.Data().SelectedCellPosition;
  ClearSelection(DeselectCell, CellModifier::None);
  // If a digit is chosen on the number pad, highlight this digit on the board instead of the selected cell.
  if (const auto chosenDigit = _view.NumberFirstInputNumber()) return HighlightChosenNumber(*chosenDigit);
  Cell& selectedCell = CellAt(position);
  const int digit = selectedCell.Number();
  const bool highlightsEqualDigits = IsSettingOn(SettingsItemType::HighlightIdenticalNumbers);
  const bool highlightsRepeatedDigits = IsSettingOn(SettingsItemType::HighlightDuplicates);
  if (IsSettingOn(SettingsItemType::HighlightAreas)) HighlightAreasAround(position);
  if (digit != 0 && highlightsEqualDigits) HighlightSameNumbers(position, digit);
  if (digit != 0 && highlightsRepeatedDigits) HighlightRepeatErrorNumbers(position, digit);
  selectedCell.SetModifier(CellModifier::Selected);
  _isCellSelected = true;
  _view.OnSelectionChanged(&selectedCell);
}

void BoardCells::ClearSelection(SelectionChange change, CellModifier modifier) {
  for (const base::Ref<Cell>& cell : _cells) {
    cell->SetModifier(_rules.AlwaysClearsToNone ? CellModifier::None : modifier);
    cell->Edits().ClearHighlighting();
  }
  if (change == DeselectCell) _isCellSelected = false;
  _view.OnSelectionChanged(nullptr);
}

void BoardCells::HighlightAreasAround(CellPosition selectedPosition) {
  ForEachZone(selectedPosition, _rules.HighlightedAreas, [this](const BoardZones::Zone& area) {
    for (const int cell : area.Cells) (*this)[cell].SetModifier(CellModifier::NearSelected);
    _view.OnAreaHighlighted(area);
  });
}

void BoardCells::HighlightSameNumbers(std::optional<CellPosition> selectedPosition, int number) {
  if (!_highlightsEqualDigits) return;
  const Cell* selectedCell = selectedPosition ? &CellAt(*selectedPosition) : nullptr;
  for (int i = 0; i < Count(); ++i) {
    Cell& cell = (*this)[i];
    cell.Edits().Highlight(number);
    if (cell.Number() != number) continue;
    const bool canBeMarkedAsWrong = &cell == selectedCell || _rules.MarksEveryWrongDigit;
    const bool isMarkedAsWrong = canBeMarkedAsWrong && cell.State() == CellState::Error;
    cell.SetModifier(isMarkedAsWrong ? CellModifier::Error : CellModifier::SameNumber);
    _view.OnSameNumber(i);
  }
}

void BoardCells::HighlightChosenNumber(int number) {
  constexpr std::optional<CellPosition> NoSelectedCell = std::nullopt;
  if (IsSettingOn(SettingsItemType::HighlightIdenticalNumbers)) HighlightSameNumbers(NoSelectedCell, number);
  if (!IsSettingOn(SettingsItemType::HighlightDuplicates)) return;
  for (int i = 0; i < Count(); ++i) {
    const CellPosition position = _model.GetInverseFlattenIndex(i);
    const bool isRepeated = (*this)[i].Number() == number && IsHasMistake(position, number);
    if (isRepeated) HighlightRepeatErrorNumbers(position, number);
  }
}

void BoardCells::HighlightRepeatErrorNumbers(CellPosition position, int number) {
  if (!_highlightsEqualDigits) return;
  ForEachZone(position, _rules.AreasCheckedForDuplicates, [&](const BoardZones::Zone& zone) {
    for (const int index : zone.Cells) {
      Cell& cell = (*this)[index];
      if (cell.Number() == number) cell.SetModifier(CellModifier::Error);
    }
  });
}

bool BoardCells::IsHasMistake(CellPosition position, int number) const {
  const auto containsNumber = [&](int cell) { return (*this)[cell].Number() == number; };
  bool isRepeated = false;
  ForEachZone(position, _rules.AreasCheckedForDuplicates, [&](const BoardZones::Zone& zone) {
    if (std::ranges::count_if(zone.Cells, containsNumber) > 1) isRepeated = true;
  });
  return isRepeated;
}

bool BoardCells::FindRepeatNumbers(CellPosition position, int number) {
  bool hasRepeatedDigit = false;
  ForEachZone(position, _rules.AreasCheckedForDuplicates, [&](const BoardZones::Zone& zone) {
    for (const int index : zone.Cells) {
      Cell& cell = (*this)[index];
      if (cell.Number() != number) continue;
      cell.AnimateRepeatNumbers();
      hasRepeatedDigit = true;
    }
  });
  return hasRepeatedDigit;
}

void BoardCells::HighlightCell(CellPosition position, const HighlightParams& params) {
  const LevelConfig& config = _model.Config();
  const bool isColumnOnBoard = position.x >= 0 && position.x < config.Width;
  const bool isRowOnBoard = position.y >= 0 && position.y < config.Height;
  if (!isColumnOnBoard || !isRowOnBoard) return;
  CellAt(position).CustomizeCell(params);
  if (params.Type == HgType::Back) _view.OnCellColoured(_model.Cells().IndexOf(position), params.Color);
}

void BoardCells::UpdateSelection() {
  UpdateHighlights({.CellPosition = _model.Data().SelectedCellPosition});
}

void BoardCells::UpdateHighlights(const CellChangedMeta& change) {
  if (_view.IsPaused()) return;
  const bool isDigitChosenOnPad = _view.NumberFirstInputNumber().has_value();
  if (_isCellSelected || isDigitChosenOnPad)
    SelectCurrentCell();
  else
    HighlightOnlyLastSelectedDigit(change.CellPosition);
  AnimateCompletedAreas(change);
}

// After the selection is cleared, digits that equal the last selected one stay highlighted.
void BoardCells::HighlightOnlyLastSelectedDigit(CellPosition changedPosition) {
  ClearSelection(DeselectCell, CellModifier::None);
  const int lastSelectedDigit = _model.Cells().GetCell(_model.Data().SelectedCellPosition);
  if (lastSelectedDigit != 0 && IsSettingOn(SettingsItemType::HighlightIdenticalNumbers))
    HighlightSameNumbers(changedPosition, lastSelectedDigit);
}

// Plays the animations for completed rows, columns and so on. If mistakes aren't checked, a full board with
// wrong digits doesn't get the animation for a solved board. If repeated digits aren't highlighted either, a
// popup says that the solution is wrong, and nothing is animated.
void BoardCells::AnimateCompletedAreas(CellChangedMeta change) {
  const bool areMistakesChecked =
      IsSettingOn(SettingsItemType::MistakesLimit) || IsSettingOn(SettingsItemType::AutoCheckMistakes);
  const bool isFullWithUncheckedMistakes =
      !areMistakesChecked && _model.Cells().IsAllCellsFull() && !_model.IsResolved();
  if (!isFullWithUncheckedMistakes) return _view.Animate(change);
  const bool isReportedByPopup = !IsSettingOn(SettingsItemType::HighlightDuplicates);
  if (isReportedByPopup) return;
  change.Type = change.Type & ~EventType::AllComplete;
  _view.Animate(change);
}

// --- touches

Cell* BoardCells::GetCellOrDefault(base::Vec2 worldPosition) const {
  if (_view.IsPaused()) return nullptr;
  const auto containsPosition = [&](const base::Ref<Cell>& cell) { return cell->Contains(worldPosition); };
  const auto foundCell = std::ranges::find_if(_cells, containsPosition);
  return foundCell == _cells.end() ? nullptr : foundCell->Get();
}

void BoardCells::OnCellClick(const Cell& clickedCell) {
  for (int i = 0; i < Count(); ++i)
    if (&(*this)[i] == &clickedCell) return CellClick.Invoke(_model.GetInverseFlattenIndex(i));
}

}  // namespace game
