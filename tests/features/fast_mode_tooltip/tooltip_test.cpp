#include "core/services/project_context.h"
#include "features/fast_mode_tooltip/rules/fast_mode_tooltip_manager.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/support/players.h"
#include "tests/support/scenario.h"

namespace fast_mode_tooltip {
namespace {

class TooltipRulesTest : public testing::Test {
 protected:
  // Opens a level and performs the steps: "+" taps a cell with a correct digit, "-" taps any other cell, and
  // "f" turns on fast mode. Returns the steps, with "!" in place of each one that made the tooltip appear.
  std::string Play(std::string steps, int level = 7) {
    bool isShown = false;
    FastModeTooltipManager manager({_store, _clock, [&] { return isShown = _hasRoom; }}, level, 3);
    for (char& step : steps) {
      step == 'f' ? manager.OnFastModeChosen() : manager.OnCellClick(step == '+');
      if (std::exchange(isShown, false)) step = '!';
    }
    return steps;
  }
  void Later(double hours) { _clock.Advance(hours * test::Hour); }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  base::SimulatedClock _clock{base::DateTime(2026, 1, 31)};
  bool _hasRoom = true;
};

TEST_F(TooltipRulesTest, ComesOnceADayAndThreeTimesInAll) {
  EXPECT_EQ(Play("++-++++++"), "++-++!+++");
  EXPECT_EQ(_store.GetValue<std::string>("fast_mode_tooltip_show"), "639054144000000000");
  Later(23.5);
  EXPECT_EQ(Play("+"), "+");
  Later(0.5);
  EXPECT_EQ(Play("+"), "!") << "the run has waited at its end";
  Later(24);
  EXPECT_EQ(Play("+++"), "++!");
  Later(24);
  EXPECT_EQ(Play("++++"), "++++");
}

TEST_F(TooltipRulesTest, ARunBelongsToItsLevel) {
  Play("++");
  Play("", 8);
  EXPECT_EQ(Play("++", 8), "++");
  EXPECT_EQ(Play("+", 8), "!");
}

TEST_F(TooltipRulesTest, WaitsForRoomButNotForAnUnreadableDate) {
  _store.SetValue("fast_mode_tooltip_show", "yesterday");
  _hasRoom = false;
  EXPECT_EQ(Play("++++"), "++++");
  _hasRoom = true;
  EXPECT_EQ(Play("+"), "!");
}

class TooltipScenario : public test::ScenarioTest {
 protected:
  TooltipScenario() { setup.features = {{"fast_mode_tooltip"}}; }
  void TapGivens(int count) {
    const game::LevelConfig& level = core::ProjectContext::Get<game::CrossSceneData>().Config;
    for (int cell = 0; count > 0; ++cell) {
      if (level.CellsVisibilityData[cell] == 0) continue;
      Tap("cell_" + std::to_string(cell % 9) + "_" + std::to_string(cell / 9), 0.4);
      --count;
    }
  }
  static constexpr const char* Bubble = "fast_mode_tooltip/message/bubble";
};

TEST_F(TooltipScenario, RecommendsFastModeUntilThePlayerHasFoundIt) {
  Start();
  NewGame();
  TapGivens(2);
  EXPECT_FALSE(Sees(Bubble));
  Later(test::Minute);
  KillAndStart();
  GetTo("st_game");
  TakeEvents();
  TapGivens(1);
  EXPECT_TRUE(Sees(Bubble));
  const auto screens = TakeEvents("g_screen");
  ASSERT_EQ(screens.size(), 1u);
  EXPECT_EQ(screens[0].Find("screen")->ToText(), "\"fast_mode_tooltip\"");
  Wait(5);
  EXPECT_FALSE(Sees(Bubble));

  KillAndStart(2 * test::Day);
  NewGame();
  TapGivens(3);
  Tap(Bubble);  // its text says "Tap here"
  EXPECT_EQ(Screen(), "fast_mode_popup");
  KillAndStart(2 * test::Day);
  NewGame();
  TapGivens(3);
  EXPECT_FALSE(Sees(Bubble));
}

TEST_F(TooltipScenario, NeverComesToPlayersWithoutThatMode) {
  setup.overlay = R"({"groups": {"ab_numfirst_new": null}})";
  Start();
  NewGame();
  TapGivens(3);
  EXPECT_FALSE(Sees(Bubble));
}

TEST_F(TooltipScenario, PointsAtTheSwitchOnEveryDevice) {
  setup.overlay = R"({"values": {"fastmode_tooltip_taps_count": 1}})";
  for (const char* name : {"short", "tablet", "landscape", "arabic"}) {
    SCOPED_TRACE(name);
    setup.player = &*std::ranges::find(test::Players, name, &test::Player::name);
    Start();
    core::ProjectContext::Get<core::IDataProvider>().Delete("fast_mode_tooltip_count");
    NewGame();
    TapGivens(1);
    SaveScreenshot(std::string("fast-mode-tooltip-") + name);
    const base::Rect tool = PlaceOf("fast_mode"), bubble = PlaceOf(Bubble);
    EXPECT_NEAR(PlaceOf(Bubble + std::string("/arrow")).Center().x, tool.Center().x, 1);
    EXPECT_EQ(bubble.Center().y > tool.Center().y, setup.player->isLandscape) << "below it";
    const bool isWide = !setup.player->screen.profile.isTablet && bubble.width >= 224;
    const float middle = setup.player->isLandscape ? PlaceOf("digit_2").Center().x
                         : isWide                  ? 375 / 2.0f
                                                   : tool.Center().x;
    EXPECT_NEAR(bubble.Center().x, middle, 1);
    const base::Rect digit = PlaceOf("digit_2");
    EXPECT_TRUE(bubble.Max().y <= digit.y || digit.Max().y <= bubble.y) << "a digit loses taps";
    Kill();
    Later(2 * test::Day);
  }
}

TEST_F(TooltipScenario, ComesAboveAnAdvertisementOnlyWhereItCoversNoDigit) {
  setup.overlay = R"({"values": {"fastmode_tooltip_taps_count": 1}, "ads": {"banner": true}})";
  for (const auto& [name, hasRoom] : {std::pair{"short", false}, {"phone", true}}) {
    SCOPED_TRACE(name);
    setup.player = &*std::ranges::find(test::Players, name, &test::Player::name);
    Start();
    NewGame();
    TapGivens(1);
    EXPECT_EQ(Sees(Bubble), hasRoom);
    SaveScreenshot(std::string("fast-mode-tooltip-above-ad-") + name);
    Kill();
  }
}

}  // namespace
}  // namespace fast_mode_tooltip
