// The magnified copy of a cell, which floats over it where cells are too small to write notes into.
#pragma once

#include "base/colour.h"
#include "engine/scene/component.h"
#include "game/core/board/board_model.h"

namespace game {

class ZoomedCellController : public engine::Component {
 public:
  virtual void Initialize(BoardModel& model) = 0;
  virtual void Show(CellPosition at, engine::Node& cell) = 0;
  virtual void Hide() = 0;
  virtual void OnZoom(float zoom) = 0;  // of the board below it
  virtual void SetBackgroundColor(base::Colour colour) = 0;
};

}  // namespace game
