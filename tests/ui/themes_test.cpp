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
  base::Path FileWithTheme7() const {
    base::Path file = _folder / "global_settings.dat";
    core::GlobalSettingsSerializationController(file, _preferences, false).SetTheme(7);
    return file;
  }
  engine::Node& Make(std::string_view layout) {
    return engine::CreateLayoutFromText(_engine, layout, "test", &_root);
  }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::GlobalSettingsSerializationController _settings{FileWithTheme7(), _preferences, false};
  PaletteDictionary _palettes = PaletteDictionary::Load(_engine);
  ThemeManager _modules{_store, ThemesCatalog::Load(_engine, _palettes)};
  GameThemeManager _themes{_engine, _settings, _modules, _palettes};
  core::ProjectContext _context;
};

TEST_F(ThemesTest, EveryNameOfTheFileHasAFieldOfItsOwn) {
  // The game's theme table, but with a different colour in each line.
  const std::string file = _engine.GetAssets().ReadText("themes/palettes").value();
  std::string table;
  std::map<std::string, Colour> colours;
  for (const ThemeTableRow& row : ReadThemeTable(file)) {
    const Colour colour = Colour::FromRgb(static_cast<std::uint32_t>(colours.size() + 1));
    colours.emplace(row.name, colour);
    const std::string value = " " + colour.ToHex();
    table += std::string(row.name) + value + value + value + value + "\n";
  }
  const PaletteDictionary palettes = PaletteDictionary::Read(table, "test");
  const Palette& palette = palettes[ThemeState::Black];
  for (const auto& [value, key] : NamesOf(PaletteColors{})) {
    const std::string name = std::string(key).starts_with("MulticolorPalette_Board_")
                                 ? "Cages.1." + std::string(key).substr(24)
                                 : std::string(key);
    EXPECT_EQ(palette.GetColor(value), colours.at(name)) << key;
  }
  EXPECT_EQ(palette.Board.CellsColors.ZoomPopoverIos, colours.at("Board_CellsColors_ZoomPopoverIos"));
  EXPECT_EQ(palette.SegmentedControls.SelectedText, colours.at("SegmentedControls_SelectedText"));
  EXPECT_EQ(palette.Find("Hint.Target"), colours.at("Hint.Target"));
  EXPECT_EQ(palette.Find("Hint"), std::nullopt);
  EXPECT_THROW(palette.GetColor(static_cast<PaletteColors>(114)), std::out_of_range);
}

TEST_F(ThemesTest, ABrokenColourLooksAsInTheFirstTheme) {
  std::string table = _engine.GetAssets().ReadText("themes/palettes").value();
  table.replace(table.find("#1B67CD    #245E8C"), 18, "#1B67CD    #24zE8C");
  table += "\nSunn #000 #000 #000 #000\n";
  _log.Expect("palettes.txt:4: '#24zE8C' is not a colour");
  _log.Expect("unknown colour");
  EXPECT_EQ(PaletteDictionary::Read(table, "palettes")[ThemeState::Sepia].Settings.ControlColor,
            Colour::FromRgb(0x1B67CD));
}

TEST_F(ThemesTest, CagesWithoutAColourOfTheirOwnTakeTheFirst) {
  constexpr auto Selected = PaletteColors::MulticolorPalette_Board_NearSelected;
  const Palette& colour = _palettes[ThemeState::Color];
  EXPECT_EQ(colour.GetColor(Selected, 2), Colour::FromRgb(0xFFE5AF));
  EXPECT_EQ(colour.GetColor(Selected, 9), colour.GetColor(Selected, 1));
  EXPECT_EQ(colour.GetColor(PaletteColors::Settings_TextColor, 2), colour.Settings.TextColor);
  EXPECT_FALSE(_palettes[ThemeState::White].IsMulticolor());
}

TEST_F(ThemesTest, AChangeReachesLayoutsFirstAndLasts) {
  EXPECT_EQ(_themes.CurrentTheme(), ThemeState::White) << "what was stored is no theme";
  EXPECT_EQ(_settings.Theme(), 0);
  engine::Node& card = Make(
      "<node><Image color='@Settings_TextColor'/>"
      "<node name='toast'><Image color='@UiElements:toast_title_text'/></node></node>");
  const auto ofLayout = [&] {
    const auto images = card.GetAllInChildren<engine::Image>();
    return images[0]->GetColour() == _themes.CurrentThemePalette().Settings.TextColor &&
           images[1]->GetColour() == *ThemeManager::GetColorStatic("toast_title_text");
  };
  std::string told;
  const auto themes = _themes.ThemeChanged.Subscribe([&](const IPalette& palette) {
    told += &palette == &_themes.CurrentThemePalette() && ofLayout() ? "game " : "early ";
  });
  const auto modules = _modules.OnThemeChanged.Subscribe([&] { told += ofLayout() ? "modules " : "early "; });
  const auto bar = _themes.StatusBarSet.Subscribe(
      [&](StatusBarStyle style) { told += style == StatusBarStyle::Light ? "light " : "dark "; });
  const auto tellsFor = [&](ThemeState theme) {
    told.clear();
    _themes.SetTheme(theme);
    return told;
  };
  EXPECT_EQ(tellsFor(ThemeState::Black), "modules game light ");
  EXPECT_EQ(tellsFor(ThemeState::Black), "light ");
  EXPECT_EQ(tellsFor(ThemeState::Color), "modules game dark ");
  EXPECT_EQ(tellsFor(ThemeState::White), "game dark ") << "modules look the same in both";
  EXPECT_EQ(tellsFor(ThemeState::Sepia), "modules game dark ");
  EXPECT_EQ(core::GlobalSettingsSerializationController(_folder / "global_settings.dat", _preferences, false)
                .Theme(),
            1);
  EXPECT_EQ(ThemeManager(_store, {}).Theme(), 1);
  EXPECT_THROW(Make("<node><Image color='@UiElements:toast'/></node>"), engine::LayoutError);
}

