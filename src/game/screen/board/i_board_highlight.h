// Colours individual cells while a hint is being explained.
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
  DigitCol = 2,  // the digit in the cell
  DigitNum = 3,  // shows `Param` as a pulsing digit; 0 shows the notes instead
  EditsBack = 4  // has no effect
};

struct HighlightParams {
  HgType Type = HgType::None;
  base::Colour Color;
  // For Back and DigitCol: 0 shows the colour at once, and 1 fades it in. Higher values start the fade later:
  // 2 first waits as long as one fade takes, 3 as long as two fades, and so on.
  int Param = 0;
};

class IBoardViewHighlightable {
 public:
  virtual ~IBoardViewHighlightable() = default;
  virtual void HighlightCell(CellPosition position, const HighlightParams& params) = 0;
  // Returns the node of a cell, for example to place a speech bubble or a score animation there.
  virtual engine::Node& GetCellTransform(CellPosition position) const = 0;
  // Returns true if there are signs on the lines between the cells of a box.
  virtual bool HasSigns() const = 0;
};

}  // namespace game
