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
    _context.Services().BindExisting(_featureThemes);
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
  static constexpr auto UnknownColour = static_cast<PaletteColors>(114);

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _settings{CreateSettingsWithUnknownTheme(), _preferences,
                                                        false};
  PaletteDictionary _palettes = PaletteDictionary::Load(_engine);
  ThemeManager _featureThemes{_store, ThemesCatalog::Load(_engine, _palettes)};
  GameThemeManager _themes{_engine, _settings, _featureThemes, _palettes};
  core::ProjectContext _context;
};

// Reads the shipped theme table after giving each row a different colour. This reveals rows that set the
// wrong field.
class ThemeTableTest : public ThemesTest {
 protected:
  ThemeTableTest() {
    std::string table;
    for (const ThemeTableRow& row : ReadThemeTable(_shippedTable)) {
      const Colour colour = Colour::FromRgb(static_cast<std::uint32_t>(_colourOfRow.size() + 1));
      _colourOfRow.emplace(row.name, colour);
      const std::string column = " " + colour.ToHex();
      table += std::string(row.name) + column + column + column + column + "\n";
    }
    _palette = PaletteDictionary::Read(table, "test")[ThemeState::Black];
  }
  static std::string RowNameOf(std::string_view colourKey) {
    constexpr std::string_view CageColour = "MulticolorPalette_Board_";
    if (!colourKey.starts_with(CageColour)) return std::string(colourKey);
    const std::string firstCage = "Cages.1.";
    return firstCage + std::string(colourKey.substr(CageColour.size()));
  }

  const std::string _shippedTable = _engine.GetAssets().ReadText("themes/palettes").value();
  std::map<std::string, Colour> _colourOfRow;
  Palette _palette;
};

TEST_F(ThemeTableTest, EveryKeyHasTheColourOfItsRow) {
  for (const auto& [colour, key] : NamesOf(PaletteColors{}))
    EXPECT_EQ(_palette.GetColor(colour), _colourOfRow.at(RowNameOf(key))) << key;
}

TEST_F(ThemeTableTest, FieldsHaveTheColourOfTheirRow) {
  EXPECT_EQ(_palette.Board.CellsColors.ZoomPopoverIos, _colourOfRow.at("Board_CellsColors_ZoomPopoverIos"));
  EXPECT_EQ(_palette.SegmentedControls.SelectedText, _colourOfRow.at("SegmentedControls_SelectedText"));
  EXPECT_EQ(_palette.Find("Hint.Target"), _colourOfRow.at("Hint.Target"));
}

TEST_F(ThemeTableTest, AnUnknownColourIsNotFound) {
  EXPECT_EQ(_palette.Find("Hint"), std::nullopt);
  EXPECT_THROW(_palette.GetColor(UnknownColour), std::out_of_range);
}

TEST_F(ThemeTableTest, AnInvalidColourIsReplacedByThatOfTheFirstTheme) {
  const std::string whiteAndSepia = "#1B67CD    #245E8C", whiteAndInvalidSepia = "#1B67CD    #24zE8C";
  std::string table = _shippedTable;
  table.replace(table.find(whiteAndSepia), whiteAndSepia.size(), whiteAndInvalidSepia);
  _log.Expect("palettes.txt:4: '#24zE8C' is not a colour");
  EXPECT_EQ(PaletteDictionary::Read(table, "palettes")[ThemeState::Sepia].Settings.ControlColor,
            Colour::FromRgb(0x1B67CD));
}

TEST_F(ThemeTableTest, ARowWithAnUnknownNameIsReported) {
  _log.Expect("unknown colour");
  PaletteDictionary::Read(_shippedTable + "\nSunn #000 #000 #000 #000\n", "palettes");
}

