#include "menu/about/about_window.h"

#include <algorithm>

#include "base/terms/constants.h"
#include "base/terms/window_ids.h"
#include "core/device/application_utils.h"
#include "core/scene/frames.h"
#include "core/settings/project_settings.h"
#include "menu/options/options_pages.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/settings_analytics.h"
#include "ui/controls/vard_rounded_ui_element.h"
#include "ui/windows/windows_manager.h"

namespace menu {

using base::WindowsId;
using platform::ScreensAnalytics;

namespace {
// Returns the URL of a link, or "" if there is none. `action` is the link's name in analytics events.
std::string_view FindLinkAddress(std::string_view action) {
  using base::DeploymentSettings;
  using Entry = std::pair<std::string_view, std::string_view>;
  constexpr auto Addresses = std::to_array<Entry>({{"more_games", DeploymentSettings::MoreGamesUrl},
                                                   {"visit_vardimont", DeploymentSettings::WebsiteUrl},
                                                   {"facebook", DeploymentSettings::SocialPageUrl},
                                                   {"terms", DeploymentSettings::TermsUrl},
                                                   {"privacy_policy", DeploymentSettings::PrivacyPolicyUrl},
                                                   {"about_license", DeploymentSettings::LicensesUrl}});
  const auto entry = std::ranges::find(Addresses, action, &Entry::first);
  return entry == Addresses.end() ? "" : entry->second;
}
}  // namespace

// --- AboutContent

void AboutContent::Link::Describe(engine::Fields& fields) {
  fields("action", Action);
  fields("button", Button);
}

void AboutContent::Describe(engine::Fields& fields) {
  AbstractViewContent::Describe(fields);
  fields("icon", _appIcon);
  fields("name", _appNameText);
  fields("version", _versionValueText);
  fields("versionKey", _versionLocKey);
  fields("link", _links);
  fields("moreGames", _moreGames);
  fields("website", _website);
  fields("card", _cards);
}

void AboutContent::OnCreate() {
  _appNameText->SetKey(std::string(core::SudokuProjectSettings().aboutScreenAppNameKey));
  _appIcon->SetPicture(std::string(core::SudokuProjectSettings().aboutScreenAppIcon));
  for (const Link& link : _links) link.Button->SetInteractable(!FindLinkAddress(link.Action).empty());
}

void AboutContent::OnSubscribe() {
  AbstractViewContent::OnSubscribe();
  for (const Link& link : _links)
    _clicks.Add(link.Button, [this, &link] {
      platform::SettingsAnalytics::SendSettingsAction(link.Action);
      OpenLink(FindLinkAddress(link.Action));
    });
}

void AboutContent::OpenLink(std::string_view address) {
  constexpr float DelaySeconds = 0.3f;
  if (_delayedOpening.IsRunning()) return;
  _delayedOpening =
      core::InvokeAction([address = std::string(address)] { core::ApplicationUtils::OpenURL(address); },
                         DelaySeconds, core::RealTime::Yes);
}

void AboutContent::Show() {
  SetText(base::ModuleConstants::Version);
  SetActiveMoreGamesAndVisitSite(true);
}

void AboutContent::SetDoneButtonActive(bool isActive) {
  _doneButton->node().SetActive(isActive);
}

void AboutContent::SetActiveMoreGamesAndVisitSite(bool isActive) {
  _moreGames->SetActive(isActive);
  _website->SetActive(isActive);
  for (const auto& card : _cards) ui::RoundCardCorners(*card);
}

// --- AboutWindowController

void AboutWindowController::Open(AboutWindowModel model) {
  _model = std::move(model);
  ScreensAnalytics::SendScreen(WindowsId::AboutWindow, _model.From);
}

void AboutWindowController::OnSubscribe() {
  View().Content().Subscribe([this] { OnBackButton(); }, [this] { OnDoneButton(); });
}

void AboutWindowController::OnShow(bool playAnimation, ui::Action onComplete) {
  View().Content().Show();
  View().Content().SetDoneButtonActive(_model.ShowDoneButton);
  platform::SettingsAnalytics::SendAboutOpen();
  AbstractWindowController::OnShow(playAnimation, std::move(onComplete));
}

void AboutWindowController::OnDoneButton() {
  CloseWithOptions(Manager(), WindowsId::AboutWindow, _model);
}

void AboutWindowController::OnBackButton() {
  BackToOptions(Manager(), WindowsId::AboutWindow);
}

}  // namespace menu