TEST_F(ThemesTest, AtTheStartModulesTakeTheThemeOfTheSettings) {
  _settings.SetTheme(1);
  for (const int left : {2, 7, -1}) {  // stored before a kill, or damaged
    _store.SetValue(ThemeManager::DATA_KEY, ThemeManagerData{.CurrentTheme = left});
    ThemeManager modules(_store, ThemesCatalog::Load(_engine, _palettes));
    const GameThemeManager themes(_engine, _settings, modules, _palettes);
    EXPECT_EQ(modules.Theme(), 1) << left;
  }
}

// --- modules

class Event final : public IThemeProvider {
 public:
  std::optional<Colour> GetColor(std::string_view key) const override {
    return key == "none" ? std::nullopt : std::optional(Colour::FromRgb(0xE));
  }
  std::optional<ThemeSprite> GetSprite(std::string_view) const override { return std::nullopt; }
  std::optional<bool> GetState(std::string_view) const override { return true; }
  void ThemeChanged(std::string_view themeName) override { name = themeName; }
  std::string name;
};

TEST_F(ThemesTest, WhatAThemeLacksTheDefaultOneAnswersAndThenOthers) {
  const auto theme = [&](const char* name, const char* table) {
    return ThemeSettings{.ThemeName = name, .Settings = {ThemeStringKeysSetting::Read(table, "Test", {})}};
  };
  ThemesCatalog catalog;
  catalog.Themes = {theme("Day", "ink #000001\npaper #000002\ncard shapes/card@2\n"),
                    theme("Night", "ink #000003"), theme("Empty", "")};
  ThemeManager themes(_store, catalog);
  Event event;
  themes.RegisterThemeProvider(event);
  themes.RegisterThemeProvider(event);
  const auto colour = [&](std::string_view key) {
    return themes.GetColor(key).value_or(Colour::Clear()).ToRgba8() >> 16 & 255;
  };
  themes.SetTheme(1);
  EXPECT_EQ(event.name, "Night");
  EXPECT_EQ(colour("ink"), 3u);
  EXPECT_EQ(colour("paper"), 2u);
  EXPECT_EQ(colour("banner"), 14u);
  EXPECT_EQ(themes.GetColor("none"), std::nullopt);
  EXPECT_EQ(themes.GetSprite("card")->PPUMultiplier, 2);
  themes.SetTheme(2);
  EXPECT_EQ(colour("ink"), 1u);
  EXPECT_TRUE(themes.UnregisterThemeProvider(event));
  EXPECT_FALSE(themes.UnregisterThemeProvider(event));
  EXPECT_EQ(themes.GetState("banner"), std::nullopt);
}

