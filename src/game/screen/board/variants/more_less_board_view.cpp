#include "game/screen/board/variants/more_less_board_view.h"

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr int SlotsPerCell = 2;

constexpr int SlotRightOf(int cell) {
  return SlotsPerCell * cell;
}
constexpr int SlotBelow(int cell) {
  return SlotsPerCell * cell + 1;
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
  ClassicLikeBoardView::CreateBoard(config);
  _signsNode = Container().AddChild("signs");
  _signs.assign(static_cast<std::size_t>(SlotsPerCell * config.CellCount()), nullptr);
  // `SignsInfo` has four characters for each cell, one for each of its sides.
  constexpr int SymbolsPerCell = 4;
  constexpr int RightSymbol = 2;
  constexpr int LowerSymbol = 3;
  for (int cell = 0; cell < config.CellCount(); ++cell) {
    const int firstSymbol = SymbolsPerCell * cell;
    CreateSign(SlotRightOf(cell), config.SignsInfo[firstSymbol + RightSymbol]);
    CreateSign(SlotBelow(cell), config.SignsInfo[firstSymbol + LowerSymbol]);
  }
}

void MoreLessBoardView::CreateSign(int slot, char symbol) {
  const bool hasSign = symbol == '>' || symbol == '<';
  if (!hasSign) return;
  const int cell = slot / SlotsPerCell;
  const bool isBelow = slot == SlotBelow(cell);
  const base::Vec2 offsetToEdge = isBelow ? base::Vec2{0, -0.5f} : base::Vec2{0.5f, 0};
  auto& sign = _signTemplate.Make<MoreLessSign>(*_signsNode);
  sign.node().SetPosition(Cells()[cell].node().Position() + offsetToEdge * CellSize());
  sign.Initialize(symbol == '>', isBelow, Palette());
  _signs[static_cast<std::size_t>(slot)] = sign;
}

void MoreLessBoardView::ChangeBoardSize() {
  ClassicLikeBoardView::ChangeBoardSize();
  for (const auto& sign : _signs)
    if (sign) sign->SetLineWidth(ThinLineWidth());
}

void MoreLessBoardView::ChangeTheme(const ui::Palette& palette) {
  ClassicLikeBoardView::ChangeTheme(palette);
  for (const auto& sign : _signs)
    if (sign) sign->ChangeTheme(palette);
  if (IsPaused()) Cells().ClearSelection(OnlyRemoveHighlights, CellModifier::None);
}

void MoreLessBoardView::SetIsPaused(bool isPaused) {
  if (_signsNode) _signsNode->SetActive(!isPaused);
  ClassicLikeBoardView::SetIsPaused(isPaused);
}

// --- highlights of the signs

void MoreLessBoardView::OnAreaHighlighted(const BoardZones::Zone& area) {
  const bool isRow = area.CompletionEvent == EventType::HLineComplete;
  const bool isColumn = area.CompletionEvent == EventType::VLineComplete;
  for (const int cell : area.Cells) {
    if (!isColumn) HighlightSign(SlotRightOf(cell), CellModifier::NearSelected);
    if (!isRow) HighlightSign(SlotBelow(cell), CellModifier::NearSelected);
  }
}

void MoreLessBoardView::OnSelectionChanged(const Cell* selectedCell) {
  if (selectedCell) {
    const int selectedIndex = Model().Cells().IndexOf(Model().Data().SelectedCellPosition);
    HighlightSignsAround(selectedIndex, CellModifier::Selected);
  } else {
    for (int slot = 0; slot < std::ssize(_signs); ++slot) HighlightSign(slot, CellModifier::None);
  }
}

void MoreLessBoardView::HighlightSignsAround(int cell, CellModifier modifier) const {
  const int cellToTheLeft = cell - 1;
  const int cellAbove = cell - Cells().Width();
  HighlightSign(SlotRightOf(cell), modifier);
  HighlightSign(SlotBelow(cell), modifier);
  HighlightSign(SlotRightOf(cellToTheLeft), modifier);
  HighlightSign(SlotBelow(cellAbove), modifier);
}

void MoreLessBoardView::HighlightSign(int slot, CellModifier modifier) const {
  const bool isOnBoard = slot >= 0;
  if (isOnBoard && _signs[slot]) _signs[slot]->SetModifier(modifier);
}

}  // namespace game
