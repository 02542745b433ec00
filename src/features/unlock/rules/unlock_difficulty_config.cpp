/*
 * Turns the remote JSON into checked numbers for the locks. Read starts from the given defaults,
 * lays the remote values over them and accepts the result only as a whole. One table links
 * difficulties to fields: Read fills the win counts through it, and GamesNeeded looks them up in
 * it.
 */
#include "features/unlock/rules/unlock_difficulty_config.h"

#include <algorithm>

#include "base/terms/keys.h"
#include "core/reports/config_errors.h"

template <>
struct core::JsonRecord<unlock::UnlockDifficultyConfig> {
  using Data = unlock::UnlockDifficultyConfig;
  static constexpr std::tuple Fields{JsonField{"Enabled", &Data::Enabled},
                                     JsonField{"Style", &Data::Style},
                                     JsonField{"OpenMediumLvl", &Data::OpenMediumLvl},
                                     JsonField{"OpenHardLvl", &Data::OpenHardLvl},
                                     JsonField{"OpenExpertLvl", &Data::OpenExpertLvl},
                                     JsonField{"OpenEvilLvl", &Data::OpenEvilLvl},
                                     JsonField{"OpenExtremeLvl", &Data::OpenExtremeLvl},
                                     JsonField{"OpenLegendLvl", &Data::OpenLegendLvl}};
};

namespace unlock {

using base::LevelDifficulty;

namespace {
// A difficulty without a row here, such as Easy, needs 0 wins, even if the defaults contain a
// number for it.
constexpr std::pair<LevelDifficulty, int UnlockDifficultyConfig::*> RequiredWins[] = {
    {LevelDifficulty::Medium, &UnlockDifficultyConfig::OpenMediumLvl},
    {LevelDifficulty::Hard, &UnlockDifficultyConfig::OpenHardLvl},
    {LevelDifficulty::Expert, &UnlockDifficultyConfig::OpenExpertLvl},
    {LevelDifficulty::Evil, &UnlockDifficultyConfig::OpenEvilLvl},
    {LevelDifficulty::Extreme, &UnlockDifficultyConfig::OpenExtremeLvl},
    {LevelDifficulty::Legend, &UnlockDifficultyConfig::OpenLegendLvl}};

bool IsValid(const UnlockDifficultyConfig& config) {
  // The smallest value is enough to find a negative one: with OpenHardLvl at -1 the minimum is -1,
  // and the configuration is rejected.
  return config.Enabled <= 1 && config.Style <= 2 &&
         std::min({config.Enabled, config.Style, config.OpenMediumLvl, config.OpenHardLvl,
                   config.OpenExpertLvl, config.OpenEvilLvl, config.OpenExtremeLvl}) >= 0;
}
}  // namespace

UnlockDifficultyConfig UnlockDifficultyConfig::Read(const core::IConfigController& remoteConfig,
                                                    const UnlockDifficultyData& defaults) {
  constexpr std::string_view Key = base::UnlockDifficultyConstants::DifficultyUnlockConfigKey;
  // Enabled stays 0, as the defaults only carry win counts. Without a remote value the locks are
  // therefore off.
  UnlockDifficultyConfig defaultConfig;
  for (const auto& [difficulty, field] : RequiredWins)
    if (defaults.contains(difficulty)) defaultConfig.*field = defaults.at(difficulty);
  const auto json = remoteConfig.TryGetValue<core::Json>(Key);
  if (!json) return defaultConfig;
  // Works on a copy, so a rejected configuration leaves no traces in the defaults returned below.
  // If Medium has a default of 5 and the JSON only sets Enabled to 1, the result is Enabled 1 and
  // OpenMediumLvl 5.
  UnlockDifficultyConfig receivedConfig = defaultConfig;
  if (core::FromJsonValue(*json, receivedConfig) && IsValid(receivedConfig)) return receivedConfig;
  core::ReportConfigError(Key);
  return defaultConfig;
}

int UnlockDifficultyConfig::GamesNeeded(LevelDifficulty difficulty) const {
  for (const auto& [listedDifficulty, field] : RequiredWins)
    if (listedDifficulty == difficulty) return this->*field;
  return 0;
}

}  // namespace unlock
