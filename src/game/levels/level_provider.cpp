#include "game/levels/level_provider.h"

#include "core/project_context.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/unlock_difficulty.h"

namespace game {

using base::GameMode;
using base::GameType;
using base::LevelDifficulty;

ILevelStorage* Provider::Find(GameMode mode) const {
  const auto found = _levels.find(mode);
  return found == _levels.end() ? nullptr : found->second;
}

std::set<LevelDifficulty> Provider::GetAvailableDifficulties(GameMode mode) {
  const ILevelStorage* levels = Find(mode);
  auto difficulties = levels ? levels->GetAvailableDifficulties() : std::set<LevelDifficulty>{};
  if (_difficulties.GetLevelsPack() != LevelsPack::Old) {
    difficulties.erase(LevelDifficulty::Fast);
    difficulties.erase(LevelDifficulty::Giant);
    return difficulties;
  }
  difficulties.erase(LevelDifficulty::Extreme);
  difficulties.erase(LevelDifficulty::Legend);
  const auto* unlock = core::ProjectContext::GetInstance<IUnlockDifficultyController>();
  if (!unlock || !unlock->Enabled()) difficulties.erase(LevelDifficulty::Evil);
  return difficulties;
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, const LevelProperties& properties) {
  ILevelStorage* levels = Find(mode);
  return levels ? levels->TryGetLevel(properties) : std::nullopt;
}

std::optional<LevelConfig> Provider::TryGetLevelData(GameMode mode, LevelDifficulty difficulty,
                                                     IExcludedLevelSaveManager& excluded, GameType gameType) {
  ILevelStorage* levels = Find(mode);
  if (!levels) return {};
  auto dealt =
      levels->TryGetLevelFilteredOrAny(difficulty, excluded.GetExcludedLevels(mode, difficulty, gameType));
  if (!dealt) return {};
  if (dealt->AnyGot) excluded.ResetExcludedLevels(mode, difficulty, gameType);
  excluded.AddExcludedLevel(dealt->Config, gameType);
  return std::move(dealt->Config);
}

int Provider::GetFirstLevelId(GameMode mode, LevelDifficulty difficulty) {
  const ILevelStorage* levels = Find(mode);
  return levels ? levels->GetFirstLevelId(difficulty) : -1;
}

}  // namespace game