TEST_F(ThemesTest, DownloadedContentBringsItsOwnSettings) {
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

TEST_F(ThemesTest, ListsTakeColoursPicturesAndSwitchesFromAnEvent) {
  struct Winter final : IThemeProvider {
    std::optional<Colour> GetColor(std::string_view) const override { return Colour::FromRgb(0x010203); }
    std::optional<ThemeSprite> GetSprite(std::string_view key) const override {
      return setting.GetSprite(key);
    }
    std::optional<bool> GetState(std::string_view) const override { return isNight; }
    void ThemeChanged(std::string_view) override {}
    ThemeStringKeysSetting setting;
    bool isNight = false;
  } winter;
  _engine.GetAssets().AddText("event/winter",
                              "<ThemeStringKeysSetting name='Winter'>"
                              "<sprite key='winter_card' value='shapes/card'/></ThemeStringKeysSetting>");
  winter.setting = engine::LoadRecord<ThemeStringKeysSetting>(_engine, "event/winter");
  ThemeManager::Instance()->RegisterThemeProvider(winter);
  engine::Node& node = Make(R"(<node name="card"> <Image/>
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

TEST_F(ThemesTest, AnElementSwitchedOffFollowsWhenItIsBack) {
  engine::Node& node = Make(
      "<node name='card'><Image color='#00000080'/><ThemedColor key='toast_title_text' useAlpha='false'/>"
      "<Button><colours pressed='#00000040'/></Button>"
      "<ThemedButton button='#card'><property state='pressed' key='button_color' useAlpha='false'/>"
      "<property state='normal' key='nobody_knows'/></ThemedButton></node>");
  const auto text = [&] { return _themes.CurrentThemePalette().Settings.TextColor; };
  auto* image = node.Get<engine::Image>();
  EXPECT_EQ(image->GetColour().ToHex(), text().WithAlpha(0.5f).ToHex());
  node.SetActive(false);
  _themes.SetTheme(ThemeState::Black);
  EXPECT_NE(image->GetColour().ToHex(), text().WithAlpha(0.5f).ToHex());
  node.SetActive(true);
  EXPECT_EQ(image->GetColour().ToHex(), text().WithAlpha(0.5f).ToHex());
  const engine::StateColours& colours = node.Get<engine::Button>()->Colours();
  EXPECT_EQ(colours.pressed.ToHex(),
            _themes.CurrentThemePalette().Buttons.DefaultButton.NormalColor.WithAlpha(0.25f).ToHex());
  EXPECT_EQ(colours.normal, Colour::White());
}

// --- the game's own components

TEST_F(ThemesTest, APressedButtonFadesItsTextAndIcon) {
  engine::Node& canvas = Make(
      "<node><Canvas/><node name='play' size='200 60'><Image/><Button/>"
      "<ButtonThemeColor text='#text' icon='#icon' type='text'/>"
      "<node name='text'><Text color='#11223380'/></node>"
      "<node name='icon' size='20'><Image color='#112233C0' target='false'/></node></node></node>");
  auto* button = canvas.GetInChildren<engine::Button>();
  auto* text = canvas.GetInChildren<engine::Text>();
  auto* icon = canvas.Find("play/icon")->Get<engine::Image>();
  EXPECT_EQ(button->Colours().normal, _themes.CurrentThemePalette().Buttons.TextButton.NormalColor);
  const auto press = [&] {
    RunFrames(1);
    _engine.GetInput().Press(0, {540, 1080});
    RunFrames(1);
    const std::string looks = text->GetColour().ToHex() + icon->GetColour().ToHex();
    _engine.GetInput().Release(0);
    RunFrames(1);
    return looks;
  };
  EXPECT_EQ(press(), "#11223399#11223399");
  EXPECT_EQ(text->GetColour().ToHex() + icon->GetColour().ToHex(), "#11223380#112233FF");
  button->SetInteractable(false);
  EXPECT_EQ(press(), "#11223380#112233FF");
}

TEST_F(ThemesTest, AKeySetByCodeColoursAtOnce) {
  auto& colour =
      *Make("<node><Image/><GraphicThemeColor color='Popups_HeaderColor'/></node>").Get<GraphicThemeColor>();
  auto* image = colour.node().Get<engine::Image>();
  EXPECT_EQ(image->GetColour(), _themes.CurrentThemePalette().Popups.HeaderColor);
  colour.SetColor(PaletteColors::Tooltips_Background);
  EXPECT_EQ(image->GetColour(), _themes.CurrentThemePalette().Tooltips.Background);
  colour.SetColor(static_cast<PaletteColors>(114));  // a value without a key
  _themes.SetTheme(ThemeState::Sepia);
  EXPECT_EQ(image->GetColour(), _palettes[ThemeState::White].Tooltips.Background);
}

// --- the fonts of the board

TEST_F(ThemesTest, StylesAreKeptButOnlyOfferedWhereTheyAreSwitchedOn) {
  const base::Path file = _folder / "style.dat";
  const auto styles = [&](int config, bool isTablet) {
    return std::make_unique<StylesController>(test::TestConfig("font_settings_enabled", config), file,
                                              isTablet, [] { return base::GameMode::Killer; });
  };
  EXPECT_EQ(styles(1, false)->StyleIndex(), 0);
  EXPECT_FALSE(base::FileExists(file));

  auto all = styles(1, false);
  _context.Services().BindExisting(*all);
  std::vector<int> told;
  const auto changed = _themes.StyleChanged.Subscribe([&](int index) { told.push_back(index); });
  _themes.SetCurrentStyle(2);
  _themes.SetCurrentStyle(2);
  EXPECT_THAT(told, testing::ElementsAre(2, 2));
  EXPECT_EQ(_themes.CurrentStyle(), 2);
  EXPECT_FALSE(all->IsGameModeSupported());
  all->SetIsBubbleShown(true);
  // Version, header, descriptions of four fields, and the record itself.
  const base::Bytes expected{1, 28, 0, 1,   0, 19,  0, 0,   0, 10,  0, 29, 0, 0, 0, 7, 0, 0, 0,
                             1, 4,  1, 204, 2, 200, 3, 200, 4, 200, 1, 2,  0, 0, 0, 0, 1, 0};
  EXPECT_EQ(base::ReadFile(file), expected);

  struct Case {
    int config;
    bool isTablet;
    int style;
  };
  for (const auto& [config, isTablet, style] :
       {Case{1, false, 2}, {1, true, 0}, {0, false, 0}, {2, false, 0}, {-1, false, 0}})
    EXPECT_EQ(styles(config, isTablet)->StyleIndex(), style) << config << isTablet;
}

}  // namespace
}  // namespace ui
