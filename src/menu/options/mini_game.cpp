#include "menu/options/mini_game.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "core/reports/error_handler.h"
#include "core/services/project_context.h"
#include "platform/analytics/settings_analytics.h"
#include "platform/services/external_utils_controller.h"
#include "ui/texts/localization_controller.h"

namespace menu {

using platform::SettingsAnalytics;

void MiniGame::Open() {
  using base::LocalizationConstants;
  auto& externalApps = core::ProjectContext::Get<platform::ExternalUtilsController>();
  _callbackSubscription =
      externalApps.MiniGameCallback.Subscribe([this](const std::string& data) { OnMiniGameCallback(data); });
  const auto& texts = core::ProjectContext::Get<ui::LocalizationController>();
  externalApps.MiniGameShow(base::DeploymentSettings::MathPuzzlePlayableUrl,
                            texts.GetValueByKey(LocalizationConstants::AlertNoInternetPlayableTitleKey),
                            texts.GetValueByKey(LocalizationConstants::AlertNoInternetKey),
                            texts.GetValueByKey(LocalizationConstants::AlertButtonKey));
}

static void ReportMiniGameError(core::HandleError::ReasonType reason, const char* source) {
  using core::HandleError;
  core::ErrorHandler::Send(
      {HandleError::ModuleType::game, HandleError::SourceType::miniGameCallback, reason, source});
}

// Reports an error and returns std::nullopt if the text is invalid.
static std::optional<platform::MiniGameData> ParseMiniGameData(const std::string& text) {
  using Reason = core::HandleError::ReasonType;
  if (text.empty()) {
    ReportMiniGameError(Reason::no_data, "minigame");
    return std::nullopt;
  }
  const auto json = core::Json::Parse(text);
  if (!json) {
    ReportMiniGameError(Reason::parse_error, "minigame_parse");
    return std::nullopt;
  }
  platform::MiniGameData data;
  if (json->IsNull() || !core::FromJsonValue(*json, data)) {
    ReportMiniGameError(Reason::parse_error, "minigame_value");
    return std::nullopt;
  }
  return data;
}

void MiniGame::OnMiniGameCallback(const std::string& data) {
  using platform::MiniGameState;
  const std::optional<platform::MiniGameData> miniGame = ParseMiniGameData(data);
  if (!miniGame) return;
  const auto state = base::ParseEnum<MiniGameState>(miniGame->State);
  if (!state) return ReportMiniGameError(core::HandleError::ReasonType::parse_error, "minigame_result");
  constexpr int OnlyLevelId = 1;
  const bool isCompleted = state == MiniGameState::completed;
  if (state == MiniGameState::started) SettingsAnalytics::SendCrossWordStart();
  if (isCompleted) SettingsAnalytics::SendCrossWordFinish(OnlyLevelId, miniGame->Mistakes, miniGame->Time_1s);
  if (isCompleted || state == MiniGameState::closed) _callbackSubscription.Dispose();
}

}  // namespace menu
