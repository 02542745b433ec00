#include "features/seasons/screens/map/map_plan.h"

#include <algorithm>
#include <stdexcept>

namespace seasons {

namespace {
std::size_t ChooseFinish(int levels, const MapCapacities& capacities,
                         std::optional<std::size_t> finishBefore) {
  int remaining = std::max(levels - capacities.Start, 0);
  if (remaining > 0 && capacities.Middle > 0) remaining = (remaining - 1) % capacities.Middle + 1;
  const std::vector<int>& finishes = capacities.Finishes;
  std::optional<std::size_t> best;
  for (std::size_t index = 0; index < finishes.size(); ++index)
    if (finishes[index] >= remaining && (!best || finishes[index] < finishes[*best])) best = index;
  const auto largest = static_cast<std::size_t>(std::ranges::max_element(finishes) - finishes.begin());
  return best.value_or(finishBefore.value_or(largest));
}
}  // namespace

StagePlan PlanStage(int levels, const MapCapacities& capacities, std::optional<std::size_t> finishBefore) {
  if (capacities.Finishes.empty()) throw std::invalid_argument("a map needs a finish node");
  StagePlan plan{.Finish = ChooseFinish(levels, capacities, finishBefore)};
  if (levels <= 0) return plan;
  // If the levels fill the start piece exactly, the last one moves to a finish piece.
  const int first = levels == capacities.Start ? levels - 1 : std::min(levels, capacities.Start);
  plan.Nodes.push_back({MapNodeType::Start, first});

  const int finish = capacities.Finishes[plan.Finish];
  for (int left = levels - first; left > 0; left -= plan.Nodes.back().Levels) {
    const bool isFinish = left <= finish + 1;
    const int capacity = isFinish ? finish : capacities.Middle;
    if (capacity <= 0) throw std::invalid_argument("a map node must have room for at least one level");
    plan.Nodes.push_back({isFinish ? MapNodeType::Finish : MapNodeType::Middle, std::min(left, capacity)});
  }
  return plan;
}

}  // namespace seasons
