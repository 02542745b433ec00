#include "game/levels/selection/level_order.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

LevelOrderProvider::LevelOrderProvider(ILevelProvider& randomLevels, LevelOrderSerializationController order,
                                       const Player& player)
    : _randomLevels(randomLevels),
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
    if (auto level = TakeNextInOrder(difficulty)) return level;
  return _randomLevels.TryGetLevelData(mode, difficulty, gameType);
}

LevelConfig LevelOrderProvider::GetLevelData(GameMode mode, const LevelProperties& properties) {
  if (mode == GameMode::Classic && properties.difficulty)
    return GetLevelData(mode, *properties.difficulty, GameType::Default);
  return _randomLevels.GetLevelData(mode, properties);
}

std::optional<LevelConfig> LevelOrderProvider::TakeNextInOrder(LevelDifficulty difficulty) {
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
  auto level = _randomLevels.TryGetLevelData(GameMode::Classic, {.id = levelId, .difficulty = difficulty});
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
