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
// Returns the customer support service, after passing it the player's id.
platform::VardZendesk& GetZendeskWithUserId() {
  auto& zendesk = ProjectContext::Get<platform::VardZendesk>();
  zendesk.SetCustomParameter(std::to_string(DeploymentSettings::ZendeskEuid),
                             ProjectContext::Get<platform::VardAppController>().Euid());
  return zendesk;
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
  if (_delayedCall.IsRunning()) return;
  _delayedCall = core::InvokeAction(std::move(action), DelayedCallTimeout, core::RealTime::Yes);
}

void OptionsButtonActions::OpenNoInternetPopup() {
  if (auto* windows = ProjectContext::GetInstance<ui::WindowsManager>())
    ui::PopupUtils::OpenNoInternetPopup(*windows);
}

void OptionsButtonActions::Help() {
  DelayedCall([&zendesk = GetZendeskWithUserId()] { zendesk.ShowHelpCenter(); });
  SettingsAnalytics::SendHelpOpen();
}

void OptionsButtonActions::NewMessage() {
  DelayedCall([&zendesk = GetZendeskWithUserId()] { zendesk.ShowUserTickets(); });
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
    auto& externalApps = ProjectContext::Get<platform::ExternalUtilsController>();
    _miniGameSubscription = externalApps.MiniGameCallback.Subscribe(
        [this](const std::string& data) { OnMiniGameCallback(data); });
    const auto& texts = ProjectContext::Get<ui::LocalizationController>();
    externalApps.MiniGameShow(DeploymentSettings::MathPuzzlePlayableUrl,
                              texts.GetValueByKey(LocalizationConstants::AlertNoInternetPlayableTitleKey),
                              texts.GetValueByKey(LocalizationConstants::AlertNoInternetKey),
                              texts.GetValueByKey(LocalizationConstants::AlertButtonKey));
  });
}

void OptionsButtonActions::OnMiniGameCallback(const std::string& data) {
  using core::HandleError;
  using platform::MiniGameState;
  const auto reportError = [](HandleError::ReasonType reason, const char* source) {
    core::ErrorHandler::Send(
        {HandleError::ModuleType::game, HandleError::SourceType::miniGameCallback, reason, source});
  };
  if (data.empty()) return reportError(HandleError::ReasonType::no_data, "minigame");
  const auto json = core::Json::Parse(data);
  if (!json) return reportError(HandleError::ReasonType::parse_error, "minigame_parse");
  platform::MiniGameData result;
  if (json->IsNull() || !core::FromJsonValue(*json, result))
    return reportError(HandleError::ReasonType::parse_error, "minigame_value");
  const auto state = base::ParseEnum<MiniGameState>(result.State);
  if (!state) return reportError(HandleError::ReasonType::parse_error, "minigame_result");
  if (state == MiniGameState::started) SettingsAnalytics::SendCrossWordStart();
  constexpr int OnlyLevelId = 1;
  if (state == MiniGameState::completed)
    SettingsAnalytics::SendCrossWordFinish(OnlyLevelId, result.Mistakes, result.Time_1s);
  if (state == MiniGameState::completed || state == MiniGameState::closed) _miniGameSubscription.Dispose();
}

void OptionsButtonActions::CrossPromo() {
  const auto& externalApps = ProjectContext::Get<platform::ExternalUtilsController>();
  const bool isAppInstalled = externalApps.IsApplicationInstalled(DeploymentSettings::BrambleAppUrl);
  if (!isAppInstalled && !ApplicationUtils::IsInternetConnection()) return OpenNoInternetPopup();
  DelayedCall([] {
    SettingsAnalytics::SendCrossPromoOpen();
    OpenPromotedApp();
  });
}

void OptionsButtonActions::OpenPromotedApp() {
  auto& externalApps = ProjectContext::Get<platform::ExternalUtilsController>();
  if (externalApps.IsApplicationInstalled(DeploymentSettings::BrambleAppUrl))
    externalApps.OpenApp(DeploymentSettings::BrambleAppUrl, DeploymentSettings::BrambleAdjustUrl);
  else
    externalApps.OpenAppInStore(DeploymentSettings::BrambleAdjustUrl);
}

}  // namespace menu
