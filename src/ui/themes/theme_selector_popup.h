// The panel in which the player chooses theme, brightness and the font of the board's digits. It stands in
// the screens of running games, above everything else there; a choice counts at once.
//
//   themes.Init();                                  // when the screen begins
//   _onThemes = _themesButton->Subscribe([this] { _themes->Show(); });
#pragma once

#include "engine/controls/button.h"
#include "ui/controls/segmented_controls.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/themes/style_hints.h"
#include "ui/themes/toggle_view.h"

namespace ui {

class ThemeSelectorPopupView final : public engine::Component {
 public:
  // canvas, slider, toggles (with a ToggleGroup), toggle (a template), hide, styles (their whole section),
  // segmentedControls, bubble, finger
  void Describe(engine::Fields& fields) override;
  void OnCreate() override;

  base::Signal<ThemeState> ThemeSelected;
  base::Signal<int> StyleSelected;
  base::Signal<> CloseButtonClick;

  void Initialize(ThemeState currentTheme);  // marks it, without telling anybody
  void InitStyles(int currentIndex);         // does something the first time, and only where there are styles
  void Show();
  void Close();    // also how it begins
  void OnClose();  // by the player
  float Brightness() const { return _slider ? _slider->Value() : 1; }

 private:
  void MakeToggles();

  base::Ref<engine::Canvas> _canvas;
  base::Ref<engine::Slider> _slider;
  base::Ref<engine::ToggleGroup> _toggleGroup;
  engine::Template _selectionBlueprint;
  base::Ref<engine::Button> _hideButton;
  base::Ref<engine::Node> _styleObject;
  base::Ref<SegmentedControls> _segmentedControls;
  base::Ref<StyleTutorController> _styleTutorController;
  base::Ref<StyleFingerTutorController> _fingerTutorController;
  std::vector<std::pair<ThemeState, base::Ref<ToggleView>>> _toggles;
  std::optional<int> _currentStyleIndex;  // none before the styles are there
};

class ThemeSelectorPopupController final : public engine::Component {
 public:
  // When the theme was changed last.
  static constexpr std::string_view DataProviderKey = "themeSelectorPopupClose";

  void Describe(engine::Fields& fields) override { fields("view", _view); }
  void OnCreate() override;

  void Init();  // marks the present theme
  void Show();
  void Close();
  bool IsShown() const { return _isShown; }

 private:
  void SelectTheme(ThemeState theme);
  void SelectStyle(int index);
  void TellChange();

  base::Ref<ThemeSelectorPopupView> _view;
  IThemeManager* _themeManager = nullptr;
  ThemeState _themeState = ThemeState::White;  // when it was opened
  bool _isShown = false;
};

}  // namespace ui
