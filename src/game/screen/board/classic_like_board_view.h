// A board that is divided into rectangular boxes. Bold lines surround each box and the whole board.
#pragma once

#include "game/screen/board/board_view_interactable.h"

namespace game {

class ClassicLikeBoardView : public BoardViewInteractable {
 protected:
  void CreateBoard(const LevelConfig& config) override;
};

}  // namespace game
