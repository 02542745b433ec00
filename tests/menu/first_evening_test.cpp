// Plays the first levels after a fresh installation, as a new player does.
#include "tests/support/played_level.h"

namespace menu {
namespace {

class FirstEveningTest : public test::PlayedLevel {
 protected:
  // Enters the solution cell by cell. The list of empty cells is made once, before the first digit
  // changes the board. A failed ASSERT only leaves this method, so callers wrap it in
  // ASSERT_NO_FATAL_FAILURE to stop as well.
  void Win() {
    for (const int cell : FindEmptyCells()) {
      Enter(cell, CorrectDigit(cell));
      Wait(0.1);
    }
    Wait(10);
    ASSERT_TRUE(Sees("Main menu"));
  }
  void StartWithConsentAndOpenMenu() {
    // Consent takes 3 seconds here, so the check after 2 seconds still finds the GDPR scene.
    Start(R"({"delays": {"EConsent": 3}})");
    Wait(2);
    EXPECT_EQ(Scene(), "GDPR");
    RunToMenu();
    Wait(1);
    EXPECT_FALSE(Sees("Continue"));
  }
  // Starts a second game with the same files, as if the first one had been killed.
  std::unique_ptr<engine::Engine> StartAgainAnHourLater() {
    // Works on a copy of the settings and moves only the clock, by 3600 seconds. The first engine
    // isn't shut down, so nothing is saved by an orderly exit.
    engine::EngineSettings settings = _engine.Settings();
    settings.now = _engine.GetRuntime().clock->UtcNow().AddSeconds(3600);
    auto restartedGame = std::make_unique<engine::Engine>(settings);
    restartedGame->GetRenderer().DrawOnlyForScreenshots(true);
    test::StartCoreGame(*restartedGame);
    return restartedGame;
  }
};

TEST_F(FirstEveningTest, ANewPlayerWinsTwiceAndContinuesALevelAfterTheGameWasKilled) {
  StartWithConsentAndOpenMenu();
  Tap("start");
  Wait(1);
  Tap("difficulty_easy");
  Wait(3);
  ASSERT_NO_FATAL_FAILURE(Win());

  Tap("new_game");
  Wait(2);
  Tap("difficulty_easy");
  Wait(3);
  ASSERT_NO_FATAL_FAILURE(Win());

  Tap("main");
  Wait(2);
  EXPECT_EQ(Scene(), "Menu");
  Tap("start");
  Wait(1);
  Tap("difficulty_hard");
  Wait(3);
  const int cell = FindEmptyCells()[0];
  Enter(cell, CorrectDigit(cell));
  Wait(1);

  const auto restartedGame = StartAgainAnHourLater();
  test::LevelPlayer player(*restartedGame);
  player.Wait(5);
  player.Tap("continue");
  player.Wait(3);
  // The first game still runs, so its solution can be compared with the restored digit.
  EXPECT_EQ(player.DigitAt(cell), CorrectDigit(cell));
  EXPECT_EQ(player.Read("difficulty"), "Hard");
}

}  // namespace
}  // namespace menu
