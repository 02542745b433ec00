#include "menu/settings/settings_window.h"

#include "base/terms/window_ids.h"
#include "menu/options/options_pages.h"
#include "platform/analytics/screens_analytics.h"
#include "platform/analytics/settings_analytics.h"
#include "ui/windows/windows_manager.h"

namespace menu {

using base::WindowsId;
using platform::ScreensAnalytics;
using platform::SettingsAnalytics;

void SettingsWindowView::Init() {
  ContentWindowView::Init();
  Content().CreateItems();
}

void SettingsWindowView::ShowLogic(ui::Action onComplete) {
  // `onComplete` lets the window accept input, so set the switches first.
  ContentWindowView::ShowLogic({});
  Content().Show();
  ui::Run(onComplete);
}

void SettingsWindowController::Open(SettingsWindowModel model) {
  _model = std::move(model);
  View().Content().SetSettings(_model);
  SettingsAnalytics::SendSettingsOpen();
  ScreensAnalytics::SendScreen(WindowsId::SettingsWindow, _model.From);
}

void SettingsWindowController::OnSubscribe() {
  View().Content().Subscribe([this] { OnBackButton(); }, [this] { OnDoneButton(); });
}

void SettingsWindowController::OnDoneButton() {
  SettingsAnalytics::SendOptionsDone();
  ScreensAnalytics::SendScreenAction(WindowsId::SettingsWindow, "done");
  CloseWithOptions(Manager(), WindowsId::SettingsWindow, _model);
}

void SettingsWindowController::OnBackButton() {
  SettingsAnalytics::SendOptionsBack();
  BackToOptions(Manager(), WindowsId::SettingsWindow);
}

}  // namespace menu
