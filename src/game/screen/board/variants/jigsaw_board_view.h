// The jigsaw board: bold lines run around regions of any shape, which take the place of the boxes.
#pragma once

#include "game/screen/board/board_view_interactable.h"

namespace game {

class JigsawBoardView final : public BoardViewInteractable {
 public:
  void Describe(engine::Fields& fields) override;  // borderColor, which is the same in every theme

 protected:
  HighlightRules Highlighting() const override;
  void CreateBoard(const LevelConfig& config) override;
  base::Colour BoldLineColour() const override { return _borderColour; }

 private:
  base::Colour _borderColour;
};

}  // namespace game
