// Decides which pieces make up the path of a map's stage.
#pragma once

#include <optional>
#include <vector>

namespace seasons {

enum class MapNodeType { Start = 0, Middle = 1, Finish = 2 };

// How many levels fit on each kind of piece.
struct MapCapacities {
  int Start = 0;
  int Middle = 0;
  std::vector<int> FinishPieces;
};

struct PlannedNode {
  MapNodeType Type = MapNodeType::Start;
  int LevelCount = 0;
  friend bool operator==(const PlannedNode&, const PlannedNode&) = default;
};

struct StagePlan {
  std::vector<PlannedNode> Nodes;  // from bottom to top
  std::size_t FinishIndex = 0;     // index in MapCapacities::FinishPieces
};

// Plans the path of one stage, which begins with a start piece. If the start piece isn't large enough, middle
// pieces follow as needed, and then a finish piece. The finish piece is the smallest one with room for the
// remaining levels. If none is large enough, the previous stage's finish piece is used, or the largest one if
// there is no previous stage.
//
// Throws std::invalid_argument if there is no finish piece, or if a piece has no room for levels.
StagePlan PlanStage(int levelCount, const MapCapacities& capacities,
                    std::optional<std::size_t> previousFinishIndex = {});

}  // namespace seasons
