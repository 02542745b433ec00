#include "features/seasons/screens/map/map_plan.h"

#include <algorithm>
#include <stdexcept>

namespace seasons {

namespace {
// Returns how many levels remain for the finish piece when the start and middle pieces are full. If the
// levels fill the middle pieces exactly, the finish piece replaces the last middle piece.
int CountLevelsForFinishPiece(int levelCount, const MapCapacities& capacities) {
  const int levelsAfterStart = std::max(levelCount - capacities.Start, 0);
  if (levelsAfterStart == 0 || capacities.Middle <= 0) return levelsAfterStart;
  const int remainder = levelsAfterStart % capacities.Middle;
  return remainder == 0 ? capacities.Middle : remainder;
}

std::size_t ChooseFinishPiece(int levelCount, const MapCapacities& capacities,
                              std::optional<std::size_t> finishIndexIfNoneFits) {
  const int neededCapacity = CountLevelsForFinishPiece(levelCount, capacities);
  const std::vector<int>& finishes = capacities.FinishPieces;
  std::optional<std::size_t> smallestFit;
  for (std::size_t index = 0; index < finishes.size(); ++index) {
    const bool fits = finishes[index] >= neededCapacity;
    if (fits && (!smallestFit || finishes[index] < finishes[*smallestFit])) smallestFit = index;
  }
  if (smallestFit) return *smallestFit;
  const auto largestIndex = static_cast<std::size_t>(std::ranges::max_element(finishes) - finishes.begin());
  return finishIndexIfNoneFits.value_or(largestIndex);
}

// If the levels would fill the start piece exactly, leaves the last one for a finish piece.
int CountLevelsInStart(int levelCount, const MapCapacities& capacities) {
  const bool wouldFillStart = levelCount == capacities.Start;
  return wouldFillStart ? levelCount - 1 : std::min(levelCount, capacities.Start);
}

// Plans one of the pieces above the start piece.
PlannedNode PlanNextNode(int remainingLevels, int middleCapacity, int finishCapacity) {
  const bool fitsOnFinishPiece = remainingLevels <= finishCapacity;
  const bool lastLevelNeedsSecondFinishPiece = remainingLevels == finishCapacity + 1;
  const bool isFinish = fitsOnFinishPiece || lastLevelNeedsSecondFinishPiece;
  const int capacity = isFinish ? finishCapacity : middleCapacity;
  if (capacity <= 0) throw std::invalid_argument("a map node must have room for at least one level");
  return {isFinish ? MapNodeType::Finish : MapNodeType::Middle, std::min(remainingLevels, capacity)};
}
}  // namespace

StagePlan PlanStage(int levelCount, const MapCapacities& capacities,
                    std::optional<std::size_t> finishIndexIfNoneFits) {
  if (capacities.FinishPieces.empty()) throw std::invalid_argument("a map needs a finish node");
  StagePlan plan{.FinishIndex = ChooseFinishPiece(levelCount, capacities, finishIndexIfNoneFits)};
  if (levelCount <= 0) return plan;
  const int levelsInStart = CountLevelsInStart(levelCount, capacities);
  plan.Nodes.push_back({MapNodeType::Start, levelsInStart});
  const int finishCapacity = capacities.FinishPieces[plan.FinishIndex];
  int remainingLevels = levelCount - levelsInStart;
  while (remainingLevels > 0) {
    plan.Nodes.push_back(PlanNextNode(remainingLevels, capacities.Middle, finishCapacity));
    remainingLevels -= plan.Nodes.back().LevelCount;
  }
  return plan;
}

}  // namespace seasons
