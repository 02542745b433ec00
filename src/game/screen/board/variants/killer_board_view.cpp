#include "game/screen/board/variants/killer_board_view.h"

#include "engine/canvas/canvas.h"
#include "engine/motion/animate.h"
#include "engine/scene/node.h"
#include "game/screen/board/variants/cage_colours.h"
#include "game/screen/board/variants/killer_cell.h"

namespace game {

void KillerBoardView::Describe(engine::Fields& fields) {
  ClassicLikeBoardView::Describe(fields);
  fields("selectedCard", _selectedCardTemplate);
}

void KillerBoardView::UnInitialize() {
  ClassicLikeBoardView::UnInitialize();
  if (_selectedCard) _selectedCard->SetActive(false);
}

void KillerBoardView::CreateBoard(const LevelConfig& config) {
  ClassicLikeBoardView::CreateBoard(config);
  CreateCages(config);
}

void KillerBoardView::CreateCages(const LevelConfig& config) {
  const std::vector<int> colours = PaintGroups(config, {});
  for (std::size_t group = 0; group < config.Groups.size(); ++group) {
    const std::vector<int>& cage = config.Groups[group];
    const int firstCell = *std::ranges::min_element(cage);  // the leftmost cell in the cage's top row
    for (const int index : cage) {
      auto& cell = static_cast<KillerCell&>(Cells()[index]);
      const int contactSides = GetSideContact(cage, index, config.Width);
      const int sum = index == firstCell ? CalcGroupSum(config, static_cast<int>(group)) : 0;
      std::optional<CageOutline> outline;
      if (contactSides != ContactAll) outline = GetGroupItemSprite(contactSides, sum);
      cell.ShowCage(outline, FindSmallCorners(cage, index, config.Width), sum);
      cell.SetGroupColorIndex(colours[group]);
    }
  }
}

void KillerBoardView::ChangeBoardSize() {
  ClassicLikeBoardView::ChangeBoardSize();
  for (const auto& cell : Cells().All())
    static_cast<KillerCell&>(*cell).GroupItem().SetWidth(ThinLineWidth());
}

void KillerBoardView::AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) {
  ClassicLikeBoardView::AnimateBoardAlpha(boardAlpha, cellAlpha, time);
  if (_selectedCard) engine::FadeTo(*_selectedCard->Get<engine::OpacityGroup>(), cellAlpha, time);
}

void KillerBoardView::ChangeTheme(const ui::IPalette& palette) {
  ClassicLikeBoardView::ChangeTheme(palette);
  if (Cells().IsCellSelected() && !IsPaused())
    OnSelectionChanged(&Cells().CellAt(Model().Data().SelectedCellPosition));
}

void KillerBoardView::OnSelectionChanged(const Cell* cell) {
  const bool isShown = cell && Palette().IsMulticolor();
  if (isShown && !_selectedCard) _selectedCard = _selectedCardTemplate.Make(Container());
  if (!_selectedCard) return;
  _selectedCard->SetActive(isShown);
  if (isShown) _selectedCard->SetPosition(cell->node().Position());
}

}  // namespace game
