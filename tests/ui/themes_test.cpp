#include <gmock/gmock.h>

#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/engine_types.h"
#include "engine/input/input.h"
#include "tests/support/game_test.h"
#include "tests/support/test_config.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/themes/palette_components.h"
#include "ui/themes/styles_controller.h"
#include "ui/themes/theme_table.h"
#include "ui/ui_types.h"

namespace ui {
namespace {

using base::Colour;

class ThemesTest : public test::GameTest {
 protected:
  ThemesTest() {
    engine::RegisterEngineTypes(_engine.GetTypes());
    RegisterUiTypes(_engine.GetTypes());
    _context.Services().BindExisting(_modules);
    _context.Services().BindExisting(_themes);
  }
  base::Path CreateSettingsWithUnknownTheme() const {
    base::Path file = _folder / "global_settings.dat";
    const bool isTablet = false;
    const int unknownTheme = 7;
    core::GlobalSettingsSerializationController(file, _preferences, isTablet).SetTheme(unknownTheme);
    return file;
  }
  engine::Node& CreateLayout(std::string_view layout) {
    return engine::CreateLayoutFromText(_engine, layout, "test", &_root);
  }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _settings{CreateSettingsWithUnknownTheme(), _preferences,
                                                        false};
  PaletteDictionary _palettes = PaletteDictionary::Load(_engine);
  ThemeManager _modules{_store, ThemesCatalog::Load(_engine, _palettes)};
  GameThemeManager _themes{_engine, _settings, _modules, _palettes};
  core::ProjectContext _context;
};

TEST_F(ThemesTest, EveryLineOfTheThemeTableSetsItsOwnColour) {
  const std::string shippedTable = _engine.GetAssets().ReadText("themes/palettes").value();
  std::string tableWithUniqueColours;
  std::map<std::string, Colour> colours;
  for (const ThemeTableRow& row : ReadThemeTable(shippedTable)) {
    const Colour colour = Colour::FromRgb(static_cast<std::uint32_t>(colours.size() + 1));
    colours.emplace(row.name, colour);
    const std::string column = " " + colour.ToHex();
    tableWithUniqueColours += std::string(row.name) + column + column + column + column + "\n";
  }
  const PaletteDictionary palettes = PaletteDictionary::Read(tableWithUniqueColours, "test");
  const Palette& palette = palettes[ThemeState::Black];
  for (const auto& [colourId, key] : NamesOf(PaletteColors{})) {
    const std::string prefixOfCages = "MulticolorPalette_Board_";
    const std::string name = std::string(key).starts_with(prefixOfCages)
                                 ? "Cages.1." + std::string(key).substr(prefixOfCages.size())
                                 : std::string(key);
    EXPECT_EQ(palette.GetColor(colourId), colours.at(name)) << key;
  }
  EXPECT_EQ(palette.Board.CellsColors.ZoomPopoverIos, colours.at("Board_CellsColors_ZoomPopoverIos"));
  EXPECT_EQ(palette.SegmentedControls.SelectedText, colours.at("SegmentedControls_SelectedText"));
  EXPECT_EQ(palette.Find("Hint.Target"), colours.at("Hint.Target"));
  EXPECT_EQ(palette.Find("Hint"), std::nullopt);
  const auto unknownColour = static_cast<PaletteColors>(114);
  EXPECT_THROW(palette.GetColor(unknownColour), std::out_of_range);
}

TEST_F(ThemesTest, AnInvalidColourIsReplacedByThatOfTheFirstTheme) {
  std::string table = _engine.GetAssets().ReadText("themes/palettes").value();
  table.replace(table.find("#1B67CD    #245E8C"), 18, "#1B67CD    #24zE8C");
  table += "\nSunn #000 #000 #000 #000\n";
  _log.Expect("palettes.txt:4: '#24zE8C' is not a colour");
  _log.Expect("unknown colour");
  EXPECT_EQ(PaletteDictionary::Read(table, "palettes")[ThemeState::Sepia].Settings.ControlColor,
            Colour::FromRgb(0x1B67CD));
}

TEST_F(ThemesTest, CagesWithoutTheirOwnColourHaveTheFirstOne) {
  constexpr auto SelectedCage = PaletteColors::MulticolorPalette_Board_NearSelected;
  const Palette& colourTheme = _palettes[ThemeState::Color];
  EXPECT_EQ(colourTheme.GetColor(SelectedCage, 2), Colour::FromRgb(0xFFE5AF));
  EXPECT_EQ(colourTheme.GetColor(SelectedCage, 9), colourTheme.GetColor(SelectedCage, 1));
  EXPECT_EQ(colourTheme.GetColor(PaletteColors::Settings_TextColor, 2), colourTheme.Settings.TextColor);
  EXPECT_FALSE(_palettes[ThemeState::White].IsMulticolor());
}

class ThemeChangeTest : public ThemesTest {
 protected:
  bool HasLayoutNewColours() const {
    const auto images = _card.GetAllInChildren<engine::Image>();
    return images[0]->GetColour() == _themes.CurrentThemePalette().Settings.TextColor &&
           images[1]->GetColour() == *ThemeManager::GetColorStatic("toast_title_text");
  }
  std::string ChangeThemeAndTakeCalls(ThemeState theme) {
    _calls.clear();
    _themes.SetTheme(theme);
    return _calls;
  }

