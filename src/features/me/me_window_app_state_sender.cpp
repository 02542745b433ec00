/*
 * Supplies the window with its rows and carries out what its tabs, buttons and back key ask for.
 * The rows are created on the first request and reused by later ones, while the data that depends
 * on the toast is renewed each time.
 */
#include "features/me/me_window_app_state_sender.h"

#include "core/device/screen_utils.h"
#include "core/services/project_context.h"
#include "features/me/screens/me_window_controller.h"
#include "menu/tab_bar_tabs_provider.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/services/vard_static_utils.h"
#include "ui/sound/playback_controller.h"
#include "ui/windows/windows_manager.h"

namespace me {

using base::TabBarButtonType;
using platform::ScreenAction;
using platform::ScreensAnalytics;

MeWindowElementsSettings MeWindowAppStateSender::GetElementsSettings(MeWindowController& window) {
  MeElementsProvider& rowProvider = _services.Elements;
  // CreateElements() appends without clearing, so a second run would duplicate the rows. It always
  // adds a closing space, so the list can't be empty afterwards.
  const bool isFirstOpening = rowProvider.SettingsList().empty();
  if (isFirstOpening) {
    const bool isTablet = core::ScreenUtils::IsTablet();
    rowProvider.CreateElements(_services.Entries.CreateElements(isTablet), isTablet);
  }
  // Pane data from an earlier call may refer to a toast that was destroyed with its menu scene.
  rowProvider.UpdateToast(window.ToastInstance());
  const auto& rows = rowProvider.SettingsList();
  return {.DefaultElement = rowProvider.DefaultElement(), .ElementsList = {rows.begin(), rows.end()}};
}

bool MeWindowAppStateSender::IsTabAvailable(TabBarButtonType type) const {
  return _services.Tabs.IsAvailable(type);
}

void MeWindowAppStateSender::OnTabBarClick(TabBarButtonType type) {
  constexpr std::string_view Id = MeWindowController::DefaultScreenId;
  // The player is already on this tab, so the window stays open.
  if (type == TabBarButtonType::Me) return;
  _services.Tabs.OnTabClicked(TabBarButtonType::Me, type, std::string(Id));
  if (type == TabBarButtonType::Main) ScreensAnalytics::SendScreenAction(Id, ScreenAction::main_tab);
  if (type == TabBarButtonType::DailyChallenge) ScreensAnalytics::SendScreenAction(Id, ScreenAction::dc_tab);
  const bool withOpenPrevious = false;
  core::ProjectContext::Get<ui::WindowsManager>().Close<MeWindowController>(withOpenPrevious);
}

void MeWindowAppStateSender::OnClickSound() {
  ui::PlaySound(base::SoundType::Button);
}

void MeWindowAppStateSender::OnBack() {
  platform::DeviceHelper::HideApp();
}

}  // namespace me
