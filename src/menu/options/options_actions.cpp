/*
 * Carries out the options that lead out of the game's own windows, such as support, privacy, rules
 * and the promoted app. The public actions share one timer through DelayedCall, so while one of
 * them is waiting, another can't start. Checks for a connection lead to a popup instead of the
 * page.
 */
#include "menu/options/options_actions.h"

#include "base/terms/constants.h"
#include "core/device/application_utils.h"
#include "core/scene/frames.h"
#include "core/services/project_context.h"
#include "platform/analytics/settings_analytics.h"
#include "platform/services/external_utils_controller.h"
#include "platform/services/vard_app_controller.h"
#include "platform/services/vard_zendesk.h"
#include "ui/popups/popup_utils.h"
#include "ui/windows/windows_manager.h"

namespace menu {

using base::DeploymentSettings;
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

// The first call wins, and calls that come while it waits are dropped, not queued. If Help is
// tapped at 0 s and Rules at 0.1 s, only Help runs, at 0.2 s. A tap on Rules at 0.3 s works again.
void OptionsButtonActions::DelayedCall(Action action) {
  if (_delayedCall.IsRunning()) return;
  _delayedCall = core::InvokeAction(std::move(action), DelayedCallTimeout, core::RealTime::Yes);
}

void OptionsButtonActions::OpenNoInternetPopup() {
  // Without a windows manager there is nowhere to show the popup, so nothing happens.
  if (auto* windows = ProjectContext::GetInstance<ui::WindowsManager>())
    ui::PopupUtils::OpenNoInternetPopup(*windows);
}

void OptionsButtonActions::Help() {
  // The capture is evaluated when the lambda is created, so the player's id is passed on at the
  // tap and not after the delay.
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
  // The event is sent inside the delayed action, so a tap that DelayedCall drops isn't counted.
  DelayedCall([] {
    SettingsAnalytics::SendRulesOpen();
    ApplicationUtils::OpenURL(std::string(DeploymentSettings::RulesUrl));
  });
}

void OptionsButtonActions::MathPuzzle() {
  // The lambda uses `this`. That works because the destructor stops a call that is still waiting.
  // The connection is checked after the delay, right before the page opens.
  DelayedCall([this] {
    SettingsAnalytics::SendMathPuzzleOpen();
    if (!ApplicationUtils::IsInternetConnection()) return OpenNoInternetPopup();
    _miniGame.Open();
  });
}

void OptionsButtonActions::CrossPromo() {
  const auto& externalApps = ProjectContext::Get<platform::ExternalUtilsController>();
  const bool isAppInstalled = externalApps.IsApplicationInstalled(DeploymentSettings::BrambleAppUrl);
  // An installed app can be opened offline, and only the way to the store needs a connection. This
  // check runs at the tap, so the popup appears without the delay.
  if (!isAppInstalled && !ApplicationUtils::IsInternetConnection()) return OpenNoInternetPopup();
  DelayedCall([] {
    SettingsAnalytics::SendCrossPromoOpen();
    OpenPromotedApp();
  });
}

void OptionsButtonActions::OpenPromotedApp() {
  auto& externalApps = ProjectContext::Get<platform::ExternalUtilsController>();
  // Looks again whether the app is installed, because this function is public and can be called
  // without CrossPromo.
  if (externalApps.IsApplicationInstalled(DeploymentSettings::BrambleAppUrl))
    externalApps.OpenApp(DeploymentSettings::BrambleAppUrl, DeploymentSettings::BrambleAdjustUrl);
  else
    externalApps.OpenAppInStore(DeploymentSettings::BrambleAdjustUrl);
}

}  // namespace menu
