// Tests a paused level, with and without the pause window.
#include <gmock/gmock.h>

#include "engine/content/assets.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/window/game_window_controller.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

using testing::Contains;
using testing::HasSubstr;

class PauseTest : public test::PlayedLevel {
 protected:
  void TapAndWait(const std::string& name) {
    Tap(name);
    Wait(0.5);
  }
  // Advances the clock by 15 days without running any frames. New players see no advertisements after a pause
  // in the first two weeks.
  void SkipDaysWithoutAdvertisements() {
    static_cast<base::SimulatedClock&>(*_engine.GetRuntime().clock).Advance(15 * 24 * 3600);
  }
  // Pauses a new level for two weeks, and resumes it. The player then sees an advertisement.
  void ResumeWithAdvertisement() {
    Open("classic easy");
    Get<platform::SimulatedDevice>().Script().Ads.Interstitial = true;
    Tap("pause");
    SkipDaysWithoutAdvertisements();
    Wait(0.5);
    TapAndWait("resume");
    EXPECT_EQ(TopScreen(), "pause") << "the pause must last until the advertisement has ended";
  }
  void CloseAdvertisement() {
    Wait(0.5);
    Tap("advertisement/content/close");
    Wait(2);
  }
};

// Pauses and resumes the level. Returns the headline of the tip that the pause window showed.
std::string PauseAndReadTip(test::LevelPlayer& player) {
  player.Tap("pause");
  player.Wait(0.5);
  const std::string tip = player.Read("tip_text/header");
  player.Tap("resume");
  player.Wait(0.5);
  return tip;
}

