#include "menu/settings/settings_rules.h"

#include <algorithm>

#include "core/services/project_context.h"
#include "core/settings/global_settings.h"
#include "core/settings/remote_rules.h"
#include "game/core/play/gameplay_rules.h"
#include "game/window/window_features.h"

namespace menu {

using base::GameType;
using core::ProjectContext;
using Item = base::SettingsItemType;

namespace {
bool IsEvent(GameType gameType) {
  return gameType == GameType::LiveOps || gameType == GameType::EventsLimited;
}

bool IsSwitchedOn(Item type) {
  return ProjectContext::Get<base::ISettings>().GetValue(type);
}
}  // namespace

bool SettingsRules::IsListed(Item type) {
  const auto& rules = ProjectContext::Get<game::IGameplayRules>();
  const auto& settings = ProjectContext::Get<core::GlobalSettingsSerializationController>();
  if (type == Item::Vibration || settings.GetSettings(type).HideInSettingsPanel) return false;
  if (type == Item::NumberFirstInput) return !rules.FastModeExists();
  return type != Item::Autocomplete || rules.AutocompleteEnabled();
}

bool SettingsRules::IsActive(Item type) {
  if (type != Item::Score) return true;
  // Hide this row if the best scores feature is active, because it always displays the score.
  const auto* bestScores = ProjectContext::GetInstance<game::IBestScoresController>();
  return !bestScores || !bestScores->Available();
}

bool SettingsRules::IsInteractable(Item type, GameType gameType) {
  const core::SettingsConfigItem& config = *core::DefaultSettingsConfig().GetSettingsConfigItem(type);
  if (type == Item::Score && core::GameplayDataUtils::IsOnlyStandardDifficultyScores())
    return gameType == GameType::Default;
  if (std::ranges::find(config.disabledInGames, gameType) != config.disabledInGames.end()) return false;
  switch (type) {
    case Item::Autocomplete: {
      // Autocomplete requires mistake checking, which the player can't turn on during an event.
      const bool canTurnOn = !IsEvent(gameType) || IsSwitchedOn(Item::AutoCheckMistakes);
      const bool canTurnOff = IsSwitchedOn(Item::Autocomplete);
      return canTurnOn || canTurnOff;
    }
    case Item::AutoCheckMistakes: {
      const bool isLockedByMistakesLimit = !IsEvent(gameType) && IsSwitchedOn(Item::MistakesLimit);
      return !isLockedByMistakesLimit;
    }
    default:
      return true;
  }
}

bool SettingsRules::GetItemValue(Item type, GameType gameType) {
  if (IsEvent(gameType) && (type == Item::MistakesLimit || type == Item::AutoCheckMistakes)) return true;
  const bool hasScore = gameType != GameType::DailyChallenge && !IsEvent(gameType);
  if (type == Item::Score && !hasScore && core::GameplayDataUtils::IsOnlyStandardDifficultyScores())
    return false;
  if (gameType == GameType::MathPuzzle && type != Item::Sound && type != Item::ScreenAutoLock) return false;
  return IsSwitchedOn(type);
}

}  // namespace menu
