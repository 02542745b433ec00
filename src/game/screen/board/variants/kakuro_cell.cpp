#include "game/screen/board/variants/kakuro_cell.h"

#include "engine/scene/node.h"
#include "ui/themes/palette.h"

namespace game {

void ClueHalf::Describe(engine::Fields& fields) {
  Graphic::Describe(fields);
  fields("bottom", _isBottom);
}

void ClueHalf::BuildMesh(engine::Mesh& mesh) {
  const base::Vec2 upperRight = node().Size() / 2;
  const base::Vec2 lowerLeft = -upperRight;
  const base::Vec2 upperLeft{lowerLeft.x, upperRight.y};
  const base::Vec2 lowerRight{upperRight.x, lowerLeft.y};
  for (const base::Vec2 corner : {upperLeft, lowerRight, _isBottom ? lowerLeft : upperRight})
    mesh.vertices.push_back({.position = corner, .colour = GetColour().ToRgba8()});
  mesh.triangles = {0, 1, 2};
}

void KakuroCell::Describe(engine::Fields& fields) {
  Cell::Describe(fields);
  fields("bottom", _bottom.Background);
  fields("right", _right.Background);
  fields("diagonal", _keyPointSign);
  fields("verticalText", _bottom.Sum);
  fields("horizontalText", _right.Sum);
}

void KakuroCell::ShowClue(int columnSum, int rowSum) {
  _isDeadPoint = true;
  const auto showHalf = [](const Half& half, int sum) {
    half.Background->SetEnabled(true);
    half.Sum->SetText(sum > 0 ? std::to_string(sum) : "");
  };
  showHalf(_bottom, columnSum);
  showHalf(_right, rowSum);
  const bool needsDiagonalLine = columnSum > 0 || rowSum > 0;
  _keyPointSign->SetEnabled(needsDiagonalLine);
}

void KakuroCell::UpdateTextsSizes() {
  constexpr float DigitSize = 5.2f;
  constexpr float SumSize = 2.6f;
  constexpr float NoteSize = 2.3f;
  SetDigitSize(DigitSize);
  for (const Half& half : {_bottom, _right}) half.Sum->SetSize(SumSize);
  Edits().SetFontSize(NoteSize);
}

void KakuroCell::SetSelection(SelectionType selection) {
  if (selection == _selection) return;
  _selection = selection;
  ColourHalves();
}

void KakuroCell::Animate(float time, float delay) {
  if (!_isDeadPoint) Cell::Animate(time, delay);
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

// In most themes, a highlighted half has a light background, so its sum must be dark.
void KakuroCell::ColourHalf(const Half& half, bool isSelected) const {
  const auto& board = Palette().Board;
  half.Background->SetColour(isSelected ? board.CellsColors.NearSelected : board.KakuroColors.DeadPointFill);
  half.Sum->SetColour(isSelected ? board.NumberColors.Const : board.KakuroColors.SumTextColor);
}

}  // namespace game