TEST_F(ThemesTest, CagesWithoutTheirOwnColourHaveTheFirstOne) {
  constexpr auto SelectedCage = PaletteColors::MulticolorPalette_Board_NearSelected;
  const Palette& colourTheme = _palettes[ThemeState::Color];
  EXPECT_EQ(colourTheme.GetColor(SelectedCage, 2), Colour::FromRgb(0xEED7A0));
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
  const auto gameSubscription = _themes.ThemeChanged.Subscribe([&](const Palette& palette) {
    EXPECT_EQ(&palette, &_themes.CurrentThemePalette());
    EXPECT_TRUE(HasLayoutNewColours());
    _calls += "game ";
  });
  const auto moduleSubscription = _featureThemes.OnThemeChanged.Subscribe([&] {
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
  const int sepia = 1, outdatedTheme = 2, unknownTheme = 7, invalidTheme = -1;
  _settings.SetTheme(sepia);
  for (const int storedTheme : {outdatedTheme, unknownTheme, invalidTheme}) {
    _store.SetValue(ThemeManager::DATA_KEY, ThemeManagerData{.CurrentTheme = storedTheme});
    ThemeManager featureThemes(_store, ThemesCatalog::Load(_engine, _palettes));
    const GameThemeManager gameThemes(_engine, _settings, featureThemes, _palettes);
    EXPECT_EQ(featureThemes.Theme(), sepia) << storedTheme;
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
  EventTheme eventTheme;
  _testThemes.RegisterThemeProvider(eventTheme);
  _testThemes.RegisterThemeProvider(eventTheme);
  _testThemes.SetTheme(Night);
  EXPECT_EQ(eventTheme.name, "Night");
  EXPECT_EQ(BlueOf("ink"), 3u);
  EXPECT_EQ(BlueOf("banner"), EventTheme::Blue);
  EXPECT_EQ(_testThemes.GetColor("unknown"), std::nullopt);
  EXPECT_TRUE(_testThemes.UnregisterThemeProvider(eventTheme));
  EXPECT_FALSE(_testThemes.UnregisterThemeProvider(eventTheme)) << "it was only added once";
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
  static constexpr std::uint32_t Rgb = 0x010203;
  std::optional<Colour> GetColor(std::string_view) const override { return Colour::FromRgb(Rgb); }
  std::optional<ThemeSprite> GetSprite(std::string_view key) const override { return setting.GetSprite(key); }
  std::optional<bool> GetState(std::string_view) const override { return isNight; }
  void ThemeChanged(std::string_view) override {}
  ThemeStringKeysSetting setting;
  bool isNight = false;
};

class WinterThemeTest : public ThemesTest {
 protected:
  WinterThemeTest() {
    _engine.GetAssets().AddText("event/winter",
                                "<ThemeStringKeysSetting name='Winter'>"
                                "<sprite key='winter_card' value='shapes/card'/></ThemeStringKeysSetting>");
    _winterTheme.setting = engine::LoadRecord<ThemeStringKeysSetting>(_engine, "event/winter");
    _featureThemes.RegisterThemeProvider(_winterTheme);
  }

  WinterTheme _winterTheme;
};

TEST_F(WinterThemeTest, ProvidesColoursAndPicturesToLayouts) {
  const engine::Node& card = CreateLayout(R"(<node name="card"> <Image/>
      <ThemedColorList> <element graphic="#card" key="winter_ink"/> </ThemedColorList>
      <ThemedSpriteList> <element image="#card" key="winter_card"/> </ThemedSpriteList>
    </node>)");
  EXPECT_EQ(card.Get<engine::Image>()->GetColour(), Colour::FromRgb(WinterTheme::Rgb));
  EXPECT_TRUE(card.Get<engine::Image>()->GetPicture());
}

TEST_F(WinterThemeTest, ShowsAndHidesNodesAndComponentsOfLayouts) {
  const engine::Node& sky = CreateLayout(R"(<node>
      <ThemedStateList>
        <element object="#moon" key="winter_night"/> <element object="#lamp" component="Image" key="winter_night"/>
      </ThemedStateList>
      <node name="moon"/> <node name="lamp"> <Image/> </node>
    </node>)");
  const engine::Node &moon = *sky.Find("moon"), &lamp = *sky.Find("lamp");
  const auto& lampImage = *lamp.Get<engine::Image>();
  EXPECT_FALSE(moon.IsActive() || lampImage.IsActiveAndEnabled());
  EXPECT_TRUE(lamp.IsActive()) << "only its image is hidden";
  _winterTheme.isNight = true;
  _themes.SetTheme(ThemeState::Black);  // updates the layout
  EXPECT_TRUE(moon.IsActive() && lampImage.IsActiveAndEnabled());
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

class ThemedButtonTest : public ThemesTest {
 protected:
  void Press() {
    const base::Vec2 buttonPixels{540, 1080};
    RunFrames(1);
    _engine.GetInput().Press(0, buttonPixels);
    RunFrames(1);
  }
  void Release() {
    _engine.GetInput().Release(0);
    RunFrames(1);
  }

  engine::Node& _canvas = CreateLayout(
      "<node><Canvas/><node name='play' size='200 60'><Image/><Button/>"
      "<ButtonThemeColor text='#text' icon='#icon' type='text'/>"
      "<node name='text'><Text color='#112233E0'/></node>"
      "<node name='icon' size='20'><Image color='#112233C0' target='false'/></node></node></node>");
  engine::Button& _button = *_canvas.GetInChildren<engine::Button>();
  const engine::Text& _text = *_canvas.GetInChildren<engine::Text>();
  const engine::Image& _icon = *_canvas.Find("play/icon")->Get<engine::Image>();
};

TEST_F(ThemedButtonTest, HasTheColoursOfItsType) {
  EXPECT_EQ(_button.Colours().normal, _themes.CurrentThemePalette().Buttons.TextButton.NormalColor);
}

TEST_F(ThemedButtonTest, FadesItsTextAndIconWhileItIsPressed) {
  Press();
  EXPECT_EQ(_text.GetColour().ToHex(), "#11223399");
  EXPECT_EQ(_icon.GetColour().ToHex(), "#11223399");
  Release();
  EXPECT_EQ(_text.GetColour().ToHex(), "#112233E0");
  EXPECT_EQ(_icon.GetColour().ToHex(), "#112233FF") << "an icon becomes fully opaque";
}

TEST_F(ThemedButtonTest, DoesNotFadeIfItIsDisabled) {
  _button.SetInteractable(false);
  Press();
  EXPECT_EQ(_text.GetColour().ToHex(), "#112233E0");
  EXPECT_EQ(_icon.GetColour().ToHex(), "#112233C0");
}

TEST_F(ThemesTest, AColourKeyThatIsSetByCodeAppliesImmediately) {
  auto& colour = *CreateLayout("<node><Image/><GraphicThemeColor color='Popups_HeaderColor'/></node>")
                      .Get<GraphicThemeColor>();
  auto* image = colour.node().Get<engine::Image>();
  EXPECT_EQ(image->GetColour(), _themes.CurrentThemePalette().Popups.HeaderColor);
  colour.SetColor(PaletteColors::Tooltips_Background);
  EXPECT_EQ(image->GetColour(), _themes.CurrentThemePalette().Tooltips.Background);
}

TEST_F(ThemesTest, AnUnknownColourKeyLeavesTheColourUnchanged) {
  auto& colour = *CreateLayout("<node><Image/><GraphicThemeColor color='Tooltips_Background'/></node>")
                      .Get<GraphicThemeColor>();
  colour.SetColor(UnknownColour);
  _themes.SetTheme(ThemeState::Sepia);
  EXPECT_EQ(colour.node().Get<engine::Image>()->GetColour(),
            _palettes[ThemeState::White].Tooltips.Background);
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

TEST_F(StylesTest, AChangedStyleIsSaved) {
  EXPECT_EQ(CreateStyles()->StyleIndex(), 0);
  EXPECT_FALSE(base::FileExists(_file));
  const auto styles = CreateStyles();
  styles->SetStyleIndex(2);
  styles->MarkBubbleAsSeen();
  const base::Bytes expectedFile{
      1, 28, 0, 1,   0, 19,  0, 0,   0, 10,  0, 29, 0, 0, 0, 7, 0, 0, 0,  // header
      1, 4,  1, 204, 2, 200, 3, 200, 4, 200,  // the record has an int and three bools
      1, 2,  0, 0,   0, 0,   1, 0             // style 2, badge not seen, bubble seen, tutorial not seen
  };
  EXPECT_EQ(base::ReadFile(_file), expectedFile);
}

TEST_F(StylesTest, EverySelectionOfAStyleIsReported) {
  const auto styles = CreateStyles();
  _context.Services().BindExisting(*styles);
  std::vector<int> reportedStyles;
  const auto subscription =
      _themes.StyleChanged.Subscribe([&](int index) { reportedStyles.push_back(index); });
  _themes.SetCurrentStyle(2);
  _themes.SetCurrentStyle(2);
  EXPECT_THAT(reportedStyles, testing::ElementsAre(2, 2));
  EXPECT_EQ(_themes.CurrentStyle(), 2);
}

TEST_F(StylesTest, StylesAreOnlyOfferedInClassicSudoku) {
  EXPECT_FALSE(CreateStyles()->IsGameModeSupported()) << "the mode of these tests is Killer";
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
