// The killer board: a classic board with cages and their sums. If the theme colours the cages, the selected
// cell looks like a raised card, because a different colour alone would be hard to see.
#pragma once

#include "game/screen/board/classic_like_board_view.h"

namespace game {

class KillerBoardView final : public ClassicLikeBoardView {
 public:
  void Describe(engine::Fields& fields) override;  // Fields: selectedCard; plus those of the base class

  void UnInitialize() override;
  void ChangeBoardSize() override;
  void AnimateBoardAlpha(float boardAlpha, float cellAlpha, float time) override;
  void OnSelectionChanged(const Cell* selectedCell) override;

 protected:
  void CreateBoard(const LevelConfig& config) override;
  void ChangeTheme(const ui::Palette& palette) override;

 private:
  void CreateCages(const LevelConfig& config);
  void CreateCage(const LevelConfig& config, int cageIndex, int colourIndex);

  engine::Template _selectedCardTemplate;
  base::Ref<engine::Node> _selectedCard;  // created when first needed
};

}  // namespace game
