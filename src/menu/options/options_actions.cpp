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
#include "ui/popups/popup_utils.h"
#include "ui/texts/localization_controller.h"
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
  const auto openMathPuzzle = [this] {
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
  };
  DelayedCall(openMathPuzzle);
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

void OptionsButtonActions::OnMiniGameCallback(const std::string& data) {
  using platform::MiniGameState;
  const std::optional<platform::MiniGameData> miniGame = ParseMiniGameData(data);
  if (!miniGame) return;
  const auto state = base::ParseEnum<MiniGameState>(miniGame->State);
  if (!state) return ReportMiniGameError(core::HandleError::ReasonType::parse_error, "minigame_result");
  constexpr int OnlyLevelId = 1;
  const bool isCompleted = state == MiniGameState::completed;
  if (state == MiniGameState::started) SettingsAnalytics::SendCrossWordStart();
  if (isCompleted) SettingsAnalytics::SendCrossWordFinish(OnlyLevelId, miniGame->Mistakes, miniGame->Time_1s);
  if (isCompleted || state == MiniGameState::closed) _miniGameSubscription.Dispose();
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