  engine::Node& _card = CreateLayout(
      "<node><Image color='@Settings_TextColor'/>"
      "<node name='toast'><Image color='@UiElements:toast_title_text'/></node></node>");
  std::string _calls;
};

TEST_F(ThemeChangeTest, NotifiesModulesAndTheGameAfterTheLayoutsHaveChanged) {
  const auto gameSubscription = _themes.ThemeChanged.Subscribe([&](const IPalette& palette) {
    EXPECT_EQ(&palette, &_themes.CurrentThemePalette());
    EXPECT_TRUE(HasLayoutNewColours());
    _calls += "game ";
  });
  const auto moduleSubscription = _modules.OnThemeChanged.Subscribe([&] {
    EXPECT_TRUE(HasLayoutNewColours());
    _calls += "modules ";
  });
  const auto statusBarSubscription = _themes.StatusBarSet.Subscribe(
      [&](StatusBarStyle style) { _calls += style == StatusBarStyle::Light ? "light" : "dark"; });
  EXPECT_EQ(ChangeThemeAndTakeCalls(ThemeState::Black), "modules game light");
  EXPECT_EQ(ChangeThemeAndTakeCalls(ThemeState::Black), "light") << "the theme is still the same";
  EXPECT_EQ(ChangeThemeAndTakeCalls(ThemeState::Color), "modules game dark");
  EXPECT_EQ(ChangeThemeAndTakeCalls(ThemeState::White), "game dark") << "modules look the same in both";
  EXPECT_EQ(ChangeThemeAndTakeCalls(ThemeState::Sepia), "modules game dark");
}

TEST_F(ThemesTest, AnUnknownStoredThemeIsReplacedByTheWhiteOne) {
  EXPECT_EQ(_themes.CurrentTheme(), ThemeState::White);
  EXPECT_EQ(_settings.Theme(), 0);
}

TEST_F(ThemesTest, TheThemeIsSaved) {
  _themes.SetTheme(ThemeState::Sepia);
  const int sepia = 1;
  const bool isTablet = false;
  const core::GlobalSettingsSerializationController savedSettings(_folder / "global_settings.dat",
                                                                  _preferences, isTablet);
  EXPECT_EQ(savedSettings.Theme(), sepia);
  EXPECT_EQ(ThemeManager(_store, {}).Theme(), sepia);
}

TEST_F(ThemesTest, ALayoutWithAnUnknownColourIsInvalid) {
  EXPECT_THROW(CreateLayout("<node><Image color='@UiElements:toast'/></node>"), engine::LayoutError);
}

TEST_F(ThemesTest, ModulesStartWithTheThemeOfTheSettings) {
  const int sepia = 1;
  _settings.SetTheme(sepia);
  for (const int storedTheme : {2, 7, -1}) {  // stored before a kill, or damaged
    _store.SetValue(ThemeManager::DATA_KEY, ThemeManagerData{.CurrentTheme = storedTheme});
    ThemeManager modules(_store, ThemesCatalog::Load(_engine, _palettes));
    const GameThemeManager themes(_engine, _settings, modules, _palettes);
    EXPECT_EQ(modules.Theme(), sepia) << storedTheme;
  }
}

// --- modules

class EventTheme final : public IThemeProvider {
 public:
  static constexpr std::uint32_t Blue = 0xE;
  std::optional<Colour> GetColor(std::string_view key) const override {
    return key == "unknown" ? std::nullopt : std::optional(Colour::FromRgb(Blue));
  }
  std::optional<ThemeSprite> GetSprite(std::string_view) const override { return std::nullopt; }
  std::optional<bool> GetState(std::string_view) const override { return true; }
  void ThemeChanged(std::string_view themeName) override { name = themeName; }
  std::string name;
};

class ThemeFallbackTest : public ThemesTest {
 protected:
  static ThemesCatalog CreateCatalog() {
    const auto createTheme = [&](const char* name, const char* table) {
      return ThemeSettings{.ThemeName = name, .Settings = {ThemeStringKeysSetting::Read(table, "Test", {})}};
    };
    ThemesCatalog catalog;
    catalog.Themes = {createTheme("Day", "ink #000001\npaper #000002\ncard shapes/card@2\n"),
                      createTheme("Night", "ink #000003"), createTheme("Empty", "")};
    return catalog;
  }
  std::uint32_t BlueOf(std::string_view colourKey) const {
    return _testThemes.GetColor(colourKey).value_or(Colour::Clear()).ToRgba8() >> 16 & 255;
  }

