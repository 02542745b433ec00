// Tables for the zones of a 9 × 9 board: first the boxes, then the columns, then the rows. The search for
// hints goes through the zones in this order and stops at the first hint, so the order decides which hint the
// player sees.
#pragma once

#include <array>
#include <cstdint>

#include "game/hints/cell_set.h"
#include "game/hints/smart_hint_solution.h"

namespace game {

inline constexpr int GridSize = 9;
inline constexpr int GridCells = GridSize * GridSize;
inline constexpr int AllDigitsMask = 0b11'1111'1110;
inline constexpr std::array ZoneOrder{ZoneType::BOX, ZoneType::COL, ZoneType::ROW};

struct Zone {
  ZoneType kind = ZoneType::NONE;
  int id = 0;      // 0 to 8, among the zones of the same kind
  int number = 0;  // 0 to 26, among all zones
  std::array<std::uint8_t, GridSize> cells{};
  CellSet set;
};

struct Grid {
  std::array<Zone, 3 * GridSize> zones{};
  // For each cell, the numbers of its box, column and row.
  std::array<std::array<std::uint8_t, 3>, GridCells> zonesOfCell{};
  // For each cell, its position in its box, column and row, from 0 to 8.
  std::array<std::array<std::uint8_t, 3>, GridCells> placeInZone{};
  std::array<CellSet, GridCells> peers{};  // the 20 other cells in the same box, column or row

  static constexpr int OrderOf(ZoneType kind) {
    return kind == ZoneType::BOX ? 0 : kind == ZoneType::COL ? 1 : 2;
  }
  constexpr const Zone& Get(ZoneType kind, int id) const { return zones[GridSize * OrderOf(kind) + id]; }
  constexpr const Zone& Around(int cell, ZoneType kind) const {
    return zones[zonesOfCell[cell][OrderOf(kind)]];
  }
};

namespace detail {

constexpr int CellOfZone(ZoneType kind, int id, int place) {
  if (kind == ZoneType::ROW) return GridSize * id + place;
  if (kind == ZoneType::COL) return GridSize * place + id;
  return GridSize * (id / 3 * 3 + place / 3) + id % 3 * 3 + place % 3;
}

constexpr Grid MakeGrid() {
  Grid grid;
  for (int order = 0; order < 3; ++order) {
    for (int id = 0; id < GridSize; ++id) {
      Zone& zone = grid.zones[GridSize * order + id];
      zone.kind = ZoneOrder[order];
      zone.id = id;
      zone.number = GridSize * order + id;
      for (int place = 0; place < GridSize; ++place) {
        const int cell = CellOfZone(zone.kind, id, place);
        zone.cells[place] = static_cast<std::uint8_t>(cell);
        zone.set |= CellSet::Of(cell);
        grid.zonesOfCell[cell][order] = static_cast<std::uint8_t>(zone.number);
        grid.placeInZone[cell][order] = static_cast<std::uint8_t>(place);
      }
    }
  }
  for (int cell = 0; cell < GridCells; ++cell) {
    for (int zone : grid.zonesOfCell[cell]) grid.peers[cell] |= grid.zones[zone].set;
    grid.peers[cell] -= CellSet::Of(cell);
  }
  return grid;
}

}  // namespace detail

inline constexpr Grid grid = detail::MakeGrid();

}  // namespace game
