// Selects the player's next level.
//
//   const auto level = providers.Default.TryGetLevelData(mode, LevelDifficulty::Hard, GameType::Default);
//
// The result is std::nullopt if there is no such level.
#pragma once

#include <memory>
#include <optional>
#include <set>

#include "game/levels/packs/board_storage_provider.h"
#include "game/levels/saves/save_managers.h"

namespace game {

class LevelDataUtils;

class ILevelProvider {
 public:
  virtual ~ILevelProvider() = default;
  virtual std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode mode) = 0;
  // Returns the level with these properties.
  virtual std::optional<LevelConfig> TryGetLevelData(base::GameMode mode,
                                                     const LevelProperties& properties) = 0;
  // Selects a new level, and adds it to `excludedLevels`, so that it isn't repeated too soon.
  virtual std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                                     IExcludedLevelSaveManager& excludedLevels,
                                                     base::GameType gameType) = 0;
  // Like the function above, with the provider's own list of excluded levels. If all levels of the difficulty
  // are damaged, selects one of another difficulty, preferably an easier one.
  virtual std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                                     base::GameType gameType) = 0;
  // Returns −1 if there are no levels of this difficulty.
  virtual int GetFirstLevelId(base::GameMode mode, base::LevelDifficulty difficulty) = 0;

  // These functions throw std::invalid_argument if there is no such level.
  virtual LevelConfig GetLevelData(base::GameMode mode, const LevelProperties& properties);
  LevelConfig GetLevelData(base::GameMode mode, base::LevelDifficulty difficulty, base::GameType gameType);

  // Currently unused:
  LevelConfig GetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                           IExcludedLevelSaveManager& excludedLevels, base::GameType gameType);
};

// Selects levels at random. No level is repeated until all levels of its difficulty have been used.
class Provider final : public ILevelProvider {
 public:
  Provider(BoardStorageProvider::Storages levels, IExcludedLevelSaveManager& excludedLevels,
           const LevelDataUtils& difficulties)
      : _levels(std::move(levels)), _excludedLevels(excludedLevels), _difficulties(difficulties) {}

  std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode mode) override;
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, const LevelProperties& properties) override;
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             IExcludedLevelSaveManager& excludedLevels,
                                             base::GameType gameType) override;
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override;
  int GetFirstLevelId(base::GameMode mode, base::LevelDifficulty difficulty) override;

 private:
  ILevelStorage* FindStorage(base::GameMode mode) const;

  BoardStorageProvider::Storages _levels;
  IExcludedLevelSaveManager& _excludedLevels;
  const LevelDataUtils& _difficulties;
};

// The level providers for ordinary levels and for daily challenges.
struct LevelProviders {
  LevelProviders(BoardStorageProvider& levels, IExcludedLevelSaveManager& excludedLevels,
                 const LevelDataUtils& difficulties)
      : Default(levels.NormalGameStorage(), excludedLevels, difficulties),
        DailyChallenge(levels.DcGameStorage(), excludedLevels, difficulties) {}

  Provider Default;
  Provider DailyChallenge;
};

}  // namespace game
