// The lines of a board. Thin lines separate all cells. Most boards add bold lines, for example around boxes.
#pragma once

#include <vector>

#include "base/colour.h"
#include "base/ref.h"
#include "engine/draw/line.h"

namespace game {

class BoardLines {
 public:
  // Creates the thin lines. `board` will contain all lines, and must outlive this object. The centre of the
  // grid is the origin of `board`. `cellCount` is the number of columns and rows.
  BoardLines(engine::Node& board, base::Vec2 cellCount, base::Vec2 cellSize);

  // Both ends are corners of cells. They are measured in cells from the upper left corner of the board.
  void AddBoldLine(base::Vec2 from, base::Vec2 to);

  void SetColours(base::Colour thinLines, base::Colour boldLines);
  void FadeBoldLinesTo(base::Colour colour, float seconds);
  // Places all lines. `outwardShift` moves the outermost lines away from the centre. All arguments are in
  // world units.
  void Place(float thinLineWidth, float boldLineWidth, float outwardShift);

 private:
  struct Line {
    base::Ref<engine::Line> Shape;
    base::Vec2 From;
    base::Vec2 To;
  };
  Line MakeLine(base::Vec2 from, base::Vec2 to, int order);
  void PlaceLine(const Line& line, float width, float outwardShift);
  base::Vec2 FindLineEnd(base::Vec2 cellCorner, float outwardShift) const;

  engine::Node& _board;
  base::Vec2 _cellCount;
  base::Vec2 _cellSize;
  std::vector<Line> _thinLines;
  std::vector<Line> _boldLines;
};

}  // namespace game
