#include "engine/draw/visible_parts.h"

#include <algorithm>
#include <array>
#include <bit>
#include <cstdint>

namespace engine {

namespace {
constexpr int CellsPerSide = 32;
// A grid of cells that covers the picture. Each row has one bit per cell.
using Cells = std::array<std::uint32_t, CellsPerSide>;

bool HasVisiblePixel(const Bitmap& bitmap, int y, int firstX, int endX) {
  const std::uint8_t* const row = &bitmap.rgba[std::size_t{4} * bitmap.width * y];
  for (int x = firstX; x < endX; ++x)
    if (row[x * 4 + 3] != 0) return true;
  return false;
}

Cells FindVisibleCells(const Bitmap& bitmap) {
  Cells cells{};
  const auto firstPixelOf = [&](int column) { return column * bitmap.width / CellsPerSide; };
  for (int y = 0; y < bitmap.height; ++y) {
    std::uint32_t& row = cells[static_cast<std::size_t>(y * CellsPerSide / bitmap.height)];
    for (int column = 0; column < CellsPerSide; ++column) {
      const std::uint32_t cell = std::uint32_t{1} << column;
      const bool isKnown = (row & cell) != 0;
      if (!isKnown && HasVisiblePixel(bitmap, y, firstPixelOf(column), firstPixelOf(column + 1))) row |= cell;
    }
  }
  return cells;
}

// Also selects the neighbours of all selected cells.
Cells AddNeighbours(const Cells& cells) {
  Cells result{};
  for (std::size_t row = 0; row < cells.size(); ++row) {
    const std::uint32_t above = row > 0 ? cells[row - 1] : 0;
    const std::uint32_t below = row + 1 < cells.size() ? cells[row + 1] : 0;
    const std::uint32_t column = above | cells[row] | below;
    result[row] = column << 1 | column | column >> 1;
  }
  return result;
}
}  // namespace

std::vector<base::Rect> FindVisibleParts(const Bitmap& bitmap) {
  constexpr int MinSide = CellsPerSide * 2;
  if (std::min(bitmap.width, bitmap.height) < MinSide) return {};
  std::vector<base::Rect> parts;
  const Cells cells = AddNeighbours(FindVisibleCells(bitmap));
  for (auto row = cells.begin(); row != cells.end();) {
    const auto endRow = std::find_if(row, cells.end(), [&](std::uint32_t other) { return other != *row; });
    for (int column = 0; column < CellsPerSide && *row >> column != 0;) {
      const int first = column + std::countr_zero(*row >> column);
      const int width = std::countr_one(*row >> first);
      parts.push_back(
          {static_cast<float>(first) / CellsPerSide, static_cast<float>(row - cells.begin()) / CellsPerSide,
           static_cast<float>(width) / CellsPerSide, static_cast<float>(endRow - row) / CellsPerSide});
      column = first + width;
    }
    row = endRow;
  }
  return parts;
}

}  // namespace engine
