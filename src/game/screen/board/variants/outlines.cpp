#include "game/screen/board/variants/outlines.h"

#include <algorithm>
#include <set>

namespace game {

namespace {
// One side of a cell. Don't reorder the fields: after sorting, edges that form a straight line must be next
// to each other.
struct CellEdge {
  bool IsVertical;
  int Line;   // y of a horizontal edge, x of a vertical one
  int Start;  // x or y where the edge begins
  auto operator<=>(const CellEdge&) const = default;

  base::Vec2 Corner(int position) const {
    const base::Vec2 horizontal{static_cast<float>(position), static_cast<float>(Line)};
    return IsVertical ? base::Vec2{horizontal.y, horizontal.x} : horizontal;
  }
};

CellEdge HorizontalEdge(int x, int y) {
  return {.IsVertical = false, .Line = y, .Start = x};
}
CellEdge VerticalEdge(int x, int y) {
  return {.IsVertical = true, .Line = x, .Start = y};
}

std::set<CellEdge> FindEdges(std::span<const std::vector<int>> areas, int width) {
  std::set<CellEdge> edges;
  for (const std::vector<int>& area : areas) {
    const auto hasCell = [&](int x, int y) {
      return x >= 0 && x < width && std::ranges::find(area, x + y * width) != area.end();
    };
    for (const int cell : area) {
      const int x = cell % width, y = cell / width;
      if (!hasCell(x, y - 1)) edges.insert(HorizontalEdge(x, y));
      if (!hasCell(x, y + 1)) edges.insert(HorizontalEdge(x, y + 1));
      if (!hasCell(x - 1, y)) edges.insert(VerticalEdge(x, y));
      if (!hasCell(x + 1, y)) edges.insert(VerticalEdge(x + 1, y));
    }
  }
  return edges;
}
}  // namespace

std::vector<LineAbstractData> FindOutlines(std::span<const std::vector<int>> areas, int width) {
  const std::set<CellEdge> edges = FindEdges(areas, width);
  std::vector<LineAbstractData> lines;
  for (const CellEdge& edge : edges) {
    const CellEdge previousEdge{.IsVertical = edge.IsVertical, .Line = edge.Line, .Start = edge.Start - 1};
    const bool continuesLine = edges.contains(previousEdge);
    if (!continuesLine) lines.push_back({.Begin = edge.Corner(edge.Start)});
    lines.back().End = edge.Corner(edge.Start + 1);
  }
  return lines;
}

const std::vector<LineAbstractData>& JigsawBorders::GetLinesData(const LevelConfig& config) {
  const auto [cachedLines, isNew] = _linesDataCache.try_emplace(config.PatternId);
  if (isNew) cachedLines->second = FindOutlines(config.Groups, config.Width);
  return cachedLines->second;
}

}  // namespace game
