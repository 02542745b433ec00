#include "game/flow/play/player_rules.h"

#include "base/terms/keys.h"
#include "core/services/project_context.h"
#include "core/settings/config_controller.h"
#include "core/settings/remote_rules.h"
#include "game/flow/play/fast_mode.h"

template <>
struct core::JsonRecord<game::LastGameResult> {
  using Result = game::LastGameResult;
  static constexpr std::tuple Fields{
      JsonField{"GameType", &Result::GameType}, JsonField{"GameMode", &Result::GameMode},
      JsonField{"Difficulty", &Result::Difficulty}, JsonField{"IsWin", &Result::IsWin}};
};

namespace game {

namespace {
constexpr std::string_view LastGameKey = "trends_last_game_result";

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

std::optional<LastGameResult> LastGameResultStore::Load() {
  return _store.GetValue<std::optional<LastGameResult>>(LastGameKey);
}

void LastGameResultStore::Store(std::optional<LastGameResult> result) {
  _store.SetValue(LastGameKey, result);
}

}  // namespace game