  static constexpr int Night = 1, Empty = 2;
  ThemeManager _testThemes{_store, CreateCatalog()};
};

TEST_F(ThemeFallbackTest, MissingColoursComeFromTheDefaultTheme) {
  _testThemes.SetTheme(Night);
  EXPECT_EQ(BlueOf("ink"), 3u);
  EXPECT_EQ(BlueOf("paper"), 2u);
  EXPECT_EQ(_testThemes.GetSprite("card")->PPUMultiplier, 2);
  _testThemes.SetTheme(Empty);
  EXPECT_EQ(BlueOf("ink"), 1u);
}

TEST_F(ThemeFallbackTest, ColoursMissingInAllThemesComeFromRegisteredProviders) {
  EventTheme event;
  _testThemes.RegisterThemeProvider(event);
  _testThemes.RegisterThemeProvider(event);
  _testThemes.SetTheme(Night);
  EXPECT_EQ(event.name, "Night");
  EXPECT_EQ(BlueOf("ink"), 3u);
  EXPECT_EQ(BlueOf("banner"), EventTheme::Blue);
  EXPECT_EQ(_testThemes.GetColor("unknown"), std::nullopt);
  EXPECT_TRUE(_testThemes.UnregisterThemeProvider(event));
  EXPECT_FALSE(_testThemes.UnregisterThemeProvider(event));
  EXPECT_EQ(_testThemes.GetState("banner"), std::nullopt);
}

TEST_F(ThemesTest, DownloadedContentCanContainThemeSettings) {
  _engine.GetAssets().AddText("event/night",
                              "<ThemeStringKeysSetting name='Night'><color key='ink' value='#010203'/>"
                              "<sprite key='card' value='shapes/card' ppuMultiplier='2'/>"
                              "<state key='snow' value='true'/></ThemeStringKeysSetting>");
  const auto setting = engine::LoadRecord<ThemeStringKeysSetting>(_engine, "event/night");
  EXPECT_EQ(setting.SettingName(), "Night");
  EXPECT_EQ(setting.GetColor("ink"), Colour::FromRgb(0x010203));
  EXPECT_TRUE(setting.GetSprite("card")->Value.Get());
  EXPECT_EQ(setting.GetState("snow"), true);
}

struct WinterTheme final : IThemeProvider {
  std::optional<Colour> GetColor(std::string_view) const override { return Colour::FromRgb(0x010203); }
  std::optional<ThemeSprite> GetSprite(std::string_view key) const override { return setting.GetSprite(key); }
  std::optional<bool> GetState(std::string_view) const override { return isNight; }
  void ThemeChanged(std::string_view) override {}
  ThemeStringKeysSetting setting;
  bool isNight = false;
};

TEST_F(ThemesTest, LayoutsCanUseColoursPicturesAndStatesOfAnEvent) {
  WinterTheme winter;
  _engine.GetAssets().AddText("event/winter",
                              "<ThemeStringKeysSetting name='Winter'>"
                              "<sprite key='winter_card' value='shapes/card'/></ThemeStringKeysSetting>");
  winter.setting = engine::LoadRecord<ThemeStringKeysSetting>(_engine, "event/winter");
  ThemeManager::Instance()->RegisterThemeProvider(winter);
  engine::Node& node = CreateLayout(R"(<node name="card"> <Image/>
      <ThemedColorList> <element graphic="#card" key="winter_ink"/> </ThemedColorList>
      <ThemedSpriteList> <element image="#card" key="winter_card"/> </ThemedSpriteList>
      <ThemedStateList>
        <element object="#moon" key="winter_night"/> <element object="#lamp" component="Image" key="winter_night"/>
      </ThemedStateList>
      <node name="moon"/> <node name="lamp"> <Image/> </node>
    </node>)");
  EXPECT_EQ(node.Get<engine::Image>()->GetColour(), Colour::FromRgb(0x010203));
  EXPECT_TRUE(node.Get<engine::Image>()->GetPicture());
  for (const bool isNight : {false, true}) {
    winter.isNight = isNight;
    if (isNight) _themes.SetTheme(ThemeState::Black);
    EXPECT_EQ(node.Find("moon")->IsActive(), isNight);
    EXPECT_TRUE(node.Find("lamp")->IsActive());
    EXPECT_EQ(node.Find("lamp")->Get<engine::Image>()->IsActiveAndEnabled(), isNight);
  }
}

TEST_F(ThemesTest, AnInactiveElementChangesItsColourWhenItBecomesActive) {
  engine::Node& node = CreateLayout(
      "<node><Image color='#00000080'/><ThemedColor key='toast_title_text' useAlpha='false'/></node>");
  const auto* image = node.Get<engine::Image>();
  const auto hasColourOfTheme = [&] {
    const Colour themeColour = _themes.CurrentThemePalette().Settings.TextColor;
    return image->GetColour().ToHex() == themeColour.WithAlpha(0.5f).ToHex();
  };
  EXPECT_TRUE(hasColourOfTheme());
  node.SetActive(false);
  _themes.SetTheme(ThemeState::Black);
  EXPECT_FALSE(hasColourOfTheme());
  node.SetActive(true);
  EXPECT_TRUE(hasColourOfTheme());
}

TEST_F(ThemesTest, AThemedButtonKeepsItsAlphaAndIgnoresUnknownKeys) {
  _themes.SetTheme(ThemeState::Black);
  const engine::Node& node = CreateLayout(
      "<node name='card'><Image/><Button><colours pressed='#00000040'/></Button>"
      "<ThemedButton button='#card'><property state='pressed' key='button_color' useAlpha='false'/>"
      "<property state='normal' key='unknown_key'/></ThemedButton></node>");
  const engine::StateColours& colours = node.Get<engine::Button>()->Colours();
  const Colour buttonColour = _themes.CurrentThemePalette().Buttons.DefaultButton.NormalColor;
  EXPECT_EQ(colours.pressed.ToHex(), buttonColour.WithAlpha(0.25f).ToHex());
  EXPECT_EQ(colours.normal, Colour::White());
}

// --- the game's own components

TEST_F(ThemesTest, APressedButtonFadesItsTextAndIcon) {
  engine::Node& canvas = CreateLayout(
      "<node><Canvas/><node name='play' size='200 60'><Image/><Button/>"
      "<ButtonThemeColor text='#text' icon='#icon' type='text'/>"
      "<node name='text'><Text color='#11223380'/></node>"
      "<node name='icon' size='20'><Image color='#112233C0' target='false'/></node></node></node>");
  auto* button = canvas.GetInChildren<engine::Button>();
  EXPECT_EQ(button->Colours().normal, _themes.CurrentThemePalette().Buttons.TextButton.NormalColor);
  const auto getColours = [&] {
    const auto* text = canvas.GetInChildren<engine::Text>();
    const auto* icon = canvas.Find("play/icon")->Get<engine::Image>();
    return text->GetColour().ToHex() + " " + icon->GetColour().ToHex();
  };
  const auto getColoursWhilePressed = [&] {
    RunFrames(1);
    _engine.GetInput().Press(0, {540, 1080});
    RunFrames(1);
    const std::string colours = getColours();
    _engine.GetInput().Release(0);
    RunFrames(1);
    return colours;
  };
  const std::string fadedColours = "#11223399 #11223399", normalColours = "#11223380 #112233FF";
  EXPECT_EQ(getColoursWhilePressed(), fadedColours);
  EXPECT_EQ(getColours(), normalColours);
  button->SetInteractable(false);
  EXPECT_EQ(getColoursWhilePressed(), normalColours);
}

TEST_F(ThemesTest, AColourKeyThatIsSetByCodeAppliesImmediately) {
  auto& colour = *CreateLayout("<node><Image/><GraphicThemeColor color='Popups_HeaderColor'/></node>")
                      .Get<GraphicThemeColor>();
  auto* image = colour.node().Get<engine::Image>();
  EXPECT_EQ(image->GetColour(), _themes.CurrentThemePalette().Popups.HeaderColor);
  colour.SetColor(PaletteColors::Tooltips_Background);
  EXPECT_EQ(image->GetColour(), _themes.CurrentThemePalette().Tooltips.Background);
  const auto unknownColour = static_cast<PaletteColors>(114);
  colour.SetColor(unknownColour);
  _themes.SetTheme(ThemeState::Sepia);
  EXPECT_EQ(image->GetColour(), _palettes[ThemeState::White].Tooltips.Background);
}

// --- the fonts of the board

class StylesTest : public ThemesTest {
 protected:
  static constexpr int Enabled = 1;
  std::unique_ptr<StylesController> CreateStyles(int configValue = Enabled, bool isTablet = false) const {
    return std::make_unique<StylesController>(test::TestConfig("font_settings_enabled", configValue), _file,
                                              isTablet, [] { return base::GameMode::Killer; });
  }

