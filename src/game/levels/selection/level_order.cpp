#include "game/levels/selection/level_order.h"

#include <algorithm>

#include "core/reports/config_errors.h"
#include "core/settings/config_controller.h"
#include "game/levels/difficulty/level_data_utils.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
constexpr std::string_view ConfigKey = "level_order";

}  // namespace

LevelOrderController::LevelOrderController(const core::IConfigController& config, bool isAlwaysDisabled,
                                           const LevelDataUtils& difficulties) {
  if (isAlwaysDisabled) return;
  const bool hasExtremeLevels = difficulties.GetLevelsPack() == LevelsPack::DefaultExtreme;
  if (!hasExtremeLevels) {
    core::ReportConfigError("DB did not contain extreme difficulty. level_order parameter cannot be applied",
                            core::HandleError::ReasonType::logic_error);
    return;
  }
  const int orderNumber = config.TryGetValue<int>(ConfigKey).value_or(0);
  if (orderNumber < 0) core::ReportConfigError(ConfigKey);
  const auto order = static_cast<game::LevelOrder>(orderNumber);
  const bool isFixedOrder = order == game::LevelOrder::Line1 || order == game::LevelOrder::Line2;
  if (isFixedOrder) _order = order;
}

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

LevelOrderProvider::LevelOrderProvider(ILevelProvider& levels, LevelOrderSerializationController order,
                                       const Player& player)
    : ForwardingLevelProvider(levels),
      _levelIds(std::move(order)),
      _nextIndexes(player.File),
      _excludedLevels(player.ExcludedLevels) {
  Subscribe(player.Events.LevelFinished,
            [this](bool isWin, const ILevelMetaInfo* info, const LevelConfig& level, const LevelStatistics&) {
              if (isWin && GameTypeOf(info) == GameType::Default) OnLevelResolved(level);
            });
}

std::optional<LevelConfig> LevelOrderProvider::TryGetLevelData(GameMode mode, LevelDifficulty difficulty,
                                                               GameType gameType) {
  if (mode == GameMode::Classic)
    if (auto level = TryGetNextInOrder(difficulty)) return level;
  return Levels().TryGetLevelData(mode, difficulty, gameType);
}

LevelConfig LevelOrderProvider::GetLevelData(GameMode mode, const LevelProperties& properties) {
  if (mode == GameMode::Classic && properties.difficulty)
    return GetLevelData(mode, *properties.difficulty, GameType::Default);
  return Levels().GetLevelData(mode, properties);
}

std::optional<LevelConfig> LevelOrderProvider::TryGetNextInOrder(LevelDifficulty difficulty) {
  int firstUnsolvedIndex = _nextIndexes.GetNextIndexByDifficulty(difficulty);
  const int levelCount = _levelIds.GetLevelsCount(difficulty);
  const bool hasFixedOrder = firstUnsolvedIndex >= 0 && levelCount > 0;
  if (!hasFixedOrder) return {};
  const bool areAllLevelsSolved = firstUnsolvedIndex >= levelCount;
  if (areAllLevelsSolved) {
    _nextIndexes.ResetNextIndexByDifficulty(difficulty);
    _excludedLevels.ResetExcludedLevels(GameMode::Classic, difficulty, GameType::Default);
    firstUnsolvedIndex = 0;
  }
  const int levelId = _levelIds.GetLevelId(difficulty, firstUnsolvedIndex);
  auto level = Levels().TryGetLevelData(GameMode::Classic, {.id = levelId, .difficulty = difficulty});
  if (level) _excludedLevels.AddExcludedLevel(*level, GameType::Default);
  return level;
}

// Moves on to the next level if the player has won the expected one. Ignores all modes except classic,
// because their levels can have the same ids.
void LevelOrderProvider::OnLevelResolved(const LevelConfig& level) {
  if (level.Mode != GameMode::Classic) return;
  const int index = _nextIndexes.GetNextIndexByDifficulty(level.Difficulty);
  const bool hasNextLevel = index >= 0 && index < _levelIds.GetLevelsCount(level.Difficulty);
  if (!hasNextLevel) return;
  const int expectedId = _levelIds.GetLevelId(level.Difficulty, index);
  if (level.LevelId == expectedId) _nextIndexes.UpdateNextIndexByDifficulty(level.Difficulty);
}

}  // namespace game
