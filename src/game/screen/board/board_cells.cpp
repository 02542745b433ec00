#include "game/screen/board/board_cells.h"

#include "engine/scene/node.h"
#include "game/screen/board/board_view_base.h"

namespace game {

using base::SettingsItemType;

BoardCells::BoardCells(BoardViewBase& view, BoardModel& model, HighlightRules rules)
    : _view(view), _model(model), _rules(rules) {
  _cellChanged = model.CellChanged.Subscribe([this](const CellChangedMeta& meta) { OnCellChanged(meta); });
}

template <class Visit>
void BoardCells::ForEachZone(CellPosition position, EventType kinds, Visit visit) const {
  Zones().ForEachZone(_model.Cells().IndexOf(position), [&](const BoardZones::Zone& zone) {
    if (Has(kinds, zone.CompletionFlag)) visit(zone);
  });
}

// --- updates from the model

void BoardCells::OnCellChanged(const CellChangedMeta& meta) {
  const int index = _model.Cells().IndexOf(meta.CellPosition);
  const bool keepsHighlights = AreHighlightsUnaffected(index, meta.Type);
  ShowCellContent(index);
  const bool isHintedDigit = Has(meta.Type, EventType::Hint) && _model.Cells().GetCell(index) != 0;
  if (isHintedDigit) (*this)[index].Animation().AnimateHint();
  if (_view.IsInit() && !keepsHighlights) UpdateSelection(meta);
}

// Avoids needless updates of the highlights: entering a digit can remove its note from many other cells, and
// each of them raises CellChanged.
bool BoardCells::AreHighlightsUnaffected(int index, EventType type) const {
  const bool hasDigit = (*this)[index].Number() != 0 || _model.Cells().GetCell(index) != 0;
  const bool onlyNotesChanged = !hasDigit && (type == EventType::None || type == EventType::Update);
  return onlyNotesChanged && _isCellSelected &&
         index != _model.Cells().IndexOf(_model.Data().SelectedCellPosition);
}

void BoardCells::ShowCellContent(int index) {
  Cell& cell = (*this)[index];
  if (const int digit = _model.Cells().GetCell(index)) {
    cell.SetNumber(digit);
    cell.SetState(_model.Cells().GetCellState(index));
    return;
  }
  if (cell.Number() != 0) cell.SetNumber(0);
  cell.Edits().Change(_model.Edits().GetBits(index));
}

void BoardCells::UpdateCells() {
  for (int i = 0; i < _model.Config().CellCount(); ++i) ShowCellContent(i);
  UpdateSelection();
}

void BoardCells::RefreshEnteredDigits() {
  const LevelConfig& config = _model.Config();
  for (int i = 0; i < config.CellCount(); ++i) {
    const bool isGiven = config.CellsVisibilityData[static_cast<std::size_t>(i)] != 0;
    if (!isGiven && _model.Cells().GetCell(i) != 0) ShowCellContent(i);
  }
  UpdateSelection();
}

// --- highlights

void BoardCells::SelectCurrentCell() {
  const CellPosition position = _model.Data().SelectedCellPosition;
  ClearSelection(true, CellModifier::None);
  // If a digit is chosen on the number pad, highlight this digit on the board instead of the selected cell.
  if (const auto chosenDigit = _view.NumberFirstInputNumber()) return HighlightChosenNumber(*chosenDigit);
  Cell& selectedCell = CellAt(position);
  if (IsSettingOn(SettingsItemType::HighlightAreas))
    ForEachZone(position, _rules.HighlightedAreas, [this](const BoardZones::Zone& zone) {
      for (const int cell : zone.Cells) (*this)[cell].SetModifier(CellModifier::NearSelected);
      _view.OnAreaHighlighted(zone);
    });
  if (const int number = selectedCell.Number()) {
    if (IsSettingOn(SettingsItemType::HighlightIdenticalNumbers)) HighlightSameNumbers(position, number);
    if (IsSettingOn(SettingsItemType::HighlightDuplicates)) HighlightRepeatErrorNumbers(position, number);
  }
  selectedCell.SetModifier(CellModifier::Selected);
  _isCellSelected = true;
  _view.OnSelectionChanged(&selectedCell);
}

void BoardCells::ClearSelection(bool changeFlag, CellModifier modifier) {
  for (const base::Ref<Cell>& cell : _cells) {
    cell->SetModifier(_rules.AlwaysClearsToNone ? CellModifier::None : modifier);
    cell->Edits().ClearHighlighting();
  }
  if (changeFlag) _isCellSelected = false;
  _view.OnSelectionChanged(nullptr);
}

void BoardCells::HighlightSameNumbers(std::optional<CellPosition> position, int number) {
  if (!_highlightsEqualDigits) return;
  const Cell* selectedCell = position ? &CellAt(*position) : nullptr;
  for (int i = 0; i < Count(); ++i) {
    Cell& cell = (*this)[i];
    cell.Edits().Highlight(number);
    if (cell.Number() != number) continue;
    const bool isWrong =
        (&cell == selectedCell || _rules.MarksEveryWrongDigit) && cell.State() == CellState::Error;
    cell.SetModifier(isWrong ? CellModifier::Error : CellModifier::SameNumber);
    _view.OnSameNumber(i);
  }
}

void BoardCells::HighlightChosenNumber(int number) {
  if (IsSettingOn(SettingsItemType::HighlightIdenticalNumbers)) HighlightSameNumbers({}, number);
  if (!IsSettingOn(SettingsItemType::HighlightDuplicates)) return;
  for (int i = 0; i < Count(); ++i) {
    const CellPosition position = _model.GetInverseFlattenIndex(i);
    if ((*this)[i].Number() == number && IsHasMistake(position, number))
      HighlightRepeatErrorNumbers(position, number);
  }
}

void BoardCells::HighlightRepeatErrorNumbers(CellPosition position, int number) {
  if (!_highlightsEqualDigits) return;
  ForEachZone(position, _rules.AreasCheckedForDuplicates, [&](const BoardZones::Zone& zone) {
    for (const int index : zone.Cells)
      if (Cell& cell = (*this)[index]; cell.Number() == number) cell.SetModifier(CellModifier::Error);
  });
}

bool BoardCells::IsHasMistake(CellPosition position, int number) const {
  bool isRepeated = false;
  ForEachZone(position, _rules.AreasCheckedForDuplicates, [&](const BoardZones::Zone& zone) {
    isRepeated |=
        std::ranges::count(zone.Cells, number, [&](int index) { return (*this)[index].Number(); }) > 1;
  });
  return isRepeated;
}

bool BoardCells::FindRepeatNumbers(CellPosition position, int number) {
  bool hasRepeatedDigit = false;
  ForEachZone(position, _rules.AreasCheckedForDuplicates, [&](const BoardZones::Zone& zone) {
    for (const int index : zone.Cells)
      if (Cell& cell = (*this)[index]; cell.Number() == number) {
        cell.AnimateRepeatNumbers();
        hasRepeatedDigit = true;
      }
  });
  return hasRepeatedDigit;
}

void BoardCells::HighlightCell(CellPosition position, const HighlightParams& params) {
  const LevelConfig& config = _model.Config();
  if (position.x >= 0 && position.y >= 0 && position.x < config.Width && position.y < config.Height)
    CellAt(position).CustomizeCell(params);
}

void BoardCells::UpdateSelection() {
  UpdateSelection({.CellPosition = _model.Data().SelectedCellPosition});
}

void BoardCells::UpdateSelection(CellChangedMeta meta) {
  if (_view.IsPaused()) return;
  if (_isCellSelected || _view.NumberFirstInputNumber()) {
    SelectCurrentCell();
  } else {
    ClearSelection(true, CellModifier::None);
    const int selectedDigit = _model.Cells().GetCell(_model.Data().SelectedCellPosition);
    if (selectedDigit != 0 && IsSettingOn(SettingsItemType::HighlightIdenticalNumbers))
      HighlightSameNumbers(meta.CellPosition, selectedDigit);
  }
  AnimateCompletedAreas(meta);
}

// Without mistake checking, a full board counts as complete even if some digits are wrong. Doesn't play the
// animation of a solved board in this case.
void BoardCells::AnimateCompletedAreas(CellChangedMeta meta) {
  const bool areMistakesChecked =
      IsSettingOn(SettingsItemType::MistakesLimit) || IsSettingOn(SettingsItemType::AutoCheckMistakes);
  if (!areMistakesChecked && !_model.IsResolved()) {
    if (IsSettingOn(SettingsItemType::HighlightDuplicates))
      meta.Type = meta.Type & ~EventType::AllComplete;
    else if (_model.Cells().IsAllCellsFull())
      return;
  }
  _view.Animate(meta);
}

// --- touches

Cell* BoardCells::GetCellOrDefault(base::Vec2 worldPosition) const {
  if (_view.IsPaused()) return nullptr;
  const auto foundCell =
      std::ranges::find_if(_cells, [&](const auto& cell) { return cell->Contains(worldPosition); });
  return foundCell == _cells.end() ? nullptr : foundCell->Get();
}

void BoardCells::OnCellClick(const Cell& cell) {
  const auto foundCell = std::ranges::find(_cells, &cell, [](const auto& each) { return each.Get(); });
  if (foundCell == _cells.end()) return;
  CellClick.Invoke(_model.GetInverseFlattenIndex(static_cast<int>(foundCell - _cells.begin())));
}

}  // namespace game
