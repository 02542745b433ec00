// The jigsaw board. It has regions of any shape instead of square boxes, and bold lines around them.
#pragma once

#include "game/screen/board/board_view_interactable.h"

namespace game {

class JigsawBoardView final : public BoardViewInteractable {
 public:
  // Fields: borderColor (the same in all themes); plus those of the base class
  void Describe(engine::Fields& fields) override;

 protected:
  HighlightRules GetHighlightRules() const override;
  void CreateBoard(const LevelConfig& config) override;
  base::Colour BoldLineColour() const override { return _borderColour; }

 private:
  base::Colour _borderColour;
};

}  // namespace game
