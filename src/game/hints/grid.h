// Tables for the boxes, columns and rows of a 9 × 9 board, in this order. The order matters: the search for
// hints stops at the first hint it finds.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/cell_set.h"
#include "game/hints/smart_hint_solution.h"

namespace game {

inline constexpr int GridSize = 9;
inline constexpr int GridCells = GridSize * GridSize;
inline constexpr int AllDigitsMask = 0b11'1111'1110;
inline constexpr std::array ZoneKinds{ZoneType::BOX, ZoneType::COL, ZoneType::ROW};

struct Zone {
  ZoneType kind = ZoneType::NONE;
  int indexInKind = 0;  // 0 to 8, among the zones of the same kind
  int index = 0;        // 0 to 26, among all zones
  std::array<std::uint8_t, GridSize> cells{};
  CellSet cellSet;
};

struct Grid {
  std::array<Zone, 3 * GridSize> zones{};
  // For each cell, the indexes of its box, column and row.
  std::array<std::array<std::uint8_t, 3>, GridCells> zonesOfCell{};
  // For each cell, its position in its box, column and row, from 0 to 8.
  std::array<std::array<std::uint8_t, 3>, GridCells> positionInZone{};
  std::array<CellSet, GridCells> peers{};  // the 20 other cells in the same box, column or row

  static constexpr int KindIndexOf(ZoneType kind) {
    if (kind == ZoneType::BOX) return 0;
    return kind == ZoneType::COL ? 1 : 2;
  }
  constexpr const Zone& GetZone(ZoneType kind, int indexInKind) const {
    return zones[GridSize * KindIndexOf(kind) + indexInKind];
  }
  constexpr const Zone& ZoneOfCell(int cell, ZoneType kind) const {
    return zones[zonesOfCell[cell][KindIndexOf(kind)]];
  }
};

namespace detail {

constexpr int CellOfZone(ZoneType kind, int indexInKind, int position) {
  if (kind == ZoneType::ROW) return GridSize * indexInKind + position;
  if (kind == ZoneType::COL) return GridSize * position + indexInKind;
  return GridSize * (indexInKind / 3 * 3 + position / 3) + indexInKind % 3 * 3 + position % 3;
}

constexpr Grid MakeGrid() {
  Grid grid;
  for (int kindIndex = 0; kindIndex < 3; ++kindIndex) {
    for (int indexInKind = 0; indexInKind < GridSize; ++indexInKind) {
      Zone& zone = grid.zones[GridSize * kindIndex + indexInKind];
      zone.kind = ZoneKinds[kindIndex];
      zone.indexInKind = indexInKind;
      zone.index = GridSize * kindIndex + indexInKind;
      for (int position = 0; position < GridSize; ++position) {
        const int cell = CellOfZone(zone.kind, indexInKind, position);
        zone.cells[position] = static_cast<std::uint8_t>(cell);
        zone.cellSet |= CellSet::Of(cell);
        grid.zonesOfCell[cell][kindIndex] = static_cast<std::uint8_t>(zone.index);
        grid.positionInZone[cell][kindIndex] = static_cast<std::uint8_t>(position);
      }
    }
  }
  for (int cell = 0; cell < GridCells; ++cell) {
    for (int zoneIndex : grid.zonesOfCell[cell]) grid.peers[cell] |= grid.zones[zoneIndex].cellSet;
    grid.peers[cell] -= CellSet::Of(cell);
  }
  return grid;
}

}  // namespace detail

inline constexpr Grid grid = detail::MakeGrid();

}  // namespace game
