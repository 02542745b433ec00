#include "ui/themes/toggle_view.h"

#include "engine/draw/graphic.h"

namespace ui {

void ToggleView::Describe(engine::Fields& fields) {
  Toggle::Describe(fields);
  fields("ground", _background);
  fields("board", _board);
  fields("checkmark", _checkmark);
  fields("cell", _cellTemplate);
}

void ToggleView::ShowPalette(const Palette& palette) {
  const ColorsData::CellsColors& cells = palette.Board.CellsColors;
  if (_background) _background->SetColour(palette.General.Background1Color);
  if (!_board) return;
  constexpr int CellCount = 9;
  constexpr int SelectedCell = 4;
  for (int i = 0; i < CellCount; ++i) {
    engine::Node& cell = _cellTemplate.Make(*_board);
    cell.SetActive(true);
    const auto graphics = cell.GetAllInChildren<engine::Graphic>();
    const bool isNearSelected = i / 3 == 1 || i % 3 == 1;  // in the middle row or column
    base::Colour cellColour = isNearSelected ? cells.NearSelected : cells.Default;
    if (i == SelectedCell) cellColour = cells.Selected;
    graphics.front()->SetColour(cells.Lines);
    graphics.back()->SetColour(cellColour);
  }
}

void ToggleView::OnValueShown(bool isOn) {
  if (_board) _board->SetActive(!isOn);
  if (_checkmark) _checkmark->SetActive(isOn);
}

}  // namespace ui
