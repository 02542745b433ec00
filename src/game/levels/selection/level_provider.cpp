#include "game/levels/selection/level_provider.h"

#include <stdexcept>

#include "base/text.h"
#include "core/services/project_context.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "game/levels/difficulty/unlock_difficulty.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

namespace {
LevelConfig RequireLevel(std::optional<LevelConfig> level, ILevelProvider& levels, GameMode mode,
                         const std::string& errorText) {
  if (level) return *std::move(level);
  throw std::invalid_argument(levels.GetAvailableDifficulties(mode).empty() ? "Game mode not found"
                                                                            : errorText);
}

std::string FormatMissingLevelError(LevelDifficulty difficulty) {
  return base::Format("Level with difficulty \"{0}\" not found.", base::NameOf(difficulty));
}

// Returns the other difficulties in the order in which to try them: first the easier ones, from hard to easy,
// then the harder ones.
std::vector<LevelDifficulty> SortOtherDifficulties(LevelDifficulty difficulty,
                                                   const std::set<LevelDifficulty>& availableDifficulties) {
  const auto position = availableDifficulties.find(difficulty);
  if (position == availableDifficulties.end()) return {};
  std::vector sortedDifficulties(std::make_reverse_iterator(position), availableDifficulties.rend());
  sortedDifficulties.insert(sortedDifficulties.end(), std::next(position), availableDifficulties.end());
  return sortedDifficulties;
}
}  // namespace

LevelConfig ILevelProvider::GetLevelData(GameMode mode, const LevelProperties& properties) {
  return RequireLevel(TryGetLevelData(mode, properties), *this, mode, "Level not found.");
}

LevelConfig ILevelProvider::GetLevelData(GameMode mode, LevelDifficulty difficulty, GameType gameType) {
  return RequireLevel(TryGetLevelData(mode, difficulty, gameType), *this, mode,
                      FormatMissingLevelError(difficulty));
}

LevelConfig ILevelProvider::GetLevelData(GameMode mode, LevelDifficulty difficulty,
                                         IExcludedLevelSaveManager& excludedLevels, GameType gameType) {
  return RequireLevel(TryGetLevelData(mode, difficulty, excludedLevels, gameType), *this, mode,
                      FormatMissingLevelError(difficulty));
}

ILevelStorage* Provider::FindStorage(GameMode mode) const {
  const auto storage = _levels.find(mode);
  return storage == _levels.end() ? nullptr : storage->second;
}

std::set<LevelDifficulty> Provider::GetAvailableDifficulties(GameMode mode) {
  const ILevelStorage* levels = FindStorage(mode);
  auto difficulties = levels ? levels->GetAvailableDifficulties() : std::set<LevelDifficulty>{};
  const bool usesOldDifficulties = _difficulties.GetLevelsPack() == LevelsPack::Old;
  if (!usesOldDifficulties) {
    difficulties.erase(LevelDifficulty::Fast);
    difficulties.erase(LevelDifficulty::Giant);
    return difficulties;
  }
  difficulties.erase(LevelDifficulty::Extreme);
  difficulties.erase(LevelDifficulty::Legend);
  const auto* unlockController = core::ProjectContext::GetInstance<IUnlockDifficultyController>();
  const bool canUnlockDifficulties = unlockController && unlockController->Enabled();
  if (!canUnlockDifficulties) difficulties.erase(LevelDifficulty::Evil);
  return difficulties;
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, const LevelProperties& properties) {
  ILevelStorage* levels = FindStorage(mode);
  return levels ? levels->TryGetLevel(properties) : std::nullopt;
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, LevelDifficulty difficulty,
                                                     IExcludedLevelSaveManager& excludedLevels,
                                                     GameType gameType) {
  ILevelStorage* levels = FindStorage(mode);
  if (!levels) return {};
  const std::vector<int> excludedIds = excludedLevels.GetExcludedLevels(mode, difficulty, gameType);
  std::optional<SelectedLevel> selectedLevel = levels->TryGetLevelFilteredOrAny(difficulty, excludedIds);
  if (!selectedLevel) return {};
  const bool wereAllLevelsExcluded = selectedLevel->IsRepeated;
  if (wereAllLevelsExcluded) excludedLevels.ResetExcludedLevels(mode, difficulty, gameType);
  excludedLevels.AddExcludedLevel(selectedLevel->Config, gameType);
  return std::move(selectedLevel->Config);
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, LevelDifficulty difficulty,
                                                     GameType gameType) {
  if (auto level = TryGetLevelData(mode, difficulty, _excludedLevels, gameType)) return level;
  for (const LevelDifficulty otherDifficulty :
       SortOtherDifficulties(difficulty, GetAvailableDifficulties(mode)))
    if (auto level = TryGetLevelData(mode, otherDifficulty, _excludedLevels, gameType)) return level;
  return {};
}

int Provider::GetFirstLevelId(GameMode mode, LevelDifficulty difficulty) {
  const ILevelStorage* storage = FindStorage(mode);
  return storage ? storage->GetFirstLevelId(difficulty) : -1;
}

}  // namespace game
