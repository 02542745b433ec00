// The kakuro board. It has clue cells, which contain the sum of the digits to their right or below them. The
// sums for the selected cell are highlighted.
#pragma once

#include "game/screen/board/board_view_interactable.h"
#include "game/screen/board/variants/kakuro_cell.h"

namespace game {

class KakuroBoardView final : public BoardViewInteractable {
 public:
  // Fields: caption (below the board); plus those of the base class
  void Describe(engine::Fields& fields) override;

  void ChangeBoardSize() override;
  void OnAreaHighlighted(const BoardZones::Zone& area) override;
  void OnSelectionChanged(const Cell* selectedCell) override;

 protected:
  HighlightRules GetHighlightRules() const override { return {.AlwaysClearsToNone = true}; }
  void CreateBoard(const LevelConfig& config) override;
  void ChangeTheme(const ui::Palette& palette) override;
  base::Colour BoldLineColour() const override { return Palette().Board.KakuroColors.DeadPointStroke; }

 private:
  KakuroCell& CellAt(int index) { return static_cast<KakuroCell&>(Cells()[index]); }
  void PlaceCaptionBelowBoard();

  base::Ref<engine::Node> _caption;
};

}  // namespace game
