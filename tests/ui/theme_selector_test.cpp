#include "core/settings/profiles.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/renderer.h"
#include "engine/input/input.h"
#include "tests/support/platform_test.h"
#include "tests/support/test_config.h"
#include "tests/support/texts.h"
#include "ui/themes/theme_selector_popup.h"
#include "ui/ui_types.h"

namespace ui {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class ThemeSelectorTest : public test::PlatformTest {
 protected:
  ThemeSelectorTest() {
    RegisterUiTypes(_engine.GetTypes());
    BindFonts(_services, _engine,
              BindLocalization(_services, _engine,
                               std::make_unique<test::Languages>(std::vector{LocalizationLanguage{"en"}})));
    _services.BindExisting<core::IDataProvider>(_store);
    _services.BindExisting(_modules);
    _services.BindExisting(_themes);
    _services.BindExisting(_profile);
    _engine.GetRenderer().DrawOnlyWhenRead(true);
  }
  void OfferStyles() {
    _styles = &_services.Bind(std::make_unique<StylesController>(_config, _folder / "style.dat", false,
                                                                 [] { return base::GameMode::Classic; }));
  }
  // Creates a screen with the theme selector and opens it.
  ThemeSelectorPopupController& OpenSelector() {
    _screen = &engine::CreateLayoutFromText(
        _engine,
        "<node><Canvas/><node anchors='fill'><Image color='@General_Background1Color'/></node>"
        "<use layout='layouts/themes/theme_selector' name='themes'/></node>",
        "test", &_root);
    auto& popup = *_screen->Find("themes")->Get<ThemeSelectorPopupController>();
    popup.Show();
    RunFrames(1);
    test::TakeEvents();
    return popup;
  }
  void Tap(const engine::Node& node) {
    const base::Vec2 place =
        engine::WorldToScreen(_engine, node.WorldTransform().Apply(node.LocalRect().Center()));
    _engine.GetInput().Press(0, place);
    RunFrames(1);
    _engine.GetInput().Release(0);
    RunFrames(1);
  }
  void TapTheme(ThemeState theme) {
    Tap(_screen->FindDeep("toggles")
            ->GetAllInChildren<ToggleView>()[static_cast<std::size_t>(theme)]
            ->node());
  }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _settings{_folder / "global_settings.dat", _preferences, false};
  core::GameProfileManager _profile{_folder / "game_profile.dat", _store};
  PaletteDictionary _palettes = PaletteDictionary::Load(_engine);
  ThemeManager _modules{_store, ThemesCatalog::Load(_engine, _palettes)};
  GameThemeManager _themes{_engine, _settings, _modules, _palettes};
  test::TestConfig _config{"font_settings_enabled", 1};
  StylesController* _styles = nullptr;
  engine::Node* _screen = nullptr;
};

TEST_F(ThemeSelectorTest, AppliesAThemeImmediatelyAndReportsTheChangeWhenItCloses) {
  ThemeSelectorPopupController& popup = OpenSelector();
  TapTheme(ThemeState::Black);
  EXPECT_EQ(_themes.CurrentTheme(), ThemeState::Black);
  TapTheme(ThemeState::Sepia);
  TapTheme(ThemeState::Sepia);
  popup.Close();
  popup.Close();
  EXPECT_THAT(test::TakeEvents(),
              ElementsAre("theme_preview {\"color\":\"black\"}", "theme_preview {\"color\":\"sepia\"}",
                          HasSubstr("theme_popup_closed"),
                          HasSubstr("\"new_color\":\"sepia\",\"old_color\":\"white\",\"usage_time\":0")));
}

TEST_F(ThemeSelectorTest, ReportsNoChangeIfThePlayerReturnsToTheFirstTheme) {
  ThemeSelectorPopupController& popup = OpenSelector();
  TapTheme(ThemeState::Sepia);
  TapTheme(ThemeState::White);
  popup.Close();
  EXPECT_THAT(test::TakeEvents().back(), HasSubstr("theme_popup_closed"));
}

TEST_F(ThemeSelectorTest, ATapOutsideClosesItAndTheUseOfTheOldThemeIsReported) {
  const ThemeSelectorPopupController& popup = OpenSelector();
  TapTheme(ThemeState::Color);
  GoAway(90);
  const engine::Node& outsideThePanel = *_screen;
  Tap(outsideThePanel);
  EXPECT_FALSE(popup.IsShown());
  EXPECT_THAT(test::TakeEvents().back(), HasSubstr("\"usage_time\":90"));
}

TEST_F(ThemeSelectorTest, TheBrightnessCanBeDraggedByTheOuterHalfOfItsKnob) {
  OpenSelector();
  const engine::Node& slider = *_screen->FindDeep("brightness");
  const auto pixelsOf = [&](const engine::Node& node, base::Vec2 offset) {
    return engine::WorldToScreen(_engine, node.WorldTransform().Apply(node.LocalRect().Center() + offset));
  };
  for (const auto& [endOfSlider, outwards] : {std::pair{1.0f, 10.0f}, {0.0f, -10.0f}}) {
    slider.Get<engine::Slider>()->SetValue(endOfSlider);
    RunFrames(1);
    _engine.GetInput().Press(0, pixelsOf(*slider.Find("light_knob"), {outwards, 0}));
    _engine.GetInput().Move(0, pixelsOf(slider, {0, 0}));
    _engine.GetInput().Release(0);
    RunFrames(1);
    EXPECT_NEAR(_engine.GetDevice().brightness, 0.5f, 0.01f) << endOfSlider;
  }
}

TEST_F(ThemeSelectorTest, HintsForStylesAppearOnlyOnce) {
  OfferStyles();
  _profile.SetTotalFinishedLevels(2);
  ThemeSelectorPopupController& popup = OpenSelector();
  const engine::Node& bubble = *_screen->FindDeep("bubble")->Find("bubble");
  const engine::Node& finger = *_screen->FindDeep("finger_tutor");
  EXPECT_TRUE(bubble.IsActive() && finger.IsActive());
  RunSeconds(3);
  EXPECT_TRUE(_styles->IsTutorShown());
  EXPECT_FALSE(finger.IsActive());
  popup.Close();
  EXPECT_TRUE(_styles->IsBubbleShown());
  popup.Show();
  EXPECT_FALSE(bubble.IsActive() || finger.IsActive());
}

TEST_F(ThemeSelectorTest, ATappedStyleIsUsedAndReported) {
  OfferStyles();
  OpenSelector();
  const auto styleButtons =
      _screen->FindDeep("fonts")->GetAllInChildren<SegmentedControlsItem>(engine::NodeFilter::OnlyActive);
  ASSERT_EQ(styleButtons.size(), 3u);
  Tap(styleButtons[2]->node());
  Tap(styleButtons[2]->node());
  EXPECT_EQ(_themes.CurrentStyle(), 2);
  EXPECT_THAT(test::TakeEvents(), ElementsAre(HasSubstr("\"bold_font\":2")));
}

TEST_F(ThemeSelectorTest, TheTutorOnTheGameScreenAppearsAfterTheFirstLevel) {
  OfferStyles();
  engine::Node& tutor = engine::CreateLayout(_engine, "layouts/themes/style_tutor", &_root);
  auto& controller = *tutor.Get<StyleTutorController>();
  controller.CheckAnimation();
  EXPECT_FALSE(tutor.IsActive());
  _profile.SetTotalFinishedLevels(1);
  controller.CheckAnimation();
  EXPECT_TRUE(tutor.IsActive());
  RunFrames(60 * 3);
  EXPECT_FALSE(tutor.IsActive());
  EXPECT_TRUE(_styles->IsBubbleShown());
}

}  // namespace
}  // namespace ui
