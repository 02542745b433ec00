// End-to-end tests of trends. A trend is a line about the player's progress on the win screen, for example a
// new record time.
#include "tests/support/scenario.h"

#include "engine/device/preferences.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"

namespace trends {
namespace {

using testing::HasSubstr;
using TrendsScenario = test::ScenarioTest;

// The statistics screen is opened only after the trend is revealed and read, because the last
// event is expected from that tap. The id must be the same in both events.
TEST_F(TrendsScenario, TheWinScreenAndAnalyticsNameTheSameTrend) {
  Start();
  PlayAndWin("easy");
  EXPECT_THAT(Reported("g_finish_anyGame", "trends"), testing::ElementsAre("time_record"));
  Do("reveal trend");
  EXPECT_THAT(Read("trend"), HasSubstr("on Easy: " + Read("time/value")));
  Tap("all_statistics");
  EXPECT_EQ(TakeEvents("gameResult_Stats").at(0).Get("trends").AsText(), "time_record");
}

// The kill shows that the last trend is stored and not just kept in memory. The second win may
// show either of two other trends, but not the record time again.
TEST_F(TrendsScenario, ATrendIsNotRepeatedAfterAKill) {
  Start();
  PlayAndWin("easy");
  EXPECT_THAT(Reported("g_finish_anyGame", "trends"), testing::ElementsAre("time_record"));
  KillAndStart();
  PlayAndWin("easy");
  EXPECT_THAT(Reported("g_finish_anyGame", "trends"),
              testing::ElementsAre(testing::AnyOf("points_record", "users_beat")));
}

TEST_F(TrendsScenario, ALevelThatWasGivenUpEndsTheWinStreak) {
  Start({.features = {{"statistics", "trends"}}});
  const auto getWinStreak = [this] { return Engine().GetPreferences().GetText("trends_win_streak"); };
  PlayAndWin();
  NewGame();
  // The second level is begun but not finished here, so the streak is still 1. Only the next
  // NewGame gives that level up and sets the streak to 0.
  test::EnterCorrectDigit(*this);
  EXPECT_EQ(getWinStreak(), "1");
  NewGame();
  EXPECT_EQ(getWinStreak(), "0");
}

TEST_F(TrendsScenario, ATrendIsShownInGermanAndArabic) {
  for (const test::Player& player : test::Players) {
    if (player.language != "de" && player.language != "ar") continue;
    // Each language gets its own start and ends with Quit, so the next round begins with a fresh
    // app. A missing trend doesn't stop the loop, so the other language is still tested.
    Start({.player = &player, .features = {{"statistics", "trends"}}});
    PlayAndWin("hard");
    Wait(3);
    EXPECT_TRUE(Sees("trend")) << player.language;
    SaveScreenshot("trend_" + player.name);
    Quit();
  }
}

TEST_F(TrendsScenario, TestersCanSimulateWinsWithoutChangingThePlayersTrends) {
  Start();
  ToMenu();
  Do("open trends_debug");
  const auto tapRepeatedly = [this](const std::string& button, int taps) {
    for (int tap = 0; tap < taps; ++tap) Tap(button, 0.1);
  };
  // One tap forward and two back move the date by one day in total, from 9 to 8 March.
  tapRepeatedly("date/more", 1);
  tapRepeatedly("date/less", 2);
  tapRepeatedly("score/less", 1);
  tapRepeatedly("time/more", 3);
  tapRepeatedly("mistakes/more", 4);
  EXPECT_EQ(Read("date/value"), "08.03.2026");
  EXPECT_EQ(Read("score/value"), "0");
  EXPECT_EQ(Read("time/value"), "01:15");
  EXPECT_EQ(Read("mistakes/value"), "3");
  Tap("win_daily", 0.1);
  EXPECT_THAT(Read("trend"), HasSubstr("01:15"));
  // The simulated wins must be on neighbouring days, 8 and 9 March, to give a streak of 2 days.
  Tap("date/more", 0.1);
  Tap("win_daily", 0.1);
  EXPECT_THAT(Read("trend"), HasSubstr("2 days in a row"));
  SaveScreenshot("trends_debug");
  // No text may be stored under this key at all. Even "0" would mean that a simulated win had
  // reached the player's own values.
  EXPECT_FALSE(Engine().GetPreferences().GetText("trends_win_streak"));
  Back();
  EXPECT_EQ(Screen(), "start");
}

}  // namespace
}  // namespace trends
