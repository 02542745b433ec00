// Gives some players the ordinary classic levels in a fixed order instead of at random. The remote
// configuration selects these players.
#pragma once

#include <map>

#include "base/disposable.h"
#include "core/saves/save_file.h"
#include "game/core/play/level_events_provider.h"
#include "game/levels/selection/level_order_data.h"
#include "game/levels/selection/level_provider.h"

namespace core {
class IConfigController;
}

namespace game {

// Determines which level order this player gets, if any, from "level_order" in the remote configuration.
class LevelOrderController {
 public:
  LevelOrderController(const core::IConfigController& config, bool isAlwaysDisabled,
                       const LevelDataUtils& difficulties);
  game::LevelOrder LevelOrder() const { return _order; }

 private:
  game::LevelOrder _order = game::LevelOrder::Default;
};

// The order of the levels: a list of level ids for each difficulty.
class LevelOrderSerializationController {
 public:
  explicit LevelOrderSerializationController(const std::vector<DifficultyOrderFile>& files);
  int GetLevelsCount(base::LevelDifficulty difficulty) const;
  int GetLevelId(base::LevelDifficulty difficulty, int index) const;  // 0 if there is none

 private:
  std::map<base::LevelDifficulty, std::vector<int>> _levels;
};

// Stores how far the player has got in each difficulty's list of levels.
class DifficultiesOrderSerializationController {
 public:
  explicit DifficultiesOrderSerializationController(base::Path file) : _file(std::move(file)) {}
  static bool IsDifficultySupported(base::LevelDifficulty difficulty);
  // Returns −1 if this difficulty has no fixed order.
  int GetNextIndexByDifficulty(base::LevelDifficulty difficulty) const;
  void UpdateNextIndexByDifficulty(base::LevelDifficulty difficulty);
  void ResetNextIndexByDifficulty(base::LevelDifficulty difficulty);

 private:
  void SetNextIndex(base::LevelDifficulty difficulty, int index);
  core::SaveFile<DifficultiesOrderData> _file;
};

class LevelOrderProvider final : public ForwardingLevelProvider, public base::DisposableObject {
 public:
  struct Player {
    base::Path File;  // "diff_order.dat"
    IExcludedLevelSaveManager& ExcludedLevels;
    LevelEventsProvider& Events;
  };
  LevelOrderProvider(ILevelProvider& levels, LevelOrderSerializationController order, const Player& player);

  using ForwardingLevelProvider::TryGetLevelData;
  // Returns the next level in the fixed order. If there is no valid one, or if `mode` isn't classic, selects
  // a level at random.
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override;
  using ForwardingLevelProvider::GetLevelData;
  // For a classic level, if `properties` contains a difficulty, returns the next level in the fixed order and
  // ignores everything else in `properties`.
  LevelConfig GetLevelData(base::GameMode mode, const LevelProperties& properties) override;

 private:
  std::optional<LevelConfig> TryGetNextInOrder(base::LevelDifficulty difficulty);
  void OnLevelResolved(const LevelConfig& level);

  LevelOrderSerializationController _levelIds;
  DifficultiesOrderSerializationController _nextIndexes;
  IExcludedLevelSaveManager& _excludedLevels;
};

// Refers to the provider that selects the next level after the player has chosen a difficulty.
struct CoreOnlyLevelProviderResolver {
  ILevelProvider& LevelProvider;
};

}  // namespace game
