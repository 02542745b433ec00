// The magnified copy of the selected cell. Phones show it while the player writes notes on a large board,
// where the notes are hard to read.
#pragma once

#include "base/colour.h"
#include "engine/scene/component.h"
#include "game/core/board/board_model.h"

namespace game {

class ZoomedCellController : public engine::Component {
 public:
  virtual void Initialize(BoardModel& model) = 0;
  virtual void Show(CellPosition position, engine::Node& cell) = 0;
  virtual void Hide() = 0;
  virtual void OnZoom(float zoom) = 0;  // `zoom` is the magnification of the board
  virtual void SetBackgroundColor(base::Colour colour) = 0;
};

}  // namespace game
