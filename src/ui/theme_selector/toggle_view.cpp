#include "ui/theme_selector/toggle_view.h"

#include "engine/draw/graphic.h"

namespace ui {

void ToggleView::Describe(engine::Fields& fields) {
  Toggle::Describe(fields);
  fields("ground", _background);
  fields("board", _previewBoard);
  fields("checkmark", _checkmark);
  fields("cell", _cellTemplate);
}

void ToggleView::ShowThemePreview(const Palette& palette) {
  const ColorsData::CellsColors& cells = palette.Board.CellsColors;
  if (_background) _background->SetColour(palette.General.Background1Color);
  if (!_previewBoard) return;
  constexpr int RowCount = 3;
  constexpr int ColumnCount = 3;
  for (int i = 0; i < RowCount * ColumnCount; ++i) {
    engine::Node& cell = _cellTemplate.Make(*_previewBoard);
    cell.SetActive(true);
    const bool isInMiddleRow = i / ColumnCount == 1;
    const bool isInMiddleColumn = i % ColumnCount == 1;
    base::Colour cellColour = cells.Default;
    if (isInMiddleRow || isInMiddleColumn) cellColour = cells.NearSelected;
    if (isInMiddleRow && isInMiddleColumn) cellColour = cells.Selected;
    const auto graphics = cell.GetAllInChildren<engine::Graphic>();
    engine::Graphic& border = *graphics.front();
    engine::Graphic& square = *graphics.back();
    border.SetColour(cells.Lines);
    square.SetColour(cellColour);
  }
}

void ToggleView::OnValueShown(bool isOn) {
  if (_previewBoard) _previewBoard->SetActive(!isOn);
  if (_checkmark) _checkmark->SetActive(isOn);
}

}  // namespace ui
