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
void BoardCells::ForEachZone(CellPosition at, EventType kinds, Visit visit) const {
  Zones().ForEachZone(_model.Cells().IndexOf(at), [&](const BoardZones::Zone& zone) {
    if (Has(kinds, zone.CompletionFlag)) visit(zone);
  });
}

// --- updates from the model

void BoardCells::OnCellChanged(const CellChangedMeta& meta) {
  const int index = _model.Cells().IndexOf(meta.CellPosition);
  const bool keepsHighlights = KeepsHighlights(index, meta.Type);
  Show(index, Has(meta.Type, EventType::Hint));
  if (_view.IsInit() && !keepsHighlights) UpdateSelection(meta);
}

// Avoids needless updates of the highlights: entering a digit can remove its note from many other cells, and
// each of them raises CellChanged.
bool BoardCells::KeepsHighlights(int index, EventType type) const {
  const bool hasDigit = (*this)[index].Number() != 0 || _model.Cells().GetCell(index) != 0;
  const bool isOfNotes = !hasDigit && (type == EventType::None || type == EventType::Update);
  return isOfNotes && _isCellSelected && index != _model.Cells().IndexOf(_model.Data().SelectedCellPosition);
}

void BoardCells::Show(int index, bool isByHint) {
  Cell& cell = (*this)[index];
  if (const int digit = _model.Cells().GetCell(index)) {
    cell.SetNumber(digit);
    cell.SetState(_model.Cells().GetCellState(index));
    if (isByHint) cell.Animation().AnimateHint();
    return;
  }
  if (cell.Number() != 0) cell.SetNumber(0);
  cell.Edits().Change(_model.Edits().GetBits(index));
}

void BoardCells::Refresh() {
  for (int i = 0; i < _model.Config().CellCount(); ++i) Show(i, false);
  UpdateSelection();
}

void BoardCells::RefreshEntered() {
  const LevelConfig& config = _model.Config();
  for (int i = 0; i < config.CellCount(); ++i)
    if (config.CellsVisibilityData[static_cast<std::size_t>(i)] == 0 && _model.Cells().GetCell(i) != 0)
      Show(i, false);
  UpdateSelection();
}

// --- highlights

void BoardCells::SelectCurrentCell() {
  const CellPosition at = _model.Data().SelectedCellPosition;
  ClearSelection(true, CellModifier::None);
  // If a digit is chosen on the number pad, highlight this digit on the board instead of the selected cell.
  if (const auto chosen = _view.NumberFirstInputNumber()) return HighlightChosenNumber(*chosen);
  Cell& selected = At(at);
  if (IsSettingOn(SettingsItemType::HighlightAreas))
    ForEachZone(at, _rules.Areas, [this](const BoardZones::Zone& zone) {
      for (const int cell : zone.Cells) (*this)[cell].SetModifier(CellModifier::NearSelected);
      _view.OnAreaHighlighted(zone);
    });
  if (const int number = selected.Number()) {
    if (IsSettingOn(SettingsItemType::HighlightIdenticalNumbers)) HighlightSameNumbers(at, number);
    if (IsSettingOn(SettingsItemType::HighlightDuplicates)) HighlightRepeatErrorNumbers(at, number);
  }
  selected.SetModifier(CellModifier::Selected);
  _isCellSelected = true;
  _view.OnSelected(&selected);
}

void BoardCells::ClearSelection(bool changeFlag, CellModifier modifier) {
  for (const base::Ref<Cell>& cell : _cells) {
    cell->SetModifier(_rules.AlwaysClearsToNone ? CellModifier::None : modifier);
    cell->Edits().ClearHighlighting();
  }
  if (changeFlag) _isCellSelected = false;
  _view.OnSelected(nullptr);
}

