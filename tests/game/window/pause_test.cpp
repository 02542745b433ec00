// Tests a paused level, with and without the pause window.
#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/window/game_window_controller.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

using PauseTest = test::PlayedLevel;

std::string ReadTip(test::LevelPlayer& player) {
  player.Tap("pause");
  player.Wait(0.5);
  const std::string tip = player.Read("header_room/header");
  player.Tap("resume");
  player.Wait(0.5);
  return tip;
}

TEST_F(PauseTest, StopsTheTimer) {
  Open("classic easy");
  Wait(2);
  const std::string time = Read("timer");
  Tap("pause");
  Wait(3);
  EXPECT_EQ(Read("time_fact/value"), time);
  Tap("resume");
  Wait(0.1);
  EXPECT_LE(ReadSeconds("timer"), std::stoi(time.substr(3)) + 1);
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(PauseTest, GivesItsTipsInTurnAlsoAfterARestart) {
  const auto useThreeTips = [](engine::Engine& engine) {
    engine.GetAssets().AddText("config/pause_tips", R"(<PauseTips> <tip header="common_ok"/>
        <tip header="common_later"/> <tip header="common_close"/> </PauseTips>)");
  };
  useThreeTips(_engine);
  Open("classic easy");
  Enter(FindEmptyCells()[0], CorrectDigit(FindEmptyCells()[0]));
  std::vector tips{ReadTip(*this), ReadTip(*this)};
  Do("focus off");
  KillAndStart(
      [&](LevelPlayer& player) {
        for (int i = 0; i < 3; ++i) tips.push_back(ReadTip(player));
      },
      useThreeTips);
  EXPECT_THAT(tips, ElementsAre("OK", "Later", "Close", "OK", "Later"));
}

TEST_F(PauseTest, OpensWhenItsFileCannotBeWritten) {
  Open("classic easy");
  for (const auto& file : std::filesystem::recursive_directory_iterator(_folder)) {
    if (file.path().filename() != "popups_settings.dat") continue;
    std::filesystem::remove(file);
    std::filesystem::create_directories(file.path() / "in the way");
    break;
  }
  const std::string first = ReadTip(*this);
  Wait(1);
  Tap("button1");  // closes the message that nothing can be saved
  Wait(1);
  EXPECT_NE(ReadTip(*this), first);
  EXPECT_THAT(test::TakeEvents(),
              Contains(HasSubstr(R"("reason":"write_exception","object":"popups_settings.dat")")));
}

TEST_F(PauseTest, WaitsForAnAdvertisementFromTheThirdWeekOn) {
  Open("classic easy");
  Get<platform::SimulatedDevice>().Script().Ads.Interstitial = true;
  const auto leave = [&](const std::string& command) {
    Tap("pause");
    Wait(0.5);
    test::TakeEvents();
    Do(command);
    Wait(0.5);
  };
  leave("key escape");
  EXPECT_THAT(test::TakeEvents(), Contains(HasSubstr(R"("shown_inter":false,"type":"back")")));
  Tap("pause");
  static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock).Advance(15 * 24 * 3600);
  Wait(0.5);
  Tap("resume");
  Wait(0.5);
  EXPECT_EQ(TopScreen(), "pause");
  Get<platform::AdsManager>().InterstitialStateChanged.Invoke(platform::AdState::noads);
  Wait(0.5);
  EXPECT_EQ(TopScreen(), "st_game");
  Tap("advertisement/content/close");
  Wait(1);
  EXPECT_THAT(test::TakeEvents(), Contains(HasSubstr(R"("shown_inter":true,"type":"resume")")).Times(1));
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(PauseTest, EndsAlsoWhenItsAdvertisementNeverComes) {
  Open("classic easy");
  auto& native = Get<platform::SimulatedDevice>().Script();
  native.Ads.Interstitial = true;
  native.Delays["EAInterstitialStateChanged"] = -1;
  static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock).Advance(15 * 24 * 3600);
  Tap("pause");
  Wait(0.5);
  Tap("resume");
  Wait(6);
  EXPECT_EQ(TopScreen(), "st_game");
}

// Autocomplete fills the last two cells of a board that contains mistakes. If the player pauses the game
// while the message about the two cells is still visible, the question about the mistakes must not appear
// until the pause is over.
TEST_F(PauseTest, DelaysTheOneQuestionToWhoHasFilledTheBoardWrongly) {
  StartInMenu();
  auto& settings = Get<base::ISettings>();
  for (const auto item :
       {base::SettingsItemType::MistakesLimit, base::SettingsItemType::AutoCheckMistakes,
        base::SettingsItemType::HighlightDuplicates, base::SettingsItemType::DisableUsedNumbers})
    settings.SetValue(item, false);
  settings.SetValue(base::SettingsItemType::Autocomplete, true);
  LevelConfig level = CreateNearlySolvedLevel(2);
  const std::vector<int> mistakes{68, 69, 77, 78};
  for (const int cell : mistakes) level.CellsVisibilityData[cell] = 0;
  level.CellsVisibilityData[73] = 0;
  for (const bool isPaused : {false, true}) {
    Open(level);
    for (const int cell : mistakes) Enter(cell, WrongDigit(cell));
    Enter(0, CorrectDigit(0));
    for (int tries = 0; !Sees("2 cells filled!") && tries < 50; ++tries) Wait(0.1);
    if (isPaused) Tap("pause");
    Wait(3);
    EXPECT_EQ(TopScreen(), isPaused ? "pause" : "wrong_solution");
    if (isPaused) Tap("resume");
    Wait(1);
    ASSERT_TRUE(Sees("Not quite right"));
    Tap("button2");
    Wait(1);
    EXPECT_EQ(TopScreen(), "st_game");
  }
}

// The screen is already fading to the menu, so the back key must not pause the game.
TEST_F(PauseTest, DoesNotBeginOnTheWayOut) {
  Open("classic easy");
  Tap("back");
  Do("key escape");
  EXPECT_EQ(TopScreen(), "st_game");
}

// If another level is started during a pause, for example by a link, the pause must end.
TEST_F(PauseTest, EndsWithItsLevel) {
  Open("classic easy", R"({"ads": {"banner": true}})");
  Tap("pause");
  Wait(0.5);
  EXPECT_FALSE(Sees("Advertisement"));
  Do("start classic easy");
  Wait(1);
  EXPECT_EQ(TopScreen(), "st_game");
  EXPECT_TRUE(Sees("Advertisement"));
}

TEST_F(PauseTest, WithoutItsWindowEndsByTheButtonOverTheBoard) {
  Open("classic easy");
  auto& window = Get<GameWindowController>();
  const base::Vec2 middle = PlaceOf("cell_4_4").Center();
  window.OnPause.Invoke(true);
  window.GetView()->GetInChildren<PausedPopupController>()->Show();
  EXPECT_FALSE(IsTimerRunning());
  EXPECT_LT((PlaceOf("go_on").Center() - middle).Length(), 2);
  Tap("go_on");
  EXPECT_TRUE(IsTimerRunning());
  EXPECT_TRUE(IsRefused("tap go_on"));
}

}  // namespace
}  // namespace game
