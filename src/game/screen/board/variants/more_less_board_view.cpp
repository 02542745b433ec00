#include "game/screen/board/variants/more_less_board_view.h"

#include "engine/scene/node.h"

namespace game {

namespace {
constexpr int SlotRightOf(int cell) {
  return 2 * cell;
}
constexpr int SlotBelow(int cell) {
  return 2 * cell + 1;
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
  _signs.assign(static_cast<std::size_t>(2 * config.CellCount()), nullptr);
  for (int cell = 0; cell < config.CellCount(); ++cell) {
    const auto firstSymbol = static_cast<std::size_t>(4 * cell);
    CreateSign(SlotRightOf(cell), config.SignsInfo[firstSymbol + 2]);
    CreateSign(SlotBelow(cell), config.SignsInfo[firstSymbol + 3]);
  }
}

void MoreLessBoardView::CreateSign(int slot, char symbol) {
  if (symbol != '>' && symbol != '<') return;
  const int cell = slot / 2;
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

void MoreLessBoardView::ChangeTheme(const ui::IPalette& palette) {
  ClassicLikeBoardView::ChangeTheme(palette);
  for (const auto& sign : _signs)
    if (sign) sign->ChangeTheme(palette);
  if (IsPaused()) Cells().ClearSelection(false, CellModifier::None);
}

void MoreLessBoardView::SetIsPaused(bool isPaused) {
  if (_signsNode) _signsNode->SetActive(!isPaused);
  ClassicLikeBoardView::SetIsPaused(isPaused);
}

// --- highlights of the signs

void MoreLessBoardView::OnAreaHighlighted(const BoardZones::Zone& area) {
  for (const int cell : area.Cells) {
    if (area.CompletionFlag != EventType::VLineComplete)
      HighlightSign(SlotRightOf(cell), CellModifier::NearSelected);
    if (area.CompletionFlag != EventType::HLineComplete)
      HighlightSign(SlotBelow(cell), CellModifier::NearSelected);
  }
}

void MoreLessBoardView::OnSelectionChanged(const Cell* cell) {
  if (cell)
    return HighlightSignsAround(Model().Cells().IndexOf(Model().Data().SelectedCellPosition),
                                CellModifier::Selected);
  for (int slot = 0; slot < std::ssize(_signs); ++slot) HighlightSign(slot, CellModifier::None);
}

void MoreLessBoardView::HighlightSignsAround(int index, CellModifier modifier) const {
  for (const int slot :
       {SlotRightOf(index), SlotBelow(index), SlotRightOf(index - 1), SlotBelow(index - Cells().Width())})
    HighlightSign(slot, modifier);
}

void MoreLessBoardView::HighlightSign(int slot, CellModifier modifier) const {
  if (slot < 0) return;
  if (const auto& sign = _signs[static_cast<std::size_t>(slot)]) sign->SetModifier(modifier);
}

}  // namespace game
