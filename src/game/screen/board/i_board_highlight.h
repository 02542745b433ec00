// How an explanation colours single cells of the board. A cell keeps that look until it is highlighted in any
// other way.
//
//   auto& cells = dynamic_cast<IBoardViewHighlightable&>(board.View().Cells());
//   cells.HighlightCell({4, 0}, {HgType::Back, palette.Hint.Target});
#pragma once

#include "base/colour.h"
#include "game/core/board/board_terms.h"

namespace engine {
class Node;
}

namespace game {

enum class HgType {
  None = 0,
  Back = 1,      // the background
  DigitCol = 2,  // the digit that stands there
  DigitNum = 3,  // the digit `Param`, pulsing; 0 shows the notes instead
  EditsBack = 4  // draws nothing
};

struct HighlightParams {
  HgType Type = HgType::None;
  base::Colour Color;
  // For colours: 0 sets them at once, 1 fades them in, 2 does so after the first, and so on.
  int Param = 0;
};

class IBoardViewHighlightable {
 public:
  virtual ~IBoardViewHighlightable() = default;
  virtual void HighlightCell(CellPosition at, const HighlightParams& params) = 0;
  // Where the cell is, for bubbles and for scores that fly from it.
  virtual engine::Node& GetCellTransform(CellPosition at) const = 0;
};

}  // namespace game
