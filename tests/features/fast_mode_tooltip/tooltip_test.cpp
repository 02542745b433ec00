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
  std::string PerformSteps(std::string steps, int level = 7) {
    bool wasShown = false;
    const auto tryShow = [&] {
      wasShown = _canShow;
      return wasShown;
    };
    constexpr int MaxCorrectTaps = 3;
    FastModeTooltipManager manager({_store, _clock, tryShow}, level, MaxCorrectTaps);
    for (char& step : steps) {
      wasShown = false;
      if (step == 'f')
        manager.OnFastModeChosen();
      else
        manager.OnCellClick(step == '+');
      if (wasShown) step = '!';
    }
    return steps;
  }
  void AdvanceClock(double hours) { _clock.Advance(hours * test::Hour); }

  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  base::SimulatedClock _clock{base::DateTime(2026, 1, 31)};
  bool _canShow = true;
};

TEST_F(TooltipRulesTest, AppearsAfterThreeCorrectTapsOnceADayAndThreeTimesInTotal) {
  EXPECT_EQ(PerformSteps("++-++++++"), "++-++!+++");
  const std::string ticksOfStartDate = "639054144000000000";
  EXPECT_EQ(_store.GetValue<std::string>("fast_mode_tooltip_show"), ticksOfStartDate);
  AdvanceClock(23.5);
  EXPECT_EQ(PerformSteps("+"), "+");
  AdvanceClock(0.5);
  EXPECT_EQ(PerformSteps("+"), "!") << "the earlier taps in this level still count";
  AdvanceClock(24);
  EXPECT_EQ(PerformSteps("+++"), "++!");
  AdvanceClock(24);
  EXPECT_EQ(PerformSteps("++++"), "++++");
}

TEST_F(TooltipRulesTest, TapsInAnotherLevelDoNotCount) {
  constexpr int Level = 7, NextLevel = 8;
  PerformSteps("++", Level);
  PerformSteps("", NextLevel);
  EXPECT_EQ(PerformSteps("++", NextLevel), "++");
  EXPECT_EQ(PerformSteps("+", NextLevel), "!");
}

TEST_F(TooltipRulesTest, WaitsForSpaceButIgnoresAnInvalidDate) {
  _store.SetValue("fast_mode_tooltip_show", "yesterday");
  _canShow = false;
  EXPECT_EQ(PerformSteps("++++"), "++++");
  _canShow = true;
  EXPECT_EQ(PerformSteps("+"), "!");
}

class TooltipScenario : public test::ScenarioTest {
 protected:
  TooltipScenario() { setup.features = {{"fast_mode_tooltip"}}; }
  // Starts the game as one of the sample players, who have different devices and languages.
  void StartAs(std::string_view playerName) {
    setup.player = &*std::ranges::find(test::Players, playerName, &test::Player::name);
    Start();
  }
  // The game saves its settings and the level when it goes to the background.
  void SaveByGoingToBackground() { StayAwayFor(1); }
  void TapGivens(int count) {
    const game::LevelConfig& level = core::ProjectContext::Get<game::CrossSceneData>().Config;
    int tappedGivens = 0;
    for (int cell = 0; tappedGivens < count; ++cell) {
      const bool isGiven = level.CellsVisibilityData[cell] != 0;
      if (!isGiven) continue;
      Tap("cell_" + std::to_string(cell % 9) + "_" + std::to_string(cell / 9), 0.4);
      ++tappedGivens;
    }
  }
  // A wide tooltip is centred on a phone's screen. In landscape, it is aligned with the number pad.
  float GetExpectedCentreX(const base::Rect& fastModeButton, const base::Rect& digitButton,
                           float tooltipWidth) const {
    constexpr float PhoneWidth = 375, MinWideWidth = 224;
    if (setup.player->isLandscape) return digitButton.Center().x;
    const bool isWideOnPhone = !setup.player->screen.profile.isTablet && tooltipWidth >= MinWideWidth;
    return isWideOnPhone ? PhoneWidth / 2 : fastModeButton.Center().x;
  }
  void ExpectTooltipToPointAtFastModeButton() {
    const base::Rect fastModeButton = PlaceOf("fast_mode"), digitButton = PlaceOf("digit_2");
    const base::Rect tooltip = PlaceOf(Tooltip), arrow = PlaceOf(std::string(Tooltip) + "/arrow");
    EXPECT_NEAR(arrow.Center().x, fastModeButton.Center().x, 1);
    EXPECT_NEAR(tooltip.Center().x, GetExpectedCentreX(fastModeButton, digitButton, tooltip.width), 1);
    const bool isBelowButton = tooltip.Center().y > fastModeButton.Center().y;
    EXPECT_EQ(isBelowButton, setup.player->isLandscape);
    constexpr float MinGap = 3.9f;
    for (const base::Rect& other : {digitButton, PlaceOf("fast_mode/face/surface/content/badge")})
      EXPECT_TRUE(tooltip.Max().y + MinGap <= other.y || other.Max().y + MinGap <= tooltip.y);
  }
  static constexpr const char* Tooltip = "fast_mode_tooltip/message/bubble";
  static constexpr int TapsUntilTooltip = 3;
};

