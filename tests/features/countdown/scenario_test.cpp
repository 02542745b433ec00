#include "tests/support/scenario.h"

#include "base/text.h"
#include "core/services/project_context.h"
#include "engine/canvas/canvas.h"
#include "engine/content/assets.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "features/countdown/game_inter_controller.h"
#include "game/flow/scenes/board_scene.h"
#include "game/window/views/game_window_view.h"
#include "platform/native/simulated_device.h"
#include "tests/support/players.h"

namespace countdown {
namespace {

using base::LevelDifficulty;
using core::ProjectContext;
using enum game::GameInterTriggerType;

const std::string AfterEveryEntry = R"({"winThreshold": 0, "delayEasy": 5, "triggersStr": "cells"})";

class CountdownScenario : public test::ScenarioTest {
 protected:
  void StartWith(const std::string& gameinter, bool autocompletes = false) {
    setup.overlay = R"({"ads": {"interstitial": true}, "groups": {"ab_numfirst_new": null},)"
                    R"("values": {"start_message": 0, "gameinter": )" +
                    gameinter + R"(, "autocomplete_enabled": )" + (autocompletes ? "1}}" : "0}}");
    setup.features = {{"countdown"}};
    Start();
  }
  void UseOverlay(const std::string& layout) {
    setup.prepare = [layout](engine::Engine& engine) {
      engine.GetAssets().AddText(
          "config/countdown", "<GameInterAnimConfig><overlay value='" + layout + "'/></GameInterAnimConfig>");
    };
  }
  static GameInterController& Inters() { return ProjectContext::Get<GameInterController>(); }
  const game::BoardModel& Board() {
    return *Engine().GetScenes().FindFirst<game::BoardScene>()->Level()->BoardController().Model();
  }
  int Empty() { return Board().Cells().CountEmptyCells(); }
  void EnterARightDigit() {
    int cell = 0;
    while (Board().Cells().GetCell(cell) != 0) ++cell;
    Tap(base::Format("cell_{0}_{1}", cell % 9, cell / 9), 0.1);
    Do(base::Format("tap digit_{0}", Board().Cells().GetCellAnswer(cell)));
  }
  // Starts a level in which the next correct digit starts the countdown to an ad.
  void GetReady() {
    StartWith(AfterEveryEntry);
    NewGame();
    Wait(6);
  }
  double SecondsUntil(const std::string& seen) {
    const base::DateTime begin = Now();
    while (!Sees(seen) && (Now() - begin).TotalSeconds() < 10) Engine().Frame();
    return (Now() - begin).TotalSeconds();
  }
  float Played() { return Board().Data().Statistics.TimePlayed; }
  void ExpectTheGameToGoOn() {
    WaitUntil("the level", [this] { return CanTap("digit_1"); });
    Wait(1.5);
    const int empty = Empty();
    Inters().ResetInterDelay();
    EnterARightDigit();
    EXPECT_EQ(Empty(), empty - 1);
    for (auto* node = Engine().GetScenes().FindFirst<game::GameWindowView>()->GameArea().Parent(); node;
         node = node->Parent())
      if (const auto* group = node->Get<engine::OpacityGroup>()) {
        EXPECT_EQ(group->Alpha(), 1) << node->Name();
      }
  }
};

TEST(GameInterConfig, OnlyTheHardestDifficultiesMayBeLeftOutByANegativeValue) {
  EXPECT_TRUE((GameInterConfig{.delayLegend = -1, .cellsLimitExtreme = -1}.IsConfigValid()));
  for (const GameInterConfig& config :
       {GameInterConfig{.enabled = 2}, {.delayHard = -1}, {.winThreshold = -1}, {.cellsLimitEvil = -1}})
    EXPECT_FALSE(config.IsConfigValid());
}

TEST_F(CountdownScenario, IsDueAfterTheDelayOfItsDifficultyWhileFiveCellsAreEmpty) {
  StartWith(R"({"winThreshold": 0, "delayMedium": 8, "delayExtreme": 0, "delayLegend": -1,)"
            R"( "enabled": null, "cellsLimitMedium": null})");
  Inters().ResetInterDelay();
  Wait(4);
  Do("focus off");
  Wait(6);
  Do("focus on");
  EXPECT_FALSE(Inters().IsInterstitialReady(Numbers, LevelDifficulty::Medium, 30));
  Wait(5);
  EXPECT_TRUE(Inters().IsInterstitialReady(Numbers, LevelDifficulty::Medium, 5));
  EXPECT_FALSE(Inters().IsInterstitialReady(Numbers, LevelDifficulty::Medium, 4));
  EXPECT_FALSE(Inters().IsInterstitialReady(Cells, LevelDifficulty::Medium, 30));
  for (const auto never : {LevelDifficulty::Easy, LevelDifficulty::Legend, LevelDifficulty::Giant})
    EXPECT_FALSE(Inters().IsInterstitialReady(Numbers, never, 30));
}

TEST_F(CountdownScenario, SparesNewPlayersAlsoWhenItsValuesMakeNoSense) {
  StartWith(R"({"winThreshold": 0, "delayExtreme": 0, "delayHard": -1})");
  EXPECT_THAT(TakeEvents("game_handled_exception").at(0).ToText(), testing::HasSubstr("gameinter"));
  EXPECT_FALSE(Inters().IsInterstitialReady(Numbers, LevelDifficulty::Extreme, 30));
}

TEST_F(CountdownScenario, EveryOverlayTakesItsTimeAndCostsThePlayerNone) {
  for (const auto& [layout, seconds] : {std::pair{"countdown/ring", 1.6},
                                        {"countdown/spinner", 1.587936},
                                        {"countdown/praise", 1.95},
                                        {"controls/scrim", 1.4}}) {
    SCOPED_TRACE(layout);
    UseOverlay(std::string("layouts/") + layout);
    GetReady();
    EnterARightDigit();
    const float played = Played();
    Wait(0.8);
    SaveScreenshot(base::Split(layout, '/')[1]);
    EXPECT_NEAR(0.8 + SecondsUntil("advertisement"), seconds, 0.08);
    Do("focus off");
    Wait(1);
    Do("focus on");
    Wait(6);
    EXPECT_EQ(Played(), played);
    Tap("advertisement/content/close", 0);
    ExpectTheGameToGoOn();
    Kill();
  }
}

TEST_F(CountdownScenario, TheCharactersTakeTurns) {
  GetReady();
  for (const char* character : {"sun", "cloud", "moon", "sun"}) {
    EnterARightDigit();
    Wait(0.95);
    EXPECT_TRUE(Sees(character)) << character;
    SaveScreenshot(character);
    Tap("advertisement/content/close", 6.5);
  }
}

TEST_F(CountdownScenario, OneThatNeverAnswersOrIsGoneMeanwhileLetsTheGameGoOn) {
  StartWith(AfterEveryEntry);
  auto& script = ProjectContext::Get<platform::SimulatedDevice>().Script();
  script.Delays["EAInterstitialStateChanged"] = -1;
  NewGame();
  Wait(6);
  EXPECT_GT(Played(), 4) << "the one before the level was silent as well";
  EnterARightDigit();
  const float played = Played();
  Wait(5.5);
  EXPECT_FALSE(CanTap("digit_1"));
  EXPECT_EQ(Played(), played);
  ExpectTheGameToGoOn();

  Wait(6);
  EnterARightDigit();
  Wait(0.5);
  ASSERT_TRUE(Sees("cloud"));
  script.Ads.Interstitial = false;
  ExpectTheGameToGoOn();
}

TEST_F(CountdownScenario, ATurnOfTheTabletWaitsForItsEnd) {
  setup.options = "--device tablet";
  GetReady();
  EnterARightDigit();
  const float played = Played();
  const int empty = Empty();
  Do("rotate");
  WaitFor("advertisement");
  Wait(2);
  EXPECT_EQ(Played(), played);
  Tap("advertisement/content/close");
  EXPECT_EQ(Empty(), empty);
  ExpectTheGameToGoOn();
}

TEST_F(CountdownScenario, AHintCannotBeSpentUnderTheOverlay) {
  GetReady();
  EnterARightDigit();
  const std::string hints = Read("tools/hint");
  EXPECT_FALSE(CanTap("tools/hint"));
  Back(0.1);
  Tap("advertisement/content/close");
  EXPECT_EQ(Read("tools/hint"), hints);
  EXPECT_THAT(Stack(), testing::ElementsAre("st_game"));
  ExpectTheGameToGoOn();
}

TEST_F(CountdownScenario, TheDigitOfAHintBringsNoneAndTheNextEntryDoes) {
  GetReady();
  const int empty = Empty();
  Tap("tools/hint");
  for (int page = 0; page < 8 && Empty() == empty; ++page) Tap("next");
  Wait(3);
  EXPECT_EQ(Empty(), empty - 1);
  EXPECT_FALSE(Sees("advertisement"));
  EnterARightDigit();
  Tap("advertisement/content/close");
  ExpectTheGameToGoOn();
}

TEST_F(CountdownScenario, TheEntryThatBroughtItSurvivesAKillAndALongAbsence) {
  for (const bool isKilled : {true, false}) {
    GetReady();
    EnterARightDigit();
    const int empty = Empty();
    const float played = Played();
    WaitFor("advertisement");
    isKilled ? KillAndStart() : Later(2 * test::Hour);
    Tap("continue");
    Tap("advertisement/content/close", 0);
    WaitUntil("the level", [this] { return Screen() == "st_game"; });
    EXPECT_EQ(Empty(), empty);
    EXPECT_NEAR(Played(), played, 1);
    Wait(3);
    EXPECT_GT(Played(), played + 1) << "the clock runs again";
    Kill();
  }
}

TEST_F(CountdownScenario, WaitsUntilTheAutocompleteHasEndedAndComesOnce) {
  StartWith(AfterEveryEntry, true);
  NewGame();
  const auto isCompleting = [this] {
    return Has(Board().BoardState(), game::BoardState::AutocompleteAnimation);
  };
  bool hasCompleted = false;
  while (!hasCompleted) {
    Wait(6);
    EnterARightDigit();
    for (; isCompleting(); Engine().Frame()) {
      hasCompleted = true;
      ASSERT_FALSE(Sees("characters"));
    }
    const int empty = Empty();
    Tap("advertisement/content/close", 3);
    EXPECT_FALSE(Sees("advertisement"));
    EXPECT_TRUE(CanTap("digit_1"));
    EXPECT_EQ(Empty(), empty);
  }
}

class CountdownPages : public CountdownScenario, public testing::WithParamInterface<test::Player> {};

TEST_P(CountdownPages, HaveAllTheirTextsAndPictures) {
  setup.player = &GetParam();
  GetReady();
  EnterARightDigit();
  Wait(0.9);
  EXPECT_NEAR(PlaceOf("countdown/safe/middle/badge").Center().x, PlaceOf("cell_4_0").Center().x, 1);
  SaveScreenshot("praise_" + GetParam().name);
}
INSTANTIATE_TEST_SUITE_P(Players, CountdownPages, testing::ValuesIn(test::Players));

}  // namespace
}  // namespace countdown
