#include "ui/theme_selector/theme_selector_popup.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/canvas/canvas.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/text/text.h"
#include "platform/analytics/settings_analytics.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/styles_controller.h"
#include "ui/themes/themes_analytics.h"

namespace ui {

namespace {
std::string GetAnalyticsName(ThemeState theme) {
  return base::ToLower(base::NameOf(theme));
}
}  // namespace

// --- the view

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

// Shows the font section if the player can choose a font for this level. On screens without a Sudoku board,
// the layout has already deactivated the section, and it stays hidden.
void ThemeSelectorPopupView::SetUpFontSection() {
  if (!_styleObject) return;
  const bool isUsedOnThisScreen = _styleObject->IsSelfActive();
  if (isUsedOnThisScreen) return _styleObject->SetActive(FindOfferedStyles() != nullptr);
  _styleObject = nullptr;
  _segmentedControls = nullptr;
  _styleTutorController = nullptr;
}

void ThemeSelectorPopupView::SetUpBrightnessSlider() {
  if (!_slider) return;
  engine::Device& device = engine().GetDevice();
  _slider->SetValueSilently(device.brightness);
  Listen(_slider->Changed, [&device](float brightness) { device.brightness = brightness; });
}

void ThemeSelectorPopupView::OnCreate() {
  SetUpFontSection();
  SetUpBrightnessSlider();
  const auto closeAndContinuePlaying = [this] {
    engine().GetInput().AcceptImmediateTap();
    CloseButtonClick.Invoke();
  };
  if (_hideButton) Listen(_hideButton->Clicked, closeAndContinuePlaying);
  CreateThemeToggles();
  Close();  // until Show() is called
}

void ThemeSelectorPopupView::CreateThemeToggles() {
  const auto* themes = core::ProjectContext::GetInstance<GameThemeManager>();
  if (!themes || !_toggleGroup) return;
  for (const ThemeState theme : base::GetEnumValues<ThemeState>()) {
    auto& toggle = _toggleBlueprint.Make<ToggleView>(_toggleGroup->node());
    toggle.node().SetName("theme_" + GetAnalyticsName(theme));
    toggle.ShowThemePreview(themes->Palettes()[theme]);
    toggle.SetGroup(_toggleGroup.Get());
    _toggles.emplace_back(theme, toggle);
    Listen(toggle.Changed, [this, theme](bool isOn) {
      if (!isOn) return;
      PlaySound(base::SoundType::Button);
      ThemeSelected.Invoke(theme);
    });
  }
}

void ThemeSelectorPopupView::Initialize(ThemeState currentTheme) {
  for (const auto& [theme, toggle] : _toggles)
    if (theme == currentTheme && toggle) toggle->SetOnSilently(true);
}

void ThemeSelectorPopupView::InitStyles(int currentIndex) {
  const auto* styles = core::ProjectContext::GetInstance<StylesController>();
  if (!styles || !styles->Enabled() || !_segmentedControls || _currentStyleIndex) return;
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
  if (_canvas) _canvas->SetEnabled(true);
  if (_styleTutorController) _styleTutorController->OnShow(false);
  if (!_currentStyleIndex) return;
  if (_fingerTutorController) _fingerTutorController->CheckAnimation();
  _segmentedControls->Subscribe();
}

void ThemeSelectorPopupView::Close() {
  if (_canvas) _canvas->SetEnabled(false);
  if (!_currentStyleIndex) return;
  if (_fingerTutorController) _fingerTutorController->StopAnimation();
  if (_segmentedControls) _segmentedControls->Unsubscribe();
}

void ThemeSelectorPopupView::OnClose() {
  if (_styleTutorController) _styleTutorController->OnClose();
}

// --- the controller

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
  _view->Show();
  _isShown = true;
}

void ThemeSelectorPopupController::Close() {
  if (!_isShown) return;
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
