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
  for (int i = 0; _board && i < 9; ++i) {
    engine::Node& cell = _cellTemplate.Make(*_board);
    cell.SetActive(true);
    const auto graphics = cell.GetAllInChildren<engine::Graphic>();
    const bool isNearSelected = i / 3 == 1 || i % 3 == 1;
    graphics.front()->SetColour(cells.Lines);
    graphics.back()->SetColour(i == 4 ? cells.Selected : isNearSelected ? cells.NearSelected : cells.Default);
  }
}

void ToggleView::OnValueShown(bool isOn, bool /*atOnce*/) {
  if (_board) _board->SetActive(!isOn);
  if (_checkmark) _checkmark->SetActive(isOn);
}

}  // namespace ui
