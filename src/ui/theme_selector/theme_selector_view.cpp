#include "ui/theme_selector/theme_selector_view.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/transitions/previous_screen.h"

namespace ui {

void ThemeSelectorPopupView::Describe(engine::Fields& fields) {
  fields("canvas", _canvas);
  fields("slider", _slider);
  fields("toggles", _toggleGroup);
  fields("toggle", _toggleBlueprint);
  fields("hide", _hideButton);
  fields("styles", _styleObject);
  fields("segmentedControls", _segmentedControls);
  fields("bubble", _styleTutorController);
  fields("finger", _fingerTutorController);
}

void ThemeSelectorPopupView::SetUpBrightnessSlider() {
  engine::Device& device = engine().GetDevice();
  _slider->SetValueSilently(device.brightness);
  Listen(_slider->Changed, [&device](float brightness) { device.brightness = brightness; });
}

void ThemeSelectorPopupView::OnCreate() {
  _hasFontSection = _styleObject->IsSelfActive();
  if (_hasFontSection) _styleObject->SetActive(FindOfferedStyles() != nullptr);
  SetUpBrightnessSlider();
  const auto closeAndContinuePlaying = [this] {
    engine().GetInput().AcceptImmediateTap();
    CloseButtonClick.Invoke();
  };
  Listen(_hideButton->Clicked, closeAndContinuePlaying);
  CreateThemeToggles();
  Close();  // until Show() is called
}

void ThemeSelectorPopupView::CreateThemeToggles() {
  const auto* themes = core::ProjectContext::GetInstance<GameThemeManager>();
  if (!themes) return;
  for (const ThemeState theme : base::GetEnumValues<ThemeState>()) {
    auto& toggle = _toggleBlueprint.Make<ToggleView>(_toggleGroup->node());
    toggle.node().SetName("theme_" + base::ToLower(base::NameOf(theme)));
    toggle.ShowThemePreview(themes->Palettes()[theme]);
    toggle.SetGroup(_toggleGroup.Get());
    _toggles.emplace_back(theme, toggle);
    Listen(toggle.BeforeChanged, [this](bool isOn) {
      if (isOn) FadeOutCurrentScreen(engine());
    });
    Listen(toggle.Changed, [this, theme](bool isOn) {
      if (!isOn) return;
      PlaySound(base::SoundType::Button);
      ThemeSelected.Invoke(theme);
    });
  }
}

void ThemeSelectorPopupView::Initialize(ThemeState currentTheme) {
  for (const auto& [theme, toggle] : _toggles)
    if (theme == currentTheme) toggle->SetOnSilently(true);
}

void ThemeSelectorPopupView::InitStyles(int currentIndex) {
  const auto* styles = core::ProjectContext::GetInstance<StylesController>();
  if (!styles || !styles->Enabled() || !_hasFontSection || _currentStyleIndex) return;
  _currentStyleIndex = currentIndex;
  const SegmentedControlsSetup::Item fontSample{.Title = "Aa", .Badge = ""};
  const auto selectFont = [this](int index) {
    _segmentedControls->SelectControl(index);
    if (_currentStyleIndex == index) return;
    _currentStyleIndex = index;
    StyleSelected.Invoke(index);
  };
  _segmentedControls->Init({.Segments = {fontSample, fontSample, fontSample},
                            .OnClick = selectFont,
                            .Selection = currentIndex,
                            .Subscribed = false});  // until Show() is called
  ShowFontSamples();
}

// Shows the text of each button in a font that resembles the digits that the button selects.
void ThemeSelectorPopupView::ShowFontSamples() {
  constexpr std::array Fonts{"fonts/manrope-semibold", "fonts/manrope-bold", "fonts/manrope-extrabold"};
  constexpr std::array FontSizes{16.0f, 18.0f, 20.0f};
  const auto buttons =
      _segmentedControls->node().GetAllInChildren<SegmentedControlsItem>(engine::NodeFilter::OnlyActive);
  for (std::size_t i = 0; i < std::min(buttons.size(), Fonts.size()); ++i) {
    engine::Node& button = buttons[i]->node();
    button.SetName("style_" + std::to_string(i));
    auto* sampleText = button.GetInChildren<engine::Text>();
    if (!sampleText) continue;
    sampleText->SetFont(Fonts[i]);
    sampleText->SetSize(FontSizes[i]);
  }
}

void ThemeSelectorPopupView::Show() {
  _canvas->SetEnabled(true);
  if (_hasFontSection) _styleTutorController->OnShow(false);
  if (!_currentStyleIndex) return;
  _fingerTutorController->CheckAnimation();
  _segmentedControls->Subscribe();
}

void ThemeSelectorPopupView::Close() {
  _canvas->SetEnabled(false);
  if (!_currentStyleIndex) return;
  _fingerTutorController->StopAnimation();
  _segmentedControls->Unsubscribe();
}

void ThemeSelectorPopupView::OnClose() {
  if (_hasFontSection) _styleTutorController->OnClose();
}

}  // namespace ui
