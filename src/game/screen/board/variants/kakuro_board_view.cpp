#include "game/screen/board/variants/kakuro_board_view.h"

#include "core/device/screen_utils.h"
#include "engine/scene/node.h"
#include "game/screen/board/variants/kakuro_combinations_view.h"
#include "game/screen/board/variants/outlines.h"

namespace game {

void KakuroBoardView::Describe(engine::Fields& fields) {
  BoardViewInteractable::Describe(fields);
  fields("caption", _caption);
}

void KakuroBoardView::CreateBoard(const LevelConfig& config) {
  BoardViewInteractable::CreateBoard(config);
  std::vector<std::vector<int>> clueAreas;  // one area for each clue cell
  for (const int index : config.DeadPoints) {
    const auto at = static_cast<std::size_t>(index);
    CellAt(index).ShowClue(config.CellsKeysVerticalData[at], config.CellsKeysHorizontalData[at]);
    clueAreas.push_back({index});
  }
  for (const auto& [begin, end] : FindOutlines(clueAreas, config.Width)) AddBoldLine(begin, end);
}

void KakuroBoardView::ChangeBoardSize() {
  BoardViewInteractable::ChangeBoardSize();
  const LevelConfig& config = Model().Config();
  for (int i = 0; i < config.CellCount(); ++i) {
    CellAt(i).SetLineWidth(ThinLineWidth());
    if (config.Width != 9 || config.Height != 9) CellAt(i).UpdateTextsSizes();
  }
  if (Window()) PlaceCaption();
}

// Places the caption between the board and the controls below it. The caption is scaled so that one of its
// units is as long as ten units of the window. On tablets, it is larger, because there is more space.
void KakuroBoardView::PlaceCaption() {
  constexpr float ScaleOnTablets = 1.5f;
  // Distances from the lower edge of the board's background to the middle of the caption.
  constexpr float CaptionDistance = 9.5f;
  constexpr float CaptionDistanceOnShortPhones = 3.5f;  // an advertisement moves the digit buttons up there
  const engine::Node& boardBackground = *Window()->GameArea().Parent();
  const float windowUnitSize = std::abs(boardBackground.WorldScale().x);
  const float captionDistance =
      core::ScreenUtils::IsShortPhone() ? CaptionDistanceOnShortPhones : CaptionDistance;
  _caption->SetScale(10 * windowUnitSize * (core::ScreenUtils::IsTablet() ? ScaleOnTablets : 1));
  _caption->SetWorldPosition(
      {node().WorldPosition().x, boardBackground.WorldCorners()[0].y - captionDistance * windowUnitSize});
}

void KakuroBoardView::ChangeTheme(const ui::IPalette& palette) {
  BoardViewInteractable::ChangeTheme(palette);
  if (IsPaused()) Cells().ClearSelection(false, CellModifier::None);
}

// The first row and the first column contain no digits, so every run has a clue cell before it.
void KakuroBoardView::OnAreaHighlighted(const BoardZones::Zone& area) {
  using enum KakuroCell::SelectionType;
  const bool isRow = area.CompletionFlag == EventType::HLineComplete;
  const int clueCell = area.Cells.front() - (isRow ? 1 : Cells().Width());
  CellAt(clueCell).SetSelection(isRow ? Right : Bottom);
}

void KakuroBoardView::OnSelectionChanged(const Cell* cell) {
  // Update the caption even if no cell is selected: a digit that was just entered changes the possible
  // combinations.
  _caption->Get<KakuroCombinationsView>()->Show(
      GetCombinations(Model(), Model().Data().SelectedCellPosition));
  if (cell) return;
  for (const int index : Model().Config().DeadPoints)
    CellAt(index).SetSelection(KakuroCell::SelectionType::None);
}

}  // namespace game
