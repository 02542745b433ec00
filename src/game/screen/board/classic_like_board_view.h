// A board of square boxes: bold lines around each of them and around the whole.
#pragma once

#include "game/screen/board/board_view_interactable.h"

namespace game {

class ClassicLikeBoardView : public BoardViewInteractable {
 protected:
  void CreateBoard(const LevelConfig& config) override;
};

}  // namespace game
