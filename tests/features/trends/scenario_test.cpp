// Tests the trends by playing the complete game.
#include "tests/support/scenario.h"

#include "engine/device/preferences.h"
#include "tests/features/statistics/played_games.h"
#include "tests/support/players.h"

namespace trends {
namespace {

using testing::HasSubstr;
using TrendsScenario = test::ScenarioTest;

TEST_F(TrendsScenario, TheWinScreenAndAnalyticsNameTheSameTrendAndNoneTwiceThroughAKill) {
  Start();
  const auto win = [this] {
    PlayAndWin("easy");
    return TakeEvents("g_finish_anyGame").at(0).Get("trends").AsText().value();
  };
  EXPECT_EQ(win(), "time_record");
  Do("reveal trend");
  EXPECT_THAT(Read("trend"), HasSubstr("on Easy: " + Read("time/value")));
  Tap("all_statistics");
  EXPECT_EQ(TakeEvents("gameResult_Stats").at(0).Get("trends").AsText(), "time_record");
  KillAndStart();
  EXPECT_THAT(win(), testing::AnyOf("points_record", "users_beat"));
}

TEST_F(TrendsScenario, AGameGivenUpEndsTheStreak) {
  Start({.features = {{"statistics", "trends"}}});
  const auto streak = [this] { return Engine().GetPreferences().GetText("trends_win_streak"); };
  PlayAndWin();
  NewGame();
  test::EnterCorrectDigit(*this);
  EXPECT_EQ(streak(), "1");
  NewGame();
  EXPECT_EQ(streak(), "0");
}

TEST_F(TrendsScenario, ALineFitsInArabicAndGerman) {
  for (const test::Player* player : {&test::Players[1], &test::Players[7]}) {
    Start({.player = player, .features = {{"statistics", "trends"}}});
    PlayAndWin("hard");
    Wait(3);
    EXPECT_TRUE(Sees("trend"));
    SaveScreenshot("trend_" + player->name);
    Quit();
  }
}

TEST_F(TrendsScenario, TheTestersPanelKeepsToItsLimitsAndToItself) {
  Start();
  ToMenu();
  Do("open trends_debug");
  const auto press = [this](const std::string& button, int times) {
    while (times-- > 0) Tap(button, 0.1);
  };
  press("date/more", 1);
  press("date/less", 2);
  press("score/less", 1);
  press("time/more", 3);
  press("mistakes/more", 4);
  EXPECT_EQ(Read("date/value") + " " + Read("score/value") + " " + Read("time/value") + " " +
                Read("mistakes/value"),
            "08.03.2026 0 01:15 3");
  press("win_daily", 1);
  EXPECT_THAT(Read("trend"), HasSubstr("01:15"));
  press("date/more", 1);
  press("win_daily", 1);
  EXPECT_THAT(Read("trend"), HasSubstr("2 days in a row"));
  SaveScreenshot("trends_debug");
  EXPECT_FALSE(Engine().GetPreferences().GetText("trends_win_streak"));
  Back();
  EXPECT_EQ(Screen(), "start");
}

}  // namespace
}  // namespace trends
