/*
 * Builds the signs from the level data and recolours them together with the cells around them. A
 * sign belongs to the cell on its left or above it, and _signs is indexed by cell, so the
 * callbacks that receive cell indexes look signs up directly. A cell's four neighbouring signs are
 * therefore spread over its own entry and those of its left and upper neighbours. CreateBoard must
 * fill _signs before a highlight arrives, because the lookups don't check the index.
 */
#include "game/screen/board/variants/more_less_board_view.h"

#include "engine/scene/node.h"

namespace game {

namespace {
void Highlight(const base::Ref<MoreLessSign>& sign, CellModifier modifier) {
  if (sign) sign->SetModifier(modifier);
}
}  // namespace

void MoreLessBoardView::Describe(engine::Fields& fields) {
  ClassicLikeBoardView::Describe(fields);
  fields("sign", _signTemplate);
}

HighlightRules MoreLessBoardView::GetHighlightRules() const {
  return {.HighlightedAreas = HighlightRules::LinesAndBox,
          .MarksEveryWrongDigit = true,
          .AlwaysClearsToNone = true};
}

void MoreLessBoardView::CreateBoard(const LevelConfig& config) {
  // The base class goes first because CreateSign reads the positions of Cells().
  ClassicLikeBoardView::CreateBoard(config);
  _signsNode = Container().AddChild("signs");
  _signs.clear();
  // `SignsInfo` has four characters for each cell, one for each of its sides.
  constexpr int SymbolsPerCell = 4;
  constexpr int RightSymbol = 2;
  constexpr int LowerSymbol = 3;
  for (int cell = 0; cell < config.CellCount(); ++cell) {
    // Cell 5 owns the characters 20 to 23: its right sign is at 22 and its lower one at 23. The
    // left and upper characters are skipped, since the neighbours on those sides create these
    // signs.
    const int firstSymbol = SymbolsPerCell * cell;
    _signs.push_back({.Right = CreateSign(cell, Side::Right, config.SignsInfo[firstSymbol + RightSymbol]),
                      .Below = CreateSign(cell, Side::Below, config.SignsInfo[firstSymbol + LowerSymbol])});
  }
}

base::Ref<MoreLessSign> MoreLessBoardView::CreateSign(int cell, Side side, char symbol) {
  // Any other character means that there is no sign. The null is still stored, so that the indexes
  // of _signs match the cells.
  const bool hasSign = symbol == '>' || symbol == '<';
  if (!hasSign) return nullptr;
  const bool isBelow = side == Side::Below;
  // Half a cell from the centre is the middle of the shared edge. The y axis points up, so the
  // lower edge has a negative offset.
  const base::Vec2 offsetToEdge = isBelow ? base::Vec2{0, -0.5f} : base::Vec2{0.5f, 0};
  auto& sign = _signTemplate.Make<MoreLessSign>(*_signsNode);
  sign.node().SetPosition(Cells()[cell].node().Position() + offsetToEdge * CellSize());
  sign.Initialize(symbol == '>', isBelow, Palette());
  return sign;
}

void MoreLessBoardView::ChangeBoardSize() {
  ClassicLikeBoardView::ChangeBoardSize();
  for (const auto& [right, below] : _signs)
    for (const auto& sign : {right, below})
      if (sign) sign->SetLineWidth(ThinLineWidth());
}

void MoreLessBoardView::ChangeTheme(const ui::Palette& palette) {
  ClassicLikeBoardView::ChangeTheme(palette);
  for (const auto& [right, below] : _signs)
    for (const auto& sign : {right, below})
      if (sign) sign->ChangeTheme(palette);
  if (IsPaused()) Cells().ClearSelection(OnlyRemoveHighlights, CellModifier::None);
}

void MoreLessBoardView::SetIsPaused(bool isPaused) {
  // The node is null until CreateBoard has run.
  if (_signsNode) _signsNode->SetActive(!isPaused);
  ClassicLikeBoardView::SetIsPaused(isPaused);
}

// --- highlights of the signs

void MoreLessBoardView::OnAreaHighlighted(const BoardZones::Zone& area) {
  const bool isRow = area.CompletionEvent == EventType::HLineComplete;
  const bool isColumn = area.CompletionEvent == EventType::VLineComplete;
  for (const int cell : area.Cells) {
    // In a row, only the right signs lie between two of its cells, and in a column only the lower
    // ones. Any other area gets both, including the signs on its right and lower borders.
    if (!isColumn) Highlight(_signs[cell].Right, CellModifier::NearSelected);
    if (!isRow) Highlight(_signs[cell].Below, CellModifier::NearSelected);
  }
}

void MoreLessBoardView::OnSelectionChanged(const Cell* selectedCell) {
  if (selectedCell) {
    const int selectedIndex = Model().Cells().IndexOf(Model().Data().SelectedCellPosition);
    HighlightSignsAround(selectedIndex, CellModifier::Selected);
  } else {
    for (const auto& [right, below] : _signs)
      for (const auto& sign : {right, below}) Highlight(sign, CellModifier::None);
  }
}

void MoreLessBoardView::OnCellColoured(int index, base::Colour colour) {
  // The Custom modifier also shows the disc behind each sign.
  const bool isTooDarkForSigns = colour == Palette().Hint.Target;
  if (isTooDarkForSigns) HighlightSignsAround(index, CellModifier::Custom);
}

// With a width of 9, cell 10 has its own two signs, the right sign of cell 9 and the lower sign of
// cell 1. Cell 9 starts a row, so the right sign of cell 8, at the end of the row above, must be
// left out.
void MoreLessBoardView::HighlightSignsAround(int cell, CellModifier modifier) {
  const int width = Cells().Width();
  const bool isInFirstColumn = cell % width == 0;
  const bool isInFirstRow = cell < width;
  Highlight(_signs[cell].Right, modifier);
  Highlight(_signs[cell].Below, modifier);
  if (!isInFirstColumn) Highlight(_signs[cell - 1].Right, modifier);
  if (!isInFirstRow) Highlight(_signs[cell - width].Below, modifier);
}

}  // namespace game
