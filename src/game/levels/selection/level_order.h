// Selects the ordinary classic levels in a fixed order instead of at random. Only some players get the levels
// in this order, see LevelOrderController.
#pragma once

#include "base/disposable.h"
#include "game/core/play/level_events_provider.h"
#include "game/levels/selection/level_order_data.h"
#include "game/levels/selection/level_provider.h"

namespace game {

class LevelOrderProvider final : public ILevelProvider, public base::DisposableObject {
 public:
  struct Player {
    base::Path File;  // "diff_order.dat"
    IExcludedLevelSaveManager& ExcludedLevels;
    LevelEventsProvider& Events;
  };
  // `randomLevels` is used for everything that has no fixed order.
  LevelOrderProvider(ILevelProvider& randomLevels, LevelOrderSerializationController order,
                     const Player& player);

  // Returns the next level in the fixed order. If there is no valid one, or if `mode` isn't classic, selects
  // a level at random.
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override;
  using ILevelProvider::GetLevelData;
  // For a classic level, if `properties` contains a difficulty, returns the next level in the fixed order and
  // ignores everything else in `properties`.
  LevelConfig GetLevelData(base::GameMode mode, const LevelProperties& properties) override;

  std::set<base::LevelDifficulty> GetAvailableDifficulties(base::GameMode mode) override {
    return _randomLevels.GetAvailableDifficulties(mode);
  }
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode,
                                             const LevelProperties& properties) override {
    return _randomLevels.TryGetLevelData(mode, properties);
  }
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             IExcludedLevelSaveManager& excludedLevels,
                                             base::GameType gameType) override {
    return _randomLevels.TryGetLevelData(mode, difficulty, excludedLevels, gameType);
  }
  int GetFirstLevelId(base::GameMode mode, base::LevelDifficulty difficulty) override {
    return _randomLevels.GetFirstLevelId(mode, difficulty);
  }

 private:
  std::optional<LevelConfig> TakeNextInOrder(base::LevelDifficulty difficulty);
  void OnLevelResolved(const LevelConfig& level);

  ILevelProvider& _randomLevels;
  LevelOrderSerializationController _levelIds;
  DifficultiesOrderSerializationController _nextIndexes;
  IExcludedLevelSaveManager& _excludedLevels;
};

// Refers to the provider that selects the next level after the player has chosen a difficulty.
struct CoreOnlyLevelProviderResolver {
  ILevelProvider& LevelProvider;
};

}  // namespace game
