// Which cells of a board belong together: rows, columns, boxes, regions, runs, cages. All variants differ
// here, so that the board model itself knows one rule: a zone is complete when all its cells are right.
#pragma once

#include <vector>

#include "game/core/board/board_terms.h"
#include "game/core/level/level_config.h"

namespace game {

class BoardZones {
 public:
  explicit BoardZones(const LevelConfig& config);

  struct Zone {
    EventType Completion;
    std::vector<int> Cells;
  };

  // Calls `visit(zone)` for every zone that holds the cell.
  template <class Visit>
  void ForEachZone(int cell, Visit visit) const {
    for (const int zone : _zonesOf[cell]) visit(_zones[zone]);
  }
  // The cells that lose a note when its digit is placed in `cell`, in that order.
  const std::vector<int>& Peers(int cell) const { return _peers[cell]; }

 private:
  void Add(EventType completion, std::vector<int> cells);
  void AddLines(const LevelConfig& config);
  void AddBoxes(const LevelConfig& config);
  void AddRuns(const LevelConfig& config);
  void FindPeers();

  std::vector<Zone> _zones;
  std::vector<std::vector<int>> _zonesOf;
  std::vector<std::vector<int>> _peers;
};

}  // namespace game
