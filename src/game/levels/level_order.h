// Ordinary classic games in a fixed order, for players whom the remote configuration gives one. The next
// level comes when the present one is solved, until then it is dealt again.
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

// Which order this player has: "level_order", read once.
class LevelOrderController {
 public:
  LevelOrderController(const core::IConfigController& config, bool isAlwaysDisabled,
                       LevelDataUtils& difficulties);
  game::LevelOrder LevelOrder() const { return _order; }

 private:
  game::LevelOrder _order = game::LevelOrder::Default;
};

// The lists of ids.
class LevelOrderSerializationController {
 public:
  explicit LevelOrderSerializationController(const std::vector<DifficultyOrderFile>& files);
  int GetLevelsCount(base::LevelDifficulty difficulty) const;
  int GetLevelId(base::LevelDifficulty difficulty, int index) const;  // 0: there is none

 private:
  std::map<base::LevelDifficulty, std::vector<int>> _levels;
};

// How far the player is in each list: "diff_order.dat".
class DifficultiesOrderSerializationController {
 public:
  explicit DifficultiesOrderSerializationController(base::Path file) : _file(std::move(file)) {}
  static bool IsDifficultySupported(base::LevelDifficulty difficulty);
  int GetNextIndexByDifficulty(base::LevelDifficulty difficulty) const;  // -1: has no order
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
  // A level without an order, or one that its list has wrong, comes from the other provider.
  std::optional<LevelConfig> TryGetLevelData(base::GameMode mode, base::LevelDifficulty difficulty,
                                             base::GameType gameType) override;
  using ForwardingLevelProvider::GetLevelData;
  // Of a classic level only the difficulty is heeded.
  LevelConfig GetLevelData(base::GameMode mode, const LevelProperties& properties) override;

 private:
  std::optional<LevelConfig> TryGetNextInOrder(base::LevelDifficulty difficulty);
  void OnLevelResolved(const LevelConfig& level);

  LevelOrderSerializationController _order;
  DifficultiesOrderSerializationController _positions;
  IExcludedLevelSaveManager& _excluded;
};

// Where the menu's new games come from.
struct CoreOnlyLevelProviderResolver {
  ILevelProvider& LevelProvider;
};

}  // namespace game
