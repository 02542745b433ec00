// The greater/less board: a classic board with ">" and "<" signs between cells.
#pragma once

#include "game/screen/board/classic_like_board_view.h"
#include "game/screen/board/variants/more_less_sign.h"

namespace game {

class MoreLessBoardView final : public ClassicLikeBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: sign; plus those of the base class

  // Two entries for each cell: the sign to its right and the sign below it, or null if there is none.
  const std::vector<base::Ref<MoreLessSign>>& Signs() const { return _signs; }

  void ChangeBoardSize() override;
  void SetIsPaused(bool isPaused) override;
  void OnAreaHighlighted(const BoardZones::Zone& area) override;
  void OnSameNumber(int index) override { HighlightSignsAround(index, Cells()[index].Modifier()); }
  void OnSelectionChanged(const Cell* selectedCell) override;

 protected:
  HighlightRules GetHighlightRules() const override;
  void CreateBoard(const LevelConfig& config) override;
  void ChangeTheme(const ui::Palette& palette) override;

 private:
  void CreateSign(int slot, char symbol);
  void HighlightSign(int slot, CellModifier modifier) const;
  void HighlightSignsAround(int cell, CellModifier modifier) const;

  engine::Template _signTemplate;
  base::Ref<engine::Node> _signsNode;
  std::vector<base::Ref<MoreLessSign>> _signs;
};

}  // namespace game
