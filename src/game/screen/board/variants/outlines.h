// Finds the lines around areas of a board. Edges that form a straight line are merged.
#pragma once

#include <map>
#include <span>
#include <vector>

#include "base/geometry.h"
#include "game/core/level/level_config.h"

namespace game {

// A line from left to right or from top to bottom. Positions are counted in cells from the upper left corner
// of the board.
struct LineAbstractData {
  base::Vec2 Begin;
  base::Vec2 End;
  friend bool operator==(const LineAbstractData&, const LineAbstractData&) = default;
};

// Each area is a list of cell indexes. `width` is the number of cells in a row of the board.
std::vector<LineAbstractData> FindOutlines(std::span<const std::vector<int>> areas, int width);

// Caches the borders of each jigsaw pattern.
class JigsawBorders {
 public:
  const std::vector<LineAbstractData>& GetLinesData(const LevelConfig& config);

 private:
  std::map<int, std::vector<LineAbstractData>> _linesDataCache;  // by pattern id
};

}  // namespace game
