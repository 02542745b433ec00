/*
 * Leaves a page that was opened from the options, either to the options or past them.
 */
#include "menu/options/options_pages.h"

#include "base/terms/window_ids.h"
#include "platform/analytics/screens_analytics.h"
#include "ui/transitions/page_transitions.h"
#include "ui/windows/windows_manager.h"

namespace menu {

// `model` is a copy, so its callbacks stay usable even if closing the page destroys the caller's
// model.
void CloseWithOptions(ui::WindowsManager& windows, std::string_view screen, OptionsPageModel model) {
  // Goes back by two windows, so the page must lie directly on top of the options.
  windows.Back(2, ui::MakePageTransition(windows, ui::PageChange::CloseAllPages));
  if (model.SendAnalyticsEvent) model.SendAnalyticsEvent(std::string(screen));
  ui::Run(model.OnWindowClosed);
}

void BackToOptions(ui::WindowsManager& windows, std::string_view screen) {
  platform::ScreensAnalytics::SendScreenAction(screen, "back");
  platform::ScreensAnalytics::SendScreen(base::WindowsId::OptionsWindow, screen);
  windows.Back(ui::MakePageTransition(windows, ui::PageChange::GoBack));
}

}  // namespace menu
