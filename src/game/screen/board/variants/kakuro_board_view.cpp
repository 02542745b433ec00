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
  for (const int clueCell : config.DeadPoints) {
    const int columnSum = config.CellsKeysVerticalData[clueCell];
    const int rowSum = config.CellsKeysHorizontalData[clueCell];
    CellAt(clueCell).ShowClue(columnSum, rowSum);
    clueAreas.push_back({clueCell});
  }
  for (const auto& [begin, end] : FindOutlines(clueAreas, config.Width)) Lines().AddBoldLine(begin, end);
}

void KakuroBoardView::ChangeBoardSize() {
  BoardViewInteractable::ChangeBoardSize();
  constexpr int SizeForDefaultTexts = 9;
  const LevelConfig& config = Model().Config();
  const bool suitsDefaultTexts = config.Width == SizeForDefaultTexts && config.Height == SizeForDefaultTexts;
  for (int i = 0; i < config.CellCount(); ++i) {
    CellAt(i).SetLineWidth(ThinLineWidth());
    if (!suitsDefaultTexts) CellAt(i).UpdateTextsSizes();
  }
  if (Window()) PlaceCaptionBelowBoard();
}

void KakuroBoardView::PlaceCaptionBelowBoard() {
  // All sizes are in window units.
  constexpr float CaptionScale = 10;
  constexpr float CaptionScaleOnTablets = 15;
  // Distances from the lower edge of the board's background to the middle of the caption.
  constexpr float CaptionDistance = 10.5f;
  constexpr float CaptionDistanceOnTablets = 13;
  const bool isTablet = core::ScreenUtils::IsTablet();
  const float scale = isTablet ? CaptionScaleOnTablets : CaptionScale;
  const float distance = isTablet ? CaptionDistanceOnTablets : CaptionDistance;
  const engine::Node& boardBackground = *Window()->GameArea().Parent();
  const float windowUnitSize = std::abs(boardBackground.WorldScale().x);
  const float lowerEdge = boardBackground.WorldCorners()[0].y;
  _caption->SetScale(scale * windowUnitSize);
  _caption->SetWorldPosition({node().WorldPosition().x, lowerEdge - distance * windowUnitSize});
}

void KakuroBoardView::ChangeTheme(const ui::Palette& palette) {
  BoardViewInteractable::ChangeTheme(palette);
  if (IsPaused()) Cells().ClearSelection(OnlyRemoveHighlights, CellModifier::None);
}

// Every row or column of digits has a clue cell before it.
void KakuroBoardView::OnAreaHighlighted(const BoardZones::Zone& area) {
  using enum KakuroCell::SelectionType;
  const int firstCell = area.Cells.front();
  const bool isRow = area.CompletionEvent == EventType::HLineComplete;
  const int clueCell = isRow ? firstCell - 1 : firstCell - Cells().Width();
  CellAt(clueCell).SetSelection(isRow ? Right : Bottom);
}

void KakuroBoardView::OnSelectionChanged(const Cell* selectedCell) {
  // Update the caption even if `selectedCell` is null. It is also null while a digit is chosen on the number
  // pad, and entering this digit changes the possible combinations.
  _caption->Get<KakuroCombinationsView>()->Show(
      GetCombinations(Model(), Model().Data().SelectedCellPosition));
  if (selectedCell) return;
  for (const int clueCell : Model().Config().DeadPoints)
    CellAt(clueCell).SetSelection(KakuroCell::SelectionType::None);
}

}  // namespace game
