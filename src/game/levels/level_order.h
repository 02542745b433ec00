// Ordinary classic levels in a fixed order. The remote configuration enables this for some players. They get
// the next level only after they have won the current one. Until then, the same level is selected again.
#pragma once

#include <map>

#include "base/disposable.h"
#include "core/saves/save_file.h"
#include "game/core/play/level_events_provider.h"
#include "game/levels/level_provider.h"
#include "serialization/records/progress.h"

namespace core {
class IConfigController;
}

namespace game {

// Reads once from the remote value "level_order" which order this player has.
class LevelOrderController {
 public:
  LevelOrderController(const core::IConfigController& config, bool isAlwaysDisabled,
                       LevelDataUtils& difficulties);
  game::LevelOrder LevelOrder() const { return _order; }

 private:
  game::LevelOrder _order = game::LevelOrder::Default;
};

// The lists of level ids, one for each difficulty.
class LevelOrderSerializationController {
 public:
  explicit LevelOrderSerializationController(const std::vector<DifficultyOrderFile>& files);
  int GetLevelsCount(base::LevelDifficulty difficulty) const;
  int GetLevelId(base::LevelDifficulty difficulty, int index) const;  // 0 if there is none

 private:
  std::map<base::LevelDifficulty, std::vector<int>> _levels;
};

// Stores how far the player is in each list, in "diff_order.dat".
class DifficultiesOrderSerializationController {
 public:
  explicit DifficultiesOrderSerializationController(base::Path file) : _file(std::move(file)) {}
  static bool IsDifficultySupported(base::LevelDifficulty difficulty);
  // Returns −1 if this difficulty has no fixed order.
  int GetNextIndexByDifficulty(base::LevelDifficulty difficulty) const;
  void UpdateNextIndexByDifficulty(base::LevelDifficulty difficulty);
  void ResetNextIndexByDifficulty(base::LevelDifficulty difficulty);

 private:
  void Set(base::LevelDifficulty difficulty, int index);
  core::SaveFile<serialization::DifficultiesOrderData> _file;
};

class LevelOrderProvider final : public ForwardingLevelProvider, public base::DisposableObject {
 public:
  struct Player {
    base::Path File;  // "diff_order.dat"
    IExcludedLevelSaveManager& Excluded;
    LevelEventsProvider& Events;
  };
  LevelOrderProvider(ILevelProvider& levels, LevelOrderSerializationController order, const Player& player);

  using ForwardingLevelProvider::TryGetLevelData;
  // If there is no order for the difficulty, or if the list contains an invalid level, the level comes from
  // the other provider.
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override;
  using ForwardingLevelProvider::GetLevelData;
  // If the difficulty of a classic level is given, the other properties are ignored.
  LevelConfig GetLevelData(base::GameMode mode, const LevelProperties& properties) override;

 private:
  std::optional<LevelConfig> TryGetNextInOrder(base::LevelDifficulty difficulty);
  void OnLevelResolved(const LevelConfig& level);

  LevelOrderSerializationController _order;
  DifficultiesOrderSerializationController _positions;
  IExcludedLevelSaveManager& _excluded;
};

// The provider for new levels that the player starts from the menu.
struct CoreOnlyLevelProviderResolver {
  ILevelProvider& LevelProvider;
};

}  // namespace game
