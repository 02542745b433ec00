#include "game/levels/selection/level_order_data.h"

#include <algorithm>

namespace game {

using base::LevelDifficulty;

LevelOrderSerializationController::LevelOrderSerializationController(
    const std::vector<DifficultyOrderFile>& files) {
  for (const auto& [difficulty, file] : files) {
    const auto bytes = base::ReadFile(file);
    const auto order = bytes ? serialization::TryDeserialize<LevelOrderData>(*bytes) : std::nullopt;
    if (order) _levels[difficulty] = order->Levels;
  }
}

int LevelOrderSerializationController::GetLevelsCount(LevelDifficulty difficulty) const {
  const auto levelIds = _levels.find(difficulty);
  return levelIds == _levels.end() ? 0 : static_cast<int>(levelIds->second.size());
}

int LevelOrderSerializationController::GetLevelId(LevelDifficulty difficulty, int index) const {
  return index >= 0 && index < GetLevelsCount(difficulty) ? _levels.at(difficulty)[index] : 0;
}

bool DifficultiesOrderSerializationController::IsDifficultySupported(LevelDifficulty difficulty) {
  return std::ranges::count(OrderedDifficulties, difficulty) > 0;
}

int DifficultiesOrderSerializationController::GetNextIndexByDifficulty(LevelDifficulty difficulty) const {
  if (!IsDifficultySupported(difficulty)) return -1;
  const auto& orders = _file.Get().Orders;
  const auto nextIndex = orders.find(static_cast<int>(difficulty));
  return nextIndex == orders.end() ? 0 : std::max(nextIndex->second, 0);
}

void DifficultiesOrderSerializationController::SetNextIndex(LevelDifficulty difficulty, int index) {
  if (!IsDifficultySupported(difficulty)) return;
  _file.Change([&](auto& data) { data.Orders[static_cast<int>(difficulty)] = index; });
}

void DifficultiesOrderSerializationController::UpdateNextIndexByDifficulty(LevelDifficulty difficulty) {
  SetNextIndex(difficulty, GetNextIndexByDifficulty(difficulty) + 1);
}

void DifficultiesOrderSerializationController::ResetNextIndexByDifficulty(LevelDifficulty difficulty) {
  SetNextIndex(difficulty, 0);
}

}  // namespace game
