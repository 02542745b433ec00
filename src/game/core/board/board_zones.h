// Finds the zones of a board. A zone is a group of cells that belong together: a row, a column, a box, a
// jigsaw region, a kakuro run or a killer cage. It is complete if all its cells are filled and none is marked
// as wrong.
#pragma once

#include <vector>

#include "game/core/board/board_terms.h"
#include "game/core/level/level_config.h"

namespace game {

class BoardZones {
 public:
  explicit BoardZones(const LevelConfig& config);

  struct Zone {
    // The event to report when this zone is complete.
    EventType CompletionEvent;
    std::vector<int> Cells;
  };

  // Calls `visit(zone)` for each zone that contains the cell.
  template <class Visit>
  void ForEachZone(int cell, Visit visit) const {
    for (const int zoneIndex : _zonesOfCell[cell]) visit(_zones[zoneIndex]);
  }
  // Returns the cells that share a zone with `cell`, not counting killer cages. If notes are removed
  // automatically, a digit placed in `cell` disappears from the notes of these cells.
  const std::vector<int>& Peers(int cell) const { return _peers[cell]; }

 private:
  void AddZone(EventType completion, std::vector<int> cells);
  void AddRowsAndColumns(const LevelConfig& config);
  void AddBoxes(const LevelConfig& config);
  void AddRuns(const LevelConfig& config);
  void FindPeers();

  std::vector<Zone> _zones;
  std::vector<std::vector<int>> _zonesOfCell;
  std::vector<std::vector<int>> _peers;
};

}  // namespace game
