#include "ui/themes/toggle_view.h"

#include "engine/draw/graphic.h"

namespace ui {

void ToggleView::Describe(engine::Fields& fields) {
  Toggle::Describe(fields);
  fields("ground", _ground);
  fields("board", _board);
  fields("checkmark", _checkmark);
  fields("cell", _cell);
}

void ToggleView::ShowPalette(const Palette& palette) {
  const ColorsData::CellsColors& cells = palette.Board.CellsColors;
  if (_ground) _ground->SetColour(palette.General.Background1Color);
  for (int i = 0; _board && i < 9; ++i) {
    engine::Node& cell = _cell.Make(*_board);
    cell.SetActive(true);
    const auto parts = cell.GetAllInChildren<engine::Graphic>();
    const bool isInCross = i / 3 == 1 || i % 3 == 1;
    parts.front()->SetColour(cells.Lines);
    parts.back()->SetColour(i == 4 ? cells.Selected : isInCross ? cells.NearSelected : cells.Default);
  }
}

void ToggleView::OnValueShown(bool isOn) {
  if (_board) _board->SetActive(!isOn);
  if (_checkmark) _checkmark->SetActive(isOn);
}

}  // namespace ui
