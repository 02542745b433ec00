#include "servers/frame/turns.h"

#include "servers/frame/call.h"

namespace servers {

int ChooseInTurn(const Call& call, std::string_view name, int round, std::size_t count, int firstItem) {
  auto chosenItems = call.Load<std::map<int, int>>(name);
  const auto itemCount = static_cast<int>(count);
  const auto next = chosenItems.lower_bound(round);
  if (next != chosenItems.end() && next->first == round) return std::clamp(next->second, 0, itemCount - 1);
  int item = firstItem;
  if (next != chosenItems.begin()) {
    const auto& [lastRound, lastItem] = *std::prev(next);
    item = (lastItem % itemCount + (round - lastRound) % itemCount) % itemCount;
  }
  item = std::clamp(item, 0, itemCount - 1);
  chosenItems.emplace(round, item);
  call.Save(name, chosenItems);
  return item;
}

}  // namespace servers
