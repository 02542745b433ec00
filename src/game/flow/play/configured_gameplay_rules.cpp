#include "game/flow/play/configured_gameplay_rules.h"

#include "base/terms/keys.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "core/settings/remote_rules.h"
#include "game/flow/play/fast_mode.h"

namespace game {

namespace {
bool IsConfigValueOn(std::string_view key) {
  const auto* config = core::ProjectContext::GetInstance<core::ConfigHelper>();
  return config && config->GetIntLikeBool(key, 0) == 1;
}
}  // namespace

int GameplayRules::ScoreBalanceVersion() const {
  return core::GameplayDataUtils::GetBalanceVersion();
}
bool GameplayRules::OnlyStandardDifficultyScores() const {
  return core::GameplayDataUtils::IsOnlyStandardDifficultyScores();
}
bool GameplayRules::AutocompleteEnabled() const {
  return IsConfigValueOn("autocomplete_enabled");
}
bool GameplayRules::KillerCageSumsChecked() const {
  return IsConfigValueOn(base::ExtendedParams::IsCheckCellsEnabled);
}
bool GameplayRules::FastModeExists() const {
  return _fastModeHelper.IsEnabled();
}

}  // namespace game
