// The killer board: cages with their sums on top of the boxes. Where the theme paints the cages, a card of
// its own marks the selected cell, for the colour alone would be lost among them.
#pragma once

#include "game/screen/board/classic_like_board_view.h"

namespace game {

class KillerBoardView final : public ClassicLikeBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // selectedCard

  void UnInitialize() override;
  void ChangeBoardSize() override;
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void OnSelected(const Cell* cell) override;

 protected:
  void CreateBoard(const LevelConfig& config) override;
  void ChangeTheme(const ui::IPalette& palette) override;

 private:
  void CreateCages(const LevelConfig& config);

  engine::Template _selectedCardTemplate;
  base::Ref<engine::Node> _selectedCard;  // once a theme has needed it
};

}  // namespace game
