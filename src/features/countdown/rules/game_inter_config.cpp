/*
 * Turns the remote configuration into limits per difficulty. The provider reads the JSON record,
 * validates it as a whole and keeps either that record or the defaults. Queries then go through
 * one table that links each difficulty to its delay and cell limit, and the validation walks the
 * same table.
 */
#include "features/countdown/rules/game_inter_config.h"

#include <algorithm>

#include "core/reports/config_errors.h"

// Maps the JSON keys to members. The keys belong to the remote configuration, so a member can be
// renamed here without changing its key.
template <>
struct core::JsonRecord<countdown::GameInterConfig> {
  using Config = countdown::GameInterConfig;
  static constexpr std::tuple Fields{JsonField{"enabled", &Config::enabled},
                                     JsonField{"delayEasy", &Config::delayEasy},
                                     JsonField{"delayMedium", &Config::delayMedium},
                                     JsonField{"delayHard", &Config::delayHard},
                                     JsonField{"delayExpert", &Config::delayExpert},
                                     JsonField{"delayEvil", &Config::delayEvil},
                                     JsonField{"delayExtreme", &Config::delayExtreme},
                                     JsonField{"delayLegend", &Config::delayLegend},
                                     JsonField{"triggersStr", &Config::triggersStr},
                                     JsonField{"winThreshold", &Config::winThreshold},
                                     JsonField{"cellsLimitEasy", &Config::cellsLimitEasy},
                                     JsonField{"cellsLimitMedium", &Config::cellsLimitMedium},
                                     JsonField{"cellsLimitHard", &Config::cellsLimitHard},
                                     JsonField{"cellsLimitExpert", &Config::cellsLimitExpert},
                                     JsonField{"cellsLimitEvil", &Config::cellsLimitEvil},
                                     JsonField{"cellsLimitExtreme", &Config::cellsLimitExtreme},
                                     JsonField{"cellsLimitLegend", &Config::cellsLimitLegend}};
};

namespace countdown {

namespace {
// Holds pointers to members instead of values, so that one constant table serves every
// GameInterConfig.
struct DifficultyLimits {
  base::LevelDifficulty difficulty;
  float GameInterConfig::*delay;
  int GameInterConfig::*cells;
  // A negative delay or cell limit means no advertisements. Where this is false, such a value
  // makes the whole configuration invalid.
  bool mayBeNegative = false;
};
constexpr bool MayBeNegative = true;

// A difficulty without a row gets -1 from both getters and so has no advertisements, and
// IsConfigValid doesn't examine its values. A new difficulty therefore needs a row here as well as
// its fields and JSON keys.
constexpr auto LimitsByDifficulty = std::to_array<DifficultyLimits>({
    {base::LevelDifficulty::Easy, &GameInterConfig::delayEasy, &GameInterConfig::cellsLimitEasy},
    {base::LevelDifficulty::Medium, &GameInterConfig::delayMedium, &GameInterConfig::cellsLimitMedium},
    {base::LevelDifficulty::Hard, &GameInterConfig::delayHard, &GameInterConfig::cellsLimitHard},
    {base::LevelDifficulty::Expert, &GameInterConfig::delayExpert, &GameInterConfig::cellsLimitExpert},
    {base::LevelDifficulty::Evil, &GameInterConfig::delayEvil, &GameInterConfig::cellsLimitEvil},
    {base::LevelDifficulty::Extreme, &GameInterConfig::delayExtreme, &GameInterConfig::cellsLimitExtreme,
     MayBeNegative},
    {base::LevelDifficulty::Legend, &GameInterConfig::delayLegend, &GameInterConfig::cellsLimitLegend,
     MayBeNegative},
});

const DifficultyLimits* FindLimits(base::LevelDifficulty difficulty) {
  const auto limits = std::ranges::find(LimitsByDifficulty, difficulty, &DifficultyLimits::difficulty);
  // The pointer refers to the constant table, so it stays valid for the whole run.
  return limits == LimitsByDifficulty.end() ? nullptr : &*limits;
}
}  // namespace

bool GameInterConfig::HasTrigger(GameInterTriggerType trigger) const {
  // The order must match the numeric values of GameInterTriggerType, which serve as the index. A
  // value above 2 makes at() throw std::out_of_range.
  constexpr std::array Names{"none", "numbers", "cells"};
  // This is a substring search, so the separator doesn't matter: "numbers,cells" has both
  // triggers.
  return triggersStr.find(Names.at(static_cast<std::size_t>(trigger))) != std::string::npos;
}

float GameInterConfig::GetDelay(base::LevelDifficulty difficulty) const {
  const DifficultyLimits* limits = FindLimits(difficulty);
  return limits ? this->*limits->delay : -1;
}

int GameInterConfig::GetCellsLimit(base::LevelDifficulty difficulty) const {
  const DifficultyLimits* limits = FindLimits(difficulty);
  return limits ? this->*limits->cells : -1;
}

bool GameInterConfig::IsConfigValid() const {
  const auto isValid = [this](const DifficultyLimits& limits) {
    return limits.mayBeNegative || (this->*limits.delay >= 0 && this->*limits.cells >= 0);
  };
  // For example, delayLegend = -1 is accepted, but delayEasy = -1 or enabled = 2 is not.
  return (enabled == 0 || enabled == 1) && winThreshold >= 0 &&
         std::ranges::all_of(LimitsByDifficulty, isValid);
}

GameInterConfigProvider::GameInterConfigProvider(core::IConfigController& remoteConfig) {
  // Reading before listening gives the provider a usable configuration from the start.
  // ConfigUpdated isn't invoked for this first read.
  ReadConfig(remoteConfig);
  _scope.Listen(remoteConfig.ConfigUpdated, [this, &remoteConfig] {
    // The new values must be in place before the signal, because its listeners may query them at
    // once.
    ReadConfig(remoteConfig);
    ConfigUpdated.Invoke();
  });
}

void GameInterConfigProvider::ReadConfig(const core::IConfigController& remoteConfig) {
  constexpr const char* Key = "gameinter";
  _config = remoteConfig.GetConfigValue(Key, GameInterConfig());
  if (_config.IsConfigValid()) return;
  // One invalid value discards all the others too, so valid and default values are never mixed
  // here. The defaults have advertisements enabled for the trigger "numbers".
  _config = {};
  core::ReportConfigError(Key);
}

const GameInterConfig* GameInterConfigProvider::GetConfig(GameInterTriggerType trigger) const {
  // The result points to the provider's own member, so its contents change with the next update.
  // It isn't null when the trigger is listed but advertisements are disabled; IsTriggerEnabled
  // covers both conditions.
  return _config.HasTrigger(trigger) ? &_config : nullptr;
}

bool GameInterConfigProvider::IsTriggerEnabled(GameInterTriggerType trigger) const {
  return _config.HasTrigger(trigger) && _config.Enabled();
}

}  // namespace countdown
