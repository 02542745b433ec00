// The greater/less board: a classic board with ">" and "<" signs between cells.
#pragma once

#include "game/screen/board/classic_like_board_view.h"
#include "game/screen/board/variants/more_less_sign.h"

namespace game {

class MoreLessBoardView final : public ClassicLikeBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: sign; plus those of the base class

  // The signs at two sides of a cell. They are null if there is no sign.
  struct CellSigns {
    base::Ref<MoreLessSign> Right;
    base::Ref<MoreLessSign> Below;
  };
  const std::vector<CellSigns>& Signs() const { return _signs; }  // one entry for each cell

  void ChangeBoardSize() override;
  void SetIsPaused(bool isPaused) override;
  void OnAreaHighlighted(const BoardZones::Zone& area) override;
  void OnSameNumber(int index) override { HighlightSignsAround(index, Cells()[index].Modifier()); }
  void OnSelectionChanged(const Cell* selectedCell) override;
  void OnCellColoured(int index, base::Colour colour) override;

 protected:
  HighlightRules GetHighlightRules() const override;
  void CreateBoard(const LevelConfig& config) override;
  void ChangeTheme(const ui::Palette& palette) override;

 private:
  enum class Side { Right, Below };
  base::Ref<MoreLessSign> CreateSign(int cell, Side side, char symbol);
  void HighlightSignsAround(int cell, CellModifier modifier);

  engine::Template _signTemplate;
  base::Ref<engine::Node> _signsNode;
  std::vector<CellSigns> _signs;
};

}  // namespace game