void BoardCells::HighlightSameNumbers(std::optional<CellPosition> at, int number) {
  if (!_comparesDigits) return;
  const Cell* origin = at ? &At(*at) : nullptr;
  for (int i = 0; i < Count(); ++i) {
    Cell& cell = (*this)[i];
    cell.Edits().Highlight(number);
    if (cell.Number() != number) continue;
    const bool isWrong = (&cell == origin || _rules.MarksEveryWrongDigit) && cell.State() == CellState::Error;
    cell.SetModifier(isWrong ? CellModifier::Error : CellModifier::SameNumber);
    _view.OnSameNumber(i);
  }
}

void BoardCells::HighlightChosenNumber(int number) {
  if (IsSettingOn(SettingsItemType::HighlightIdenticalNumbers)) HighlightSameNumbers({}, number);
  if (!IsSettingOn(SettingsItemType::HighlightDuplicates)) return;
  for (int i = 0; i < Count(); ++i) {
    const CellPosition at = _model.GetInverseFlattenIndex(i);
    if ((*this)[i].Number() == number && IsHasMistake(at, number)) HighlightRepeatErrorNumbers(at, number);
  }
}

void BoardCells::HighlightRepeatErrorNumbers(CellPosition at, int number) {
  if (!_comparesDigits) return;
  ForEachZone(at, _rules.Duplicates, [&](const BoardZones::Zone& zone) {
    for (const int index : zone.Cells)
      if (Cell& cell = (*this)[index]; cell.Number() == number) cell.SetModifier(CellModifier::Error);
  });
}

bool BoardCells::IsHasMistake(CellPosition at, int number) const {
  bool isRepeated = false;
  ForEachZone(at, _rules.Duplicates, [&](const BoardZones::Zone& zone) {
    isRepeated |=
        std::ranges::count(zone.Cells, number, [&](int index) { return (*this)[index].Number(); }) > 1;
  });
  return isRepeated;
}

bool BoardCells::FindRepeatNumbers(CellPosition at, int number) {
  bool isFound = false;
  ForEachZone(at, _rules.Duplicates, [&](const BoardZones::Zone& zone) {
    for (const int index : zone.Cells)
      if (Cell& cell = (*this)[index]; cell.Number() == number) {
        cell.AnimateRepeatNumbers();
        isFound = true;
      }
  });
  return isFound;
}

void BoardCells::HighlightCell(CellPosition at, const HighlightParams& params) {
  const LevelConfig& config = _model.Config();
  if (at.x >= 0 && at.y >= 0 && at.x < config.Width && at.y < config.Height) At(at).CustomizeCell(params);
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
    const int selected = _model.Cells().GetCell(_model.Data().SelectedCellPosition);
    if (selected != 0 && IsSettingOn(SettingsItemType::HighlightIdenticalNumbers))
      HighlightSameNumbers(meta.CellPosition, selected);
  }
  // Without mistake checking, a full board counts as complete even if some digits are wrong. Don't play the
  // animation of a solved board in this case.
  if (!_model.IsResolved() && !IsSettingOn(SettingsItemType::MistakesLimit) &&
      !IsSettingOn(SettingsItemType::AutoCheckMistakes)) {
    if (IsSettingOn(SettingsItemType::HighlightDuplicates))
      meta.Type = meta.Type & ~EventType::AllComplete;
    else if (_model.Cells().IsAllCellsFull())
      return;
  }
  _view.Animate(meta);
}

// --- touches

Cell* BoardCells::GetCellOrDefault(base::Vec2 world) const {
  if (_view.IsPaused()) return nullptr;
  const auto found = std::ranges::find_if(_cells, [&](const auto& cell) { return cell->Contains(world); });
  return found == _cells.end() ? nullptr : found->Get();
}

void BoardCells::OnCellClick(const Cell& cell) {
  const auto found = std::ranges::find(_cells, &cell, [](const auto& each) { return each.Get(); });
  if (found == _cells.end()) return;
  CellClick.Invoke(_model.GetInverseFlattenIndex(static_cast<int>(found - _cells.begin())));
}

}  // namespace game
