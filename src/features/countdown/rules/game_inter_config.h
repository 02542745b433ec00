// When a level may be interrupted by an advertisement: the remote key "gameinter".
#pragma once

#include "base/scope.h"
#include "core/settings/config_controller.h"
#include "game/window/window_features.h"

namespace countdown {

using game::GameInterTriggerType;

struct GameInterConfig {
  int enabled = 1;
  // Seconds in the level, or since the last advertisement.
  float delayEasy = 72000, delayMedium = 180, delayHard = 360, delayExpert = 420, delayEvil = 420,
        delayExtreme = 120, delayLegend = 120;
  std::string triggersStr = "numbers";
  int winThreshold = 1;
  // So many cells must still be empty.
  int cellsLimitEasy = 5, cellsLimitMedium = 5, cellsLimitHard = 5, cellsLimitExpert = 5, cellsLimitEvil = 5,
      cellsLimitExtreme = 5, cellsLimitLegend = 5;

  bool Enabled() const { return enabled == 1; }
  bool HasTrigger(GameInterTriggerType trigger) const;
  // Below 0: never on this difficulty.
  float GetDelay(base::LevelDifficulty difficulty) const;
  int GetCellsLimit(base::LevelDifficulty difficulty) const;
  bool IsConfigValid() const;
};

// Follows the remote configuration. One that makes no sense is reported and gives way to the defaults.
class GameInterConfigProvider {
 public:
  explicit GameInterConfigProvider(core::IConfigController& remote);

  const GameInterConfig* GetConfig(GameInterTriggerType trigger) const;  // none: it isn't listed
  bool IsTriggerEnabled(GameInterTriggerType trigger) const;
  base::Signal<> ConfigUpdated;

 private:
  void Read(const core::IConfigController& remote);

  GameInterConfig _config;
  base::Scope _scope;
};

}  // namespace countdown