  const base::Path _file = _folder / "style.dat";
};

TEST_F(StylesTest, AChangedStyleIsSavedAndReported) {
  EXPECT_EQ(CreateStyles()->StyleIndex(), 0);
  EXPECT_FALSE(base::FileExists(_file));
  auto styles = CreateStyles();
  _context.Services().BindExisting(*styles);
  std::vector<int> reportedStyles;
  const auto subscription =
      _themes.StyleChanged.Subscribe([&](int index) { reportedStyles.push_back(index); });
  _themes.SetCurrentStyle(2);
  _themes.SetCurrentStyle(2);
  EXPECT_THAT(reportedStyles, testing::ElementsAre(2, 2));
  EXPECT_EQ(_themes.CurrentStyle(), 2);
  EXPECT_FALSE(styles->IsGameModeSupported());
  styles->SetIsBubbleShown(true);
  // Version, header, descriptions of four fields, and the record itself.
  const base::Bytes expectedFile{1, 28, 0, 1,   0, 19,  0, 0,   0, 10,  0, 29, 0, 0, 0, 7, 0, 0, 0,
                                 1, 4,  1, 204, 2, 200, 3, 200, 4, 200, 1, 2,  0, 0, 0, 0, 1, 0};
  EXPECT_EQ(base::ReadFile(_file), expectedFile);
}

TEST_F(StylesTest, TheSavedStyleIsOnlyUsedOnPhonesAndIfStylesAreEnabled) {
  CreateStyles()->SetStyleIndex(2);
  struct Case {
    int configValue;
    bool isTablet;
    int style;
  };
  for (const auto& [configValue, isTablet, style] :
       {Case{Enabled, false, 2}, {Enabled, true, 0}, {0, false, 0}, {2, false, 0}, {-1, false, 0}})
    EXPECT_EQ(CreateStyles(configValue, isTablet)->StyleIndex(), style) << configValue << isTablet;
}

}  // namespace
}  // namespace ui
