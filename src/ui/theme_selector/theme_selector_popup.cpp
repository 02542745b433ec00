#include "ui/theme_selector/theme_selector_popup.h"

#include "base/runtime.h"
#include "base/text.h"
#include "core/services/project_context.h"
#include "platform/analytics/settings_analytics.h"
#include "ui/themes/themes_analytics.h"
#include "ui/transitions/previous_screen.h"

namespace ui {

namespace {
std::string GetAnalyticsName(ThemeState theme) {
  return base::ToLower(base::NameOf(theme));
}
}  // namespace

void ThemeSelectorPopupController::OnCreate() {
  _themeManager = core::ProjectContext::GetInstance<GameThemeManager>();
  if (!_themeManager || !_view) return;
  Listen(_themeManager->ThemeChanged, [this](const Palette&) { Init(); });
  Listen(_view->ThemeSelected, [this](ThemeState theme) { SelectTheme(theme); });
  Listen(_view->StyleSelected, [this](int index) { SelectStyle(index); });
  Listen(_view->CloseButtonClick, [this] { Close(); });
}

void ThemeSelectorPopupController::Init() {
  if (_themeManager && _view) _view->Initialize(_themeManager->CurrentTheme());
}

void ThemeSelectorPopupController::SelectTheme(ThemeState theme) {
  ThemesAnalytics::SendThemePreviewEvent(GetAnalyticsName(theme));
  _themeManager->SetTheme(theme);
  _themeManager->SetSyncThemeSwitchValue(false);
}

void ThemeSelectorPopupController::SelectStyle(int index) {
  _themeManager->SetCurrentStyle(index);
  platform::SettingsAnalytics::SendGameSettings({_view->Brightness(),
                                                 GetAnalyticsName(_themeManager->CurrentTheme()),
                                                 _themeManager->SyncThemeSwitchValue() ? 1 : 0, index});
}

void ThemeSelectorPopupController::Show() {
  if (!_themeManager || !_view) return;
  _themeState = _themeManager->CurrentTheme();
  ThemesAnalytics::SendThemePopupOpenedEvent();
  Init();
  _view->InitStyles(_themeManager->CurrentStyle());
  FadeOutCurrentScreen(engine());
  _view->Show();
  _isShown = true;
}

void ThemeSelectorPopupController::Close() {
  if (!_isShown) return;
  FadeOutCurrentScreen(engine());
  _view->Close();
  _view->OnClose();
  _isShown = false;
  ThemesAnalytics::SendThemePopupClosedEvent();
  if (_themeManager->CurrentTheme() != _themeState) ReportThemeChange();
}

// Reports the new theme, the previous theme, and how long the previous one was in use.
void ThemeSelectorPopupController::ReportThemeChange() {
  auto* dataProvider = core::ProjectContext::GetInstance<core::IDataProvider>();
  const base::DateTime now = base::Runtime::Current().clock->Now();
  const base::DateTime previousChange = dataProvider ? dataProvider->GetValue(DataProviderKey, now) : now;
  const auto secondsInUse = static_cast<int>((now - previousChange).TotalSeconds());
  const std::string newTheme = GetAnalyticsName(_themeManager->CurrentTheme());
  const std::string previousTheme = GetAnalyticsName(_themeState);
  ThemesAnalytics::SendThemeChangedEvent(newTheme, previousTheme, now, secondsInUse);
  if (dataProvider) dataProvider->SetValue(DataProviderKey, now);
}

}  // namespace ui
