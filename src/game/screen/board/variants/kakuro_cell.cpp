#include "game/screen/board/variants/kakuro_cell.h"

#include "engine/scene/node.h"
#include "ui/themes/palette.h"

namespace game {

void ClueHalf::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("bottom", _isBottom);
}

void ClueHalf::BuildMesh(engine::Mesh& mesh) {
  const base::Vec2 halfSize = node().Size() / 2;
  for (const base::Vec2 corner :
       {base::Vec2{-halfSize.x, halfSize.y}, {halfSize.x, -halfSize.y}, _isBottom ? -halfSize : halfSize})
    mesh.vertices.push_back({.position = corner, .colour = GetColour().ToRgba8()});
  mesh.triangles = {0, 1, 2};
}

void KakuroCell::Describe(engine::Fields& fields) {
  Cell::Describe(fields);
  fields("bottom", _bottom.Ground);
  fields("right", _right.Ground);
  fields("diagonal", _keyPointSign);
  fields("verticalText", _bottom.Sum);
  fields("horizontalText", _right.Sum);
}

void KakuroCell::ShowClue(int verticalValue, int horizontalValue) {
  _isDeadPoint = true;
  for (const auto& [half, sum] : {std::pair{_bottom, verticalValue}, {_right, horizontalValue}}) {
    half.Ground->SetEnabled(true);
    half.Sum->SetText(sum > 0 ? std::to_string(sum) : "");
  }
  _keyPointSign->SetEnabled(verticalValue > 0 || horizontalValue > 0);
}

void KakuroCell::UpdateTextsSizes() {
  SetDigitSize(5.2f);
  for (const Half& half : {_bottom, _right}) half.Sum->SetSize(2.6f);
  Edits().SetFontSize(2.3f);
}

void KakuroCell::SetSelection(SelectionType selection) {
  if (selection == _selection) return;
  _selection = selection;
  ColourHalves();
}

void KakuroCell::Animate(float time, float delay, bool isFinishAnimation) {
  if (!_isDeadPoint) Cell::Animate(time, delay, isFinishAnimation);
}

void KakuroCell::HideCell() {
  Cell::HideCell();
  for (const Half& half : {_bottom, _right}) half.Sum->SetVisible(false);
}

void KakuroCell::ShowCell() {
  Cell::ShowCell();
  for (const Half& half : {_bottom, _right}) half.Sum->SetVisible(true);
}

void KakuroCell::ChangeTheme(const ui::Palette& palette) {
  Cell::ChangeTheme(palette);
  const base::Colour strokeColour = palette.Board.KakuroColors.DeadPointStroke;
  _keyPointSign->SetColours(strokeColour, strokeColour);
  ColourHalves();
}

void KakuroCell::ColourHalves() const {
  ColourHalf(_bottom, _selection == SelectionType::Bottom);
  ColourHalf(_right, _selection == SelectionType::Right);
}

// A selected half has a light background, so its sum needs the dark colour of given digits.
void KakuroCell::ColourHalf(const Half& half, bool isSelected) const {
  const auto& board = Palette().Board;
  half.Ground->SetColour(isSelected ? board.CellsColors.NearSelected : board.KakuroColors.DeadPointFill);
  half.Sum->SetColour(isSelected ? board.NumberColors.Const : board.KakuroColors.SumTextColor);
}

}  // namespace game
