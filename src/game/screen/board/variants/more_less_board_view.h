// The greater/less board: a classic one with signs between its cells. The strip below a sign is highlighted
// together with the cells beside it.
#pragma once

#include "game/screen/board/classic_like_board_view.h"
#include "game/screen/board/variants/more_less_sign.h"

namespace game {

class MoreLessBoardView final : public ClassicLikeBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // sign

  // Two for each cell: the one to its right, then the one below it; none where the level has none.
  const std::vector<base::Ref<MoreLessSign>>& Signs() const { return _signs; }

  void ChangeBoardSize() override;
  void SetIsPaused(bool isPaused) override;
  void OnAreaHighlighted(const BoardZones::Zone& area) override;
  void OnSameNumber(int index) override { HighlightAround(index, Cells()[index].Modifier()); }
  void OnSelected(const Cell* cell) override;

 protected:
  HighlightRules Highlighting() const override;
  void CreateBoard(const LevelConfig& config) override;
  void ChangeTheme(const ui::IPalette& palette) override;

 private:
  void Highlight(int slot, CellModifier modifier) const;
  void HighlightAround(int index, CellModifier modifier) const;

  engine::Template _signTemplate;
  base::Ref<engine::Node> _allSigns;
  std::vector<base::Ref<MoreLessSign>> _signs;
};

}  // namespace game
