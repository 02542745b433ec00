#include "ui/windows/window_status_bar.h"

#include <utility>

#include "platform/services/vard_utils.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/windows_manager.h"

namespace ui {

void WindowStatusBar::OnWindowOpened(const IWindowController& window) {
  const std::string previousScreenId = std::exchange(_screenId, window.ScreenId());
  _darkBackgrounds[_screenId] = window.GetStatusBarRules().darkBackground;
  if (!window.IsStatusBar()) return _device.HideStatusBar();
  const StatusBarStyle style = ChooseStyle(window, previousScreenId);
  _device.ShowStatusBar();
  if (style == StatusBarStyle::Default)
    RestoreThemeStyle();
  else
    _device.SetStatusBar(style);
}

void WindowStatusBar::OnWindowClosed(const IWindowController& window) {
  if (const IWindowController* top = _windows.GetTop()) _screenId = top->ScreenId();
  if (window.GetStatusBarRules().restoresStyleOnClose) RestoreThemeStyle();
}

void WindowStatusBar::RestoreThemeStyle() {
  _device.SetStatusBar(_themes.StatusBar());
}

bool WindowStatusBar::IsDarkBackgroundVisible(std::string_view previousScreenId) const {
  using enum StatusBarRules::DarkBackground;
  for (const auto& [screenId, visibility] : _darkBackgrounds) {
    const bool isVisible = (visibility == ForNextWindow && screenId == previousScreenId) ||
                           (visibility == ForAllAbove && _windows.IsOpened(screenId));
    if (isVisible) return true;
  }
  return false;
}

StatusBarStyle WindowStatusBar::ChooseStyle(const IWindowController& window,
                                            std::string_view previousScreenId) const {
  const bool needsLightStyle =
      window.GetStatusBarRules().isLightOverDarkBackground && IsDarkBackgroundVisible(previousScreenId);
  if (needsLightStyle) return StatusBarStyle::Light;
  const auto* windowWithOwnStyle = dynamic_cast<const IStatusBarChangeable*>(&window);
  return windowWithOwnStyle ? windowWithOwnStyle->GetStatusBarStyle() : window.StatusBar();
}

}  // namespace ui