TEST_F(TooltipScenario, AppearsForFiveSecondsAndCountsTapsFromBeforeAKill) {
  Start();
  NewGame();
  TapGivens(TapsUntilTooltip - 1);
  EXPECT_FALSE(Sees(Tooltip));
  SaveByGoingToBackground();
  KillAndStart();
  GetTo("st_game");
  TakeEvents();
  TapGivens(1);
  EXPECT_TRUE(Sees(Tooltip));
  EXPECT_THAT(Reported("g_screen", "screen"), testing::ElementsAre("fast_mode_tooltip"));
  Wait(5);
  EXPECT_FALSE(Sees(Tooltip));
}

TEST_F(TooltipScenario, NeverAppearsAgainAfterItWasTapped) {
  Start();
  NewGame();
  TapGivens(TapsUntilTooltip);
  Tap(Tooltip);  // its text says "Tap here"
  EXPECT_EQ(Screen(), "fast_mode_popup");
  SaveByGoingToBackground();
  KillAndStart(2 * test::Day);
  NewGame();
  TapGivens(TapsUntilTooltip);
  EXPECT_FALSE(Sees(Tooltip));
}

TEST_F(TooltipScenario, NeverAppearsForPlayersWithoutFastMode) {
  setup.overlay = R"({"groups": {"ab_numfirst_new": null}})";
  Start();
  NewGame();
  TapGivens(TapsUntilTooltip);
  EXPECT_FALSE(Sees(Tooltip));
}

TEST_F(TooltipScenario, PointsAtTheFastModeButtonOnEveryDevice) {
  setup.overlay = R"({"values": {"fastmode_tooltip_taps_count": 1}})";
  for (const std::string playerName : {"short", "tablet", "landscape", "arabic"}) {
    SCOPED_TRACE(playerName);
    StartAs(playerName);
    core::ProjectContext::Get<core::IDataProvider>().Delete("fast_mode_tooltip_count");
    NewGame();
    TapGivens(1);
    SaveScreenshot("fast-mode-tooltip-" + playerName);
    ExpectTooltipToPointAtFastModeButton();
    Kill();
    constexpr double SecondsUntilTooltipMayAppearAgain = 2 * test::Day;
    StayAwayFor(SecondsUntilTooltipMayAppearAgain);
  }
}

TEST_F(TooltipScenario, AppearsAboveAnAdOnlyIfItCoversNoDigit) {
  setup.overlay = R"({"values": {"fastmode_tooltip_taps_count": 1}, "ads": {"banner": true}})";
  for (const auto& [playerName, hasSpace] : {std::pair<std::string, bool>{"short", false}, {"phone", true}}) {
    SCOPED_TRACE(playerName);
    StartAs(playerName);
    NewGame();
    TapGivens(1);
    EXPECT_EQ(Sees(Tooltip), hasSpace);
    SaveScreenshot("fast-mode-tooltip-above-ad-" + playerName);
    Kill();
  }
}

}  // namespace
}  // namespace fast_mode_tooltip
