// Which pieces of path make a stage of the map.
#pragma once

#include <optional>
#include <vector>

namespace seasons {

enum class MapNodeType { Start = 0, Middle = 1, Finish = 2 };

// How many levels each piece has room for.
struct MapCapacities {
  int Start = 0;
  int Middle = 0;
  std::vector<int> Finishes;
};

struct PlannedNode {
  MapNodeType Type = MapNodeType::Start;
  int Levels = 0;
  friend bool operator==(const PlannedNode&, const PlannedNode&) = default;
};

struct StagePlan {
  std::vector<PlannedNode> Nodes;  // from the bottom
  std::size_t Finish = 0;          // which of the finishes
};

// A start, as many middles as it takes, and the smallest finish that holds the rest; where none does, the
// finish of the stage before, or else the largest. Throws std::invalid_argument for pieces without room.
StagePlan PlanStage(int levels, const MapCapacities& capacities,
                    std::optional<std::size_t> finishBefore = {});

}  // namespace seasons
