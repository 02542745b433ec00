#include "servers/frame/turns.h"

#include "servers/frame/call.h"

namespace servers {

using ItemsByRound = std::map<int, int>;

// Calculates the item for `round` from the item of the latest earlier round. Returns std::nullopt if there is
// no earlier round.
static std::optional<int> FindNextItem(const ItemsByRound& chosenItems, int round, int itemCount) {
  const auto nextRound = chosenItems.lower_bound(round);
  if (nextRound == chosenItems.begin()) return std::nullopt;
  const auto& [earlierRound, earlierItem] = *std::prev(nextRound);
  const int steps = (round - earlierRound) % itemCount;
  return (earlierItem % itemCount + steps) % itemCount;
}

int ChooseInTurn(const Call& call, std::string_view name, int round, std::size_t count, int firstItem) {
  auto chosenItems = call.Load<ItemsByRound>(name);
  const auto itemCount = static_cast<int>(count);
  const auto chosenBefore = chosenItems.find(round);
  if (chosenBefore != chosenItems.end()) return std::clamp(chosenBefore->second, 0, itemCount - 1);
  const int nextItem = FindNextItem(chosenItems, round, itemCount).value_or(firstItem);
  const int item = std::clamp(nextItem, 0, itemCount - 1);
  chosenItems.emplace(round, item);
  call.Save(name, chosenItems);
  return item;
}

}  // namespace servers
