/*
 * Answers questions about scores, lives and settings from the remote configuration and the stored
 * data. The two read helpers look up their service on each call and fall back to the caller's
 * default if it isn't bound, so no value is cached here. One remote switch, score_only_standard,
 * decides which scores count and where score settings can be changed.
 */
#include "core/settings/gameplay_rules.h"

#include <algorithm>

#include "base/terms/keys.h"
#include "core/reports/config_errors.h"
#include "core/saves/data_provider.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "core/settings/global_settings.h"

namespace core {

namespace {
// The default covers a service that isn't bound and a value that is missing or unreadable. If the
// service is bound but its configuration hasn't arrived, GetConfigValue() throws.
int ReadRemoteValue(std::string_view key, int byDefault) {
  const auto* config = ProjectContext::GetInstance<IConfigController>();
  return config ? config->GetConfigValue(key, byDefault) : byDefault;
}

bool ReadStoredSwitch(std::string_view key, bool byDefault) {
  const auto* store = ProjectContext::GetInstance<IDataProvider>();
  return store ? store->GetValue(key, byDefault) : byDefault;
}
}  // namespace

bool GameplayDataUtils::IsOnlyStandardDifficultyScores() {
  // Only 1 turns the switch on; a value such as 2 counts as off.
  return ReadRemoteValue("score_only_standard", 0) == 1;
}

bool GameplayDataUtils::IsDifficultyScoreIncludedIn(base::LevelDifficulty difficulty) {
  using enum base::LevelDifficulty;
  // With the switch on, every difficulty counts, and IsGameTypeScoreIncluded() limits the scores
  // by game type instead. With it off, Fast and Giant are left out.
  return IsOnlyStandardDifficultyScores() || (difficulty != Fast && difficulty != Giant);
}

bool GameplayDataUtils::IsGameTypeScoreIncluded(base::GameType gameType) {
  return !IsOnlyStandardDifficultyScores() || gameType == base::GameType::Default;
}

int GameplayDataUtils::GetBalanceVersion() {
  return ReadRemoteValue("score_balance_version", 0);
}

bool IsScoreSettingInteractable(base::GameType openedFrom, const SettingsConfigItem& item) {
  // The switch takes precedence over the item's own list: the Default game is then allowed even if
  // disabledInGames contains it, and all other games are refused.
  if (GameplayDataUtils::IsOnlyStandardDifficultyScores()) return openedFrom == base::GameType::Default;
  return std::ranges::find(item.disabledInGames, openedFrom) == item.disabledInGames.end();
}

int MechanicsHelper::GetMaxMistakesCount(base::GameMode) {
  // The limit is at least 1, so a configured 0 or -2 gives 1, while a missing value gives 3. It is
  // the same for all game modes.
  return std::max(ReadRemoteValue("lives", 3), 1);
}

int ConfigHelper::GetIntLikeBool(std::string_view key, int byDefault) const {
  const int value = _config.GetConfigValue(key, byDefault);
  if (value != 0 && value != 1) ReportConfigError(key);
  return value;
}

bool ZendeskHelper::MyTicketsButtonActive() {
  const auto* settings = ProjectContext::GetInstance<GlobalSettingsSerializationController>();
  // The button counts as inactive if the settings service isn't bound.
  return settings && settings->IsZendeskMyTicketsButtonActive() == 1;
}

// Stores the 1 or 0 that the getter above compares with. Without the settings service, the change
// is dropped silently.
void ZendeskHelper::SetMyTicketsButtonActive(bool isActive) {
  if (auto* settings = ProjectContext::GetInstance<GlobalSettingsSerializationController>())
    settings->SetIsZendeskMyTicketsButtonActive(isActive ? 1 : 0);
}

bool DebugUtils::IsLevelDebug(bool byDefault) {
  return ReadStoredSwitch(base::KeyValueConsts::LevelDebugInfoKey, byDefault);
}

bool DebugUtils::IsWinDebug(bool byDefault) {
  return ReadStoredSwitch(base::KeyValueConsts::WinDebugKey, byDefault);
}

}  // namespace core
