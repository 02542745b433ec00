// Reads the conditions for advertisements during a level from the remote configuration "gameinter".
#pragma once

#include "base/scope.h"
#include "core/settings/config_controller.h"
#include "game/window/window_features.h"

namespace countdown {

using game::GameInterTriggerType;

struct GameInterConfig {
  int enabled = 1;
  // Seconds until the next advertisement may appear. The timer restarts with each level.
  float delayEasy = 72000, delayMedium = 180, delayHard = 360, delayExpert = 420, delayEvil = 420,
        delayExtreme = 120, delayLegend = 120;
  std::string triggersStr = "numbers";
  int winThreshold = 1;
  // Advertisements only appear while at least this many cells are empty, so that they don't interrupt a level
  // that is almost finished.
  int cellsLimitEasy = 5, cellsLimitMedium = 5, cellsLimitHard = 5, cellsLimitExpert = 5, cellsLimitEvil = 5,
      cellsLimitExtreme = 5, cellsLimitLegend = 5;

  bool Enabled() const { return enabled == 1; }
  bool HasTrigger(GameInterTriggerType trigger) const;
  // GetDelay and GetCellsLimit return a negative number if this difficulty has no advertisements.
  float GetDelay(base::LevelDifficulty difficulty) const;
  int GetCellsLimit(base::LevelDifficulty difficulty) const;
  bool IsConfigValid() const;
};

// Reads the remote configuration at startup and whenever it changes. If a value is invalid, reports an error
// and uses the defaults.
class GameInterConfigProvider {
 public:
  explicit GameInterConfigProvider(core::IConfigController& remoteConfig);

  const GameInterConfig* GetConfig(GameInterTriggerType trigger) const;  // null if this trigger isn't listed
  bool IsTriggerEnabled(GameInterTriggerType trigger) const;
  base::Signal<> ConfigUpdated;

 private:
  void ReadConfig(const core::IConfigController& remoteConfig);

  GameInterConfig _config;
  base::Scope _scope;
};

}  // namespace countdown