TEST_F(PauseTest, TimerStopsUntilTheLevelIsResumed) {
  Open("classic easy");
  Wait(2);
  const std::string time = Read("timer");
  const int seconds = ReadSeconds("timer");
  Tap("pause");
  Wait(3);
  EXPECT_EQ(Read("time_fact/value"), time);
  Tap("resume");
  Wait(0.1);
  EXPECT_LE(ReadSeconds("timer"), seconds + 1);
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(PauseTest, TipsAreShownInTurnEvenAfterARestart) {
  const auto useThreeTips = [](engine::Engine& engine) {
    engine.GetAssets().AddText("config/pause_tips", R"(<PauseTips> <tip header="common_ok"/>
        <tip header="common_later"/> <tip header="common_close"/> </PauseTips>)");
  };
  useThreeTips(_engine);
  Open("classic easy");
  const int cell = FindEmptyCells()[0];
  Enter(cell, CorrectDigit(cell));
  for (const char* tip : {"OK", "Later"}) EXPECT_EQ(PauseAndReadTip(*this), tip);
  Do("focus off");  // saves the level
  const auto readNextTips = [](LevelPlayer& player) {
    for (const char* tip : {"Close", "OK", "Later"}) EXPECT_EQ(PauseAndReadTip(player), tip);
  };
  KillAndStart(readNextTips, useThreeTips);
}

TEST_F(PauseTest, NextTipIsShownEvenIfItsFileCannotBeWritten) {
  Open("classic easy");
  for (const auto& file : std::filesystem::recursive_directory_iterator(_folder)) {
    if (file.path().filename() != "popups_settings.dat") continue;
    // Replace the file with a folder, so that it can't be written.
    std::filesystem::remove(file);
    std::filesystem::create_directories(file.path() / "in the way");
    break;
  }
  const std::string firstTip = PauseAndReadTip(*this);
  Wait(1);
  Tap("button1");  // closes the message that nothing can be saved
  Wait(1);
  EXPECT_NE(PauseAndReadTip(*this), firstTip);
  EXPECT_THAT(test::TakeEvents(),
              Contains(HasSubstr(R"("reason":"write_exception","object":"popups_settings.dat")")));
}

TEST_F(PauseTest, NewPlayersSeeNoAdvertisementAfterAPause) {
  Open("classic easy");
  Get<platform::SimulatedDevice>().Script().Ads.Interstitial = true;
  TapAndWait("pause");
  test::TakeEvents();
  Do("key escape");
  Wait(0.5);
  EXPECT_THAT(test::TakeEvents(), Contains(HasSubstr(R"("shown_inter":false,"type":"back")")));
}

TEST_F(PauseTest, EndsWithAnAdvertisementFromTheThirdWeekOn) {
  ResumeWithAdvertisement();
  CloseAdvertisement();
  EXPECT_EQ(TopScreen(), "st_game");
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(PauseTest, EndsOnlyOnceIfTheAdvertisementReportsAnErrorBeforeItCloses) {
  ResumeWithAdvertisement();
  Get<platform::AdsManager>().InterstitialStateChanged.Invoke(platform::AdState::noads);
  Wait(0.5);
  EXPECT_EQ(TopScreen(), "st_game");
  CloseAdvertisement();
  EXPECT_THAT(test::TakeEvents(), Contains(HasSubstr(R"("shown_inter":true,"type":"resume")")).Times(1));
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(PauseTest, EndsEvenIfTheAdvertisementNeverAppears) {
  constexpr double Never = -1;
  Open("classic easy");
  auto& device = Get<platform::SimulatedDevice>().Script();
  device.Ads.Interstitial = true;
  device.Delays["EAInterstitialStateChanged"] = Never;
  SkipDaysWithoutAdvertisements();
  TapAndWait("pause");
  Tap("resume");
  Wait(6);
  EXPECT_EQ(TopScreen(), "st_game");
}

// Autocomplete fills the last two cells of a board that contains mistakes. Then a popup asks whether to show
// the mistakes.
class WrongSolutionTest : public PauseTest {
 protected:
  void SetUp() override {
    StartInMenu();
    using enum base::SettingsItemType;
    auto& settings = Get<base::ISettings>();
    for (const auto setting : {MistakesLimit, AutoCheckMistakes, HighlightDuplicates, DisableUsedNumbers})
      settings.SetValue(setting, false);
    settings.SetValue(Autocomplete, true);
    FillBoardWithMistakes();
  }
  // Checks that the popup is open, and closes it.
  void ExpectPopup() {
    ASSERT_TRUE(Sees("Not quite right"));
    Tap("button2");
    Wait(1);
    EXPECT_EQ(TopScreen(), "st_game");
  }

 private:
  void FillBoardWithMistakes() {
    LevelConfig level = CreateNearlySolvedLevel(2);
    const std::vector<int> mistakes{68, 69, 77, 78};
    for (const int cell : mistakes) level.CellsVisibilityData[cell] = 0;
    level.CellsVisibilityData[73] = 0;
    Open(level);
    for (const int cell : mistakes) Enter(cell, WrongDigit(cell));
    Enter(0, CorrectDigit(0));  // starts the autocomplete
    for (int tries = 0; !Sees("2 cells filled!") && tries < 50; ++tries) Wait(0.1);
  }
};

TEST_F(WrongSolutionTest, PopupOpensAfterAutocomplete) {
  Wait(3);
  EXPECT_EQ(TopScreen(), "wrong_solution");
  Wait(1);
  ExpectPopup();
}

TEST_F(WrongSolutionTest, PopupWaitsForTheEndOfAPause) {
  Tap("pause");
  Wait(3);
  EXPECT_EQ(TopScreen(), "pause");
  Tap("resume");
  Wait(1);
  ExpectPopup();
}

// The screen is already fading to the menu, so the back key must not pause the game.
TEST_F(PauseTest, CannotStartWhileThePlayerIsLeavingTheLevel) {
  Open("classic easy");
  Tap("back");
  Do("key escape");
  EXPECT_EQ(TopScreen(), "st_game");
}

// If another level is started during a pause, for example by a link, the pause must end.
TEST_F(PauseTest, EndsWhenAnotherLevelStarts) {
  Open("classic easy", R"({"ads": {"banner": true}})");
  TapAndWait("pause");
  EXPECT_FALSE(Sees("Advertisement"));
  Do("start classic easy");
  Wait(1);
  EXPECT_EQ(TopScreen(), "st_game");
  EXPECT_TRUE(Sees("Advertisement"));
}

// Sometimes the level is paused without the pause window. A button in the middle of the board then resumes
// it.
TEST_F(PauseTest, ButtonOnTheBoardEndsAPauseWithoutAPauseWindow) {
  Open("classic easy");
  auto& window = Get<GameWindowController>();
  const base::Vec2 middleOfBoard = PlaceOf("cell_4_4").Center();
  window.OnPause.Invoke(true);
  window.GetView()->GetInChildren<PausedPopupController>()->Show();
  EXPECT_FALSE(IsTimerRunning());
  EXPECT_LT((PlaceOf("go_on").Center() - middleOfBoard).Length(), 2);
  Tap("go_on");
  EXPECT_TRUE(IsTimerRunning());
  EXPECT_TRUE(IsRefused("tap go_on")) << "the button must disappear";
}

}  // namespace
}  // namespace game
