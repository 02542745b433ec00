#include "servers/frame/turns.h"

#include "servers/frame/call.h"

namespace servers {

int TurnOf(const Call& call, std::string_view name, int round, std::size_t count, int first) {
  auto turns = call.Load<std::map<int, int>>(name);
  const auto things = static_cast<int>(count);
  const auto next = turns.lower_bound(round);
  if (next != turns.end() && next->first == round) return std::clamp(next->second, 0, things - 1);
  int turn = first;
  if (next != turns.begin()) {
    const auto& [lastRound, lastTurn] = *std::prev(next);
    turn = (lastTurn % things + (round - lastRound) % things) % things;
  }
  turn = std::clamp(turn, 0, things - 1);
  turns.emplace(round, turn);
  call.Save(name, turns);
  return turn;
}

}  // namespace servers
