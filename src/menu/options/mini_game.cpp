/*
 * Shows the puzzle page through ExternalUtilsController and turns the messages that come back into
 * analytics events. Open subscribes to the messages and then shows the page. Each message passes a
 * chain of checks, and the first one that fails is reported as an error and ends the handling of
 * that message.
 */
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
  // Subscribe before showing the page, so that an early message isn't lost. The handler uses
  // `this`, so this object must live as long as the subscription.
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

// Three of the failures share the reason parse_error, and only the source tells them apart. Text
// that isn't JSON gives "minigame_parse", the JSON value null gives "minigame_value", and an
// unknown state gives "minigame_result".
void MiniGame::OnMiniGameCallback(const std::string& text) {
  using platform::MiniGameState;
  using Reason = core::HandleError::ReasonType;
  if (text.empty()) return ReportMiniGameError(Reason::no_data, "minigame");
  const auto json = core::Json::Parse(text);
  if (!json) return ReportMiniGameError(Reason::parse_error, "minigame_parse");
  platform::MiniGameData data;
  // The text `null` is valid JSON and passes the parser, so it is ruled out before the fields are
  // read.
  const bool isRead = !json->IsNull() && core::FromJsonValue(*json, data);
  if (!isRead) return ReportMiniGameError(Reason::parse_error, "minigame_value");
  const auto state = base::ParseEnum<MiniGameState>(data.State);
  if (!state) return ReportMiniGameError(Reason::parse_error, "minigame_result");

  constexpr int OnlyLevelId = 1;
  const bool isCompleted = state == MiniGameState::completed;
  if (state == MiniGameState::started) SettingsAnalytics::SendCrossWordStart();
  if (isCompleted) SettingsAnalytics::SendCrossWordFinish(OnlyLevelId, data.Mistakes, data.Time_1s);
  // After "started" or a message with an error, the subscription stays, so that a later message
  // can still report the end of the puzzle.
  if (isCompleted || state == MiniGameState::closed) _callbackSubscription.Dispose();
}

}  // namespace menu
