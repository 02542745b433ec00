// Adapts the status bar to the top window of a scene. Follows the StatusBarRules of all open windows.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "ui/windows/window.h"

namespace platform {
class VardUtils;
}

namespace ui {

class GameThemeManager;
class WindowsManager;

class WindowStatusBar {
 public:
  WindowStatusBar(const WindowsManager& windows, platform::VardUtils& device, const GameThemeManager& themes)
      : _windows(windows), _device(device), _themes(themes) {}

  void OnWindowOpened(const IWindowController& window);
  void OnWindowClosed(const IWindowController& window);
  // Uses the style of the current theme. A hidden status bar stays hidden.
  void RestoreThemeStyle();

 private:
  // Returns true if the dark background of another window is visible behind a new window.
  bool IsDarkBackgroundVisible(std::string_view previousScreenId) const;
  // The result `Default` means that the window uses the style of the current theme.
  StatusBarStyle ChooseStyle(const IWindowController& window, std::string_view previousScreenId) const;

  const WindowsManager& _windows;
  platform::VardUtils& _device;
  const GameThemeManager& _themes;
  std::string _screenId;  // id of the top window
  // By screen id, for all windows that were opened.
  std::map<std::string, StatusBarRules::DarkBackground> _darkBackgrounds;
};

}  // namespace ui
