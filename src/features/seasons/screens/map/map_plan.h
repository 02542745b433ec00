// Chooses the map pieces for one stage. Together, they form the path on which the stage's levels lie.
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

// Plans the path of one stage: a start piece and, if the levels fill it, middle pieces and the smallest
// finish piece that has room for the remaining levels. If the finish piece is too small for just one of them,
// the path ends with a second finish piece for this level:
//
//   PlanStage(9, {.Start = 3, .Middle = 4, .FinishPieces = {2, 5}})  // start: 3, middle: 4, finish: 2
//   PlanStage(6, {.Start = 3, .Middle = 4, .FinishPieces = {2}})     // start: 3, finish: 2, finish: 1
//
// Throws std::invalid_argument if there is no finish piece, or if a piece has no room for levels.
StagePlan PlanStage(int levelCount, const MapCapacities& capacities,
                    std::optional<std::size_t> finishIndexIfNoneFits = {});

}  // namespace seasons
