// The lines around areas of a board, as few and as long as can be: an edge that two areas share is drawn
// once, and edges that follow each other in a straight line are one.
#pragma once

#include <map>
#include <span>
#include <vector>

#include "base/geometry.h"
#include "game/core/level/level_config.h"

namespace game {

// Between two corners of cells, to the right or down; (0, 0) is the upper left one of the board.
struct LineAbstractData {
  base::Vec2 Begin;
  base::Vec2 End;
  friend bool operator==(const LineAbstractData&, const LineAbstractData&) = default;
};

// Each area is a list of cells on a board of that width.
std::vector<LineAbstractData> Outline(std::span<const std::vector<int>> areas, int width);

// The borders of every jigsaw pattern that has been played; one for the application.
class JigsawBorders {
 public:
  const std::vector<LineAbstractData>& GetLinesData(const LevelConfig& config);

 private:
  std::map<int, std::vector<LineAbstractData>> _linesDataCache;  // by pattern
};

}  // namespace game
