// Tests details that could confuse someone who plays the game for the first time.
#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "engine/scene/theme_colours.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "menu/settings/settings_view_item.h"
#include "tests/support/players.h"
#include "tests/support/scenario.h"
#include "ui/controls/vard_toggle.h"

namespace app {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

class NewPlayer : public test::ScenarioTest {
 protected:
  NewPlayer() { setup.features.emplace(); }
  static bool Overlap(base::Rect a, base::Rect b) {
    return a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y;
  }
};

TEST_F(NewPlayer, HasTheAutocompleteInAContinuedGame) {
  Start();
  NewGame("easy");
  KillAndStart(test::Hour);
  ToMenu();
  Tap("continue");
  GetTo("st_game");
  Win();
  EXPECT_THAT(TakeEvents("g_autocomplete"), Not(testing::IsEmpty()));
}

TEST_F(NewPlayer, ReadsHelpInTheirLanguageAndLeavesItByTheBackKey) {
  setup.options = "--language de";
  Start();
  NewGame();
  Tap("options");
  Tap("Hilfe");
  WaitFor("page/content");
  EXPECT_THAT(Texts("page/content"),
              ElementsAre(testing::AllOf(HasSubstr("Notizen"), Not(HasSubstr("{"))), "Hilfe", "Fertig"));
  Back();
  EXPECT_FALSE(Sees("page/content"));
  EXPECT_EQ(Screen(), "options");
  Back();
  EXPECT_EQ(Screen(), "st_game");
}

TEST_F(NewPlayer, TurnsASwitchByItsRowButNotByScrolling) {
  Start();
  NewGame();
  Tap("options");
  Tap("settings");
  const auto& toggle =
      *Engine().GetScenes().FindFirst<menu::SettingsViewItem>()->node().GetInChildren<ui::VardToggle>();
  const bool wasOn = toggle.State();
  Tap("row/content/label");
  EXPECT_NE(toggle.State(), wasOn);
  Do("hold row/switch 0.4");
  Wait(0.5);
  EXPECT_EQ(toggle.State(), wasOn);
  for (const char* place : {"row/content/label", "row/switch"}) {
    Do(std::string("drag ") + place + " 0 40 0.3");
    EXPECT_EQ(toggle.State(), wasOn) << place;
  }
}

TEST_F(NewPlayer, MeetsALargerIconOnATablet) {
  for (const auto& [device, width] : {std::pair{"phone", 112}, {"tablet", 144}}) {
    setup.options = std::string("--device ") + device;
    Launch();
    Wait(0.65);
    EXPECT_NEAR(PlaceOf("iconParent/tile").width, width, 1);
    Kill();
  }
}

TEST_F(NewPlayer, ClosesTheCardsOfATabletByATapBesideThem) {
  setup.features = {"tutorial"};
  setup.options = "--device tablet";
  Start();
  ToMenu();
  for (const std::string page : {"", "settings", "about", "howToPlay"}) {
    Tap("options");
    if (!page.empty()) Tap(page);
    const base::Rect card = PlaceOf("frame/card");
    const float inside = card.x + 40, beside = card.x - 40;
    const auto press = [&](float from, float to, float down) {
      Do(base::Format("touch {0} {1}", from, card.y + 300));
      Do(base::Format("move {0} {1}", to, card.y + 300 + down));
      Do("release");
      Wait(0.6);
    };
    const std::string screen = Screen();
    for (const auto& [from, to] : {std::pair{inside, beside}, {beside, inside}, {beside, beside}}) {
      press(from, to, 60);
      EXPECT_EQ(Screen(), screen) << from << " to " << to;
    }
    press(beside, beside, 0);
    EXPECT_THAT(Stack(), ElementsAre("start")) << screen;
  }

  Tap("options");
  Tap("settings");
  constexpr int Thumb = 7;
  for (const double seconds : {0.3, 1.5}) {
    Engine().GetInput().Press(Thumb, {20, 900});
    Wait(seconds);
    Tap("row/switch");
    Engine().GetInput().Release(Thumb);
    Wait(0.6);
    EXPECT_EQ(Screen(), "settings") << "one thumb only rested there for " << seconds;
  }
}

TEST_F(NewPlayer, SeesTheCheckMarkOfTheThemeUnmirroredInArabic) {
  setup.options = "--language ar";
  Start();
  NewGame();
  Tap("themes");
  SaveScreenshot("themes-arabic");
  const engine::Node* check = Engine().GetScenes().Find("Game")->Root().FindDeep("check");
  EXPECT_GT(check->WorldScale().x, 0);
}

TEST_F(NewPlayer, CanReadTheBlueWordsOfHintsInEveryTheme) {
  const auto lightOf = [&](const char* key) {
    const base::Colour colour = engine::FindThemeColour(Engine(), engine::ParseThemeColour(key)).value();
    const auto linear = [](float part) { return std::pow((part + 0.055) / 1.055, 2.4); };
    return 0.2126 * linear(colour.r) + 0.7152 * linear(colour.g) + 0.0722 * linear(colour.b) + 0.05;
  };
  for (int theme = 0; theme < 4; ++theme) {
    setup.options = "--theme " + std::to_string(theme);
    Start();
    const double ratio = lightOf("@SmartHints:place") / lightOf("@Settings_HeaderColor");
    EXPECT_GE(std::max(ratio, 1 / ratio), 4.5) << theme;
    Quit();
  }
}

class StuckPlayer : public NewPlayer, public testing::WithParamInterface<test::Player> {};

TEST_P(StuckPlayer, KeepsEveryKeyWhileHintsAreRecommended) {
  setup.player = &GetParam();
  setup.overlay = GetParam().name == "short" ? R"({"ads": {"banner": true}})" : "";
  Start();
  NewGame();
  const game::LevelConfig& level = core::ProjectContext::Get<game::CrossSceneData>().Config;
  const auto cell = std::ranges::find(level.CellsVisibilityData, 0) - level.CellsVisibilityData.begin();
  Tap("cell_" + std::to_string(cell % 9) + "_" + std::to_string(cell / 9));
  Tap("digit_" + std::to_string(level.CellsData[cell] % 9 + 1), 1);
  SaveScreenshot("promo-" + GetParam().name);
  const base::Rect bubble = PlaceOf("promo/bubble");
  EXPECT_LT(bubble.height, 50);
  if (Sees("banner/strip")) {
    EXPECT_FALSE(Overlap(bubble, PlaceOf("banner/strip")));
  }
  for (int digit = 1; digit <= 9; ++digit)
    EXPECT_FALSE(Overlap(bubble, PlaceOf("digit_" + std::to_string(digit))));
  for (const char* tool : {"undo/icon", "notes/icon", "hint/icon"})
    EXPECT_FALSE(Overlap(bubble, PlaceOf(tool))) << tool;

  Tap("themes");
  SaveScreenshot("promo-themes-" + GetParam().name);
  EXPECT_TRUE(CanTap("theme_black"));
}
INSTANTIATE_TEST_SUITE_P(Players, StuckPlayer, testing::ValuesIn(test::Players),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace app
