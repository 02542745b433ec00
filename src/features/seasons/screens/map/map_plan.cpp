#include "features/seasons/screens/map/map_plan.h"

#include <algorithm>
#include <stdexcept>

namespace seasons {

namespace {
// Returns how many levels remain for the finish piece when the start and middle pieces are full. If the
// levels fill the middle pieces exactly, the finish piece replaces the last of them.
int CountLevelsForFinishPiece(int levelCount, const MapCapacities& capacities) {
  const int levelsAfterStart = std::max(levelCount - capacities.Start, 0);
  if (levelsAfterStart == 0 || capacities.Middle <= 0) return levelsAfterStart;
  const int remainder = levelsAfterStart % capacities.Middle;
  return remainder == 0 ? capacities.Middle : remainder;
}

std::size_t ChooseFinishPiece(int levelCount, const MapCapacities& capacities,
                              std::optional<std::size_t> previousFinishIndex) {
  const int neededCapacity = CountLevelsForFinishPiece(levelCount, capacities);
  const std::vector<int>& finishes = capacities.FinishPieces;
  std::optional<std::size_t> smallestFit;
  for (std::size_t index = 0; index < finishes.size(); ++index) {
    const bool fits = finishes[index] >= neededCapacity;
    if (fits && (!smallestFit || finishes[index] < finishes[*smallestFit])) smallestFit = index;
  }
  if (smallestFit) return *smallestFit;
  const auto largestIndex = static_cast<std::size_t>(std::ranges::max_element(finishes) - finishes.begin());
  return previousFinishIndex.value_or(largestIndex);
}
}  // namespace

StagePlan PlanStage(int levelCount, const MapCapacities& capacities,
                    std::optional<std::size_t> previousFinishIndex) {
  if (capacities.FinishPieces.empty()) throw std::invalid_argument("a map needs a finish node");
  StagePlan plan{.FinishIndex = ChooseFinishPiece(levelCount, capacities, previousFinishIndex)};
  if (levelCount <= 0) return plan;
  // If the levels fill the start piece exactly, move the last one to a finish piece.
  const bool wouldFillStart = levelCount == capacities.Start;
  const int levelsInStart = wouldFillStart ? levelCount - 1 : std::min(levelCount, capacities.Start);
  plan.Nodes.push_back({MapNodeType::Start, levelsInStart});

  const int finishCapacity = capacities.FinishPieces[plan.FinishIndex];
  int remaining = levelCount - levelsInStart;
  while (remaining > 0) {
    // If one level too many remains, it gets a second finish piece.
    const bool isFinish = remaining <= finishCapacity + 1;
    const int capacity = isFinish ? finishCapacity : capacities.Middle;
    if (capacity <= 0) throw std::invalid_argument("a map node must have room for at least one level");
    const int levelsInNode = std::min(remaining, capacity);
    plan.Nodes.push_back({isFinish ? MapNodeType::Finish : MapNodeType::Middle, levelsInNode});
    remaining -= levelsInNode;
  }
  return plan;
}

}  // namespace seasons
