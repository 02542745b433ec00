/*
 * Shows the about and settings panes, and sets the top offset of a pane's content. Both panes
 * activate their node and report the screen before their content is shown.
 */
#include "features/me/screens/me_contents.h"

#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "platform/analytics/screens_analytics.h"

namespace me {

void MeAboutWindowContent::ShowLogic() {
  node().SetActive(true);
  platform::ScreensAnalytics::SendScreen(base::WindowsId::AboutWindow, "me");
  _aboutContent->Show();
}

void MeSettingsWindowContent::ShowLogic() {
  node().SetActive(true);
  platform::ScreensAnalytics::SendScreen(base::WindowsId::SettingsWindow, "me");
  _settingsContent->SetSettings({{.ShowDoneButton = false}});
  _settingsContent->Show();
}

void MeContentOffset::OnCreate() {
  // Only y changes: -24 on tablets, -32 on phones.
  node().SetUpperRightOffset({node().UpperRightOffset().x, core::ScreenUtils::IsTablet() ? -24.0f : -32.0f});
}

}  // namespace me
