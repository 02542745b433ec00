#include "menu/options/options_actions.h"

#include "base/terms/constants.h"
#include "base/terms/keys.h"
#include "core/device/application_utils.h"
#include "core/reports/error_handler.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "platform/analytics/settings_analytics.h"
#include "platform/services/external_utils_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_zendesk.h"
#include "ui/texts/localization_controller.h"
#include "ui/views/popup_utils.h"
#include "ui/windows/windows_manager.h"

namespace menu {

using base::DeploymentSettings;
using base::LocalizationConstants;
using core::ApplicationUtils;
using core::ProjectContext;
using platform::SettingsAnalytics;

namespace {
// Returns the service for customer support, after passing the player's id to it.
platform::VardZendesk& DeskWithUserId() {
  auto& desk = ProjectContext::Get<platform::VardZendesk>();
  desk.SetCustomParameter(std::to_string(DeploymentSettings::ZendeskEuid),
                          ProjectContext::Get<platform::VardAppController>().Euid());
  return desk;
}
}  // namespace

bool OptionsButtonActions::HasRules() {
  return !DeploymentSettings::RulesUrl.empty();
}
bool OptionsButtonActions::HasMathPuzzle() {
  return !DeploymentSettings::MathPuzzlePlayableUrl.empty();
}
bool OptionsButtonActions::HasCrossPromo() {
  return !DeploymentSettings::BrambleAppUrl.empty() || !DeploymentSettings::BrambleAdjustUrl.empty();
}

void OptionsButtonActions::DelayedCall(Action action) {
  if (_pending.IsRunning()) return;
  _pending = core::InvokeAction(std::move(action), DelayedCallTimeout, core::RealTime::Yes);
}

void OptionsButtonActions::OpenNoInternetPopup() {
  if (auto* windows = ProjectContext::GetInstance<ui::WindowsManager>())
    ui::PopupUtils::OpenNoInternetPopup(*windows);
}

void OptionsButtonActions::Help() {
  DelayedCall([&desk = DeskWithUserId()] { desk.ShowHelpCenter(); });
  SettingsAnalytics::SendHelpOpen();
}

void OptionsButtonActions::NewMessage() {
  DelayedCall([&desk = DeskWithUserId()] { desk.ShowUserTickets(); });
}

void OptionsButtonActions::PrivacyPreferences() {
  DelayedCall([] { ProjectContext::Get<platform::VardAppController>().ShowPrivacyPreferences(); });
}

void OptionsButtonActions::PrivacyRights() {
  DelayedCall([] { ProjectContext::Get<platform::VardAppController>().ShowPrivacyRights(); });
}

void OptionsButtonActions::Rules() {
  DelayedCall([] {
    SettingsAnalytics::SendRulesOpen();
    ApplicationUtils::OpenURL(std::string(DeploymentSettings::RulesUrl));
  });
}

void OptionsButtonActions::MathPuzzle() {
  DelayedCall([this] {
    SettingsAnalytics::SendMathPuzzleOpen();
    if (!ApplicationUtils::IsInternetConnection()) return OpenNoInternetPopup();
    auto& games = ProjectContext::Get<platform::ExternalUtilsController>();
    _miniGame =
        games.MiniGameCallback.Subscribe([this](const std::string& data) { OnMiniGameCallback(data); });
    const auto& texts = ProjectContext::Get<ui::LocalizationController>();
    games.MiniGameShow(DeploymentSettings::MathPuzzlePlayableUrl,
                       texts.GetValueByKey(LocalizationConstants::AlertNoInternetPlayableTitleKey),
                       texts.GetValueByKey(LocalizationConstants::AlertNoInternetKey),
                       texts.GetValueByKey(LocalizationConstants::AlertButtonKey));
  });
}

void OptionsButtonActions::OnMiniGameCallback(const std::string& data) {
  using core::HandleError;
  using platform::MiniGameState;
  const auto report = [](HandleError::ReasonType reason, const char* object) {
    core::ErrorHandler::Send(
        {HandleError::ModuleType::game, HandleError::SourceType::miniGameCallback, reason, object});
  };
  if (data.empty()) return report(HandleError::ReasonType::no_data, "minigame");
  const auto json = core::Json::Parse(data);
  if (!json) return report(HandleError::ReasonType::parse_error, "minigame_parse");
  platform::MiniGameData game;
  if (json->IsNull() || !core::FromJsonValue(*json, game))
    return report(HandleError::ReasonType::parse_error, "minigame_value");
  const auto state = base::ParseEnum<MiniGameState>(game.State);
  if (!state) return report(HandleError::ReasonType::parse_error, "minigame_result");
  if (state == MiniGameState::started) SettingsAnalytics::SendCrossWordStart();
  if (state == MiniGameState::completed)
    SettingsAnalytics::SendCrossWordFinish(1, game.Mistakes, game.Time_1s);
  if (state == MiniGameState::completed || state == MiniGameState::closed) _miniGame.Dispose();
}

void OptionsButtonActions::CrossPromo() {
  const auto& others = ProjectContext::Get<platform::ExternalUtilsController>();
  if (!others.IsApplicationInstalled(DeploymentSettings::BrambleAppUrl) &&
      !ApplicationUtils::IsInternetConnection())
    return OpenNoInternetPopup();
  DelayedCall([] {
    SettingsAnalytics::SendCrossPromoOpen();
    OpenPromotedApp();
  });
}

void OptionsButtonActions::OpenPromotedApp() {
  auto& others = ProjectContext::Get<platform::ExternalUtilsController>();
  if (others.IsApplicationInstalled(DeploymentSettings::BrambleAppUrl))
    others.OpenApp(DeploymentSettings::BrambleAppUrl, DeploymentSettings::BrambleAdjustUrl);
  else
    others.OpenAppInStore(DeploymentSettings::BrambleAdjustUrl);
}

}  // namespace menu
