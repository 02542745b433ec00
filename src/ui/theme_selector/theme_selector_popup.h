// The panel on the level screen where the player chooses the theme, the brightness and the font for digits.
// Changes take effect immediately.
//
//   themes.Init();                                  // when the screen is created
//   _onThemes = _themesButton->Subscribe([this] { _themes->Show(); });
#pragma once

#include "ui/theme_selector/theme_selector_view.h"
#include "ui/themes/game_theme_manager.h"

namespace ui {

class ThemeSelectorPopupController final : public engine::Component {
 public:
  // The key under which the time of the last theme change is saved.
  static constexpr std::string_view DataProviderKey = "themeSelectorPopupClose";

  void Describe(engine::Fields& fields) override { fields("view", _view); }
  void OnCreate() override;

  void Init();  // selects the current theme in the view
  void Show();
  void Close();
  bool IsShown() const { return _isShown; }

 private:
  void SelectTheme(ThemeState theme);
  void SelectStyle(int index);
  void ReportThemeChange();

  base::Ref<ThemeSelectorPopupView> _view;
  GameThemeManager* _themeManager = nullptr;
  ThemeState _themeState = ThemeState::White;  // the theme when the panel was opened
  bool _isShown = false;
};

}  // namespace ui
