// Tests the reminder notifications of several features, which share one schedule.
#include "tests/support/scenario.h"

namespace app {
namespace {

class RemindersScenario : public test::ScenarioTest {
 protected:
  // Returns the titles of the scheduled notifications whose time begins with `time`.
  std::vector<std::string> TitlesAt(std::string_view time) {
    std::vector<std::string> titles;
    const core::Json scheduled = Do("notifications").Get("notifications");
    for (const core::Json& notification : scheduled.Items())
      if (notification.Get("time").AsText()->starts_with(time))
        titles.push_back(*notification.Get("title").AsText());
    return titles;
  }
  void WinSeasonLevel() {
    ToMenu();
    Tap("banner_season");
    GetTo("event_screen");
    Tap("level_1");
    GetTo("st_game");
    Win();
  }
};

TEST_F(RemindersScenario, TheLastDayOfASeasonReplacesTheReminderOfTheDailyChallenge) {
  Start({.features = {{"me", "awards", "daily", "seasons"}}});
  WinSeasonLevel();
  Quit();

  // The season's notification is due at 18:58. The daily challenge's notification is due at the time of day
  // when the player left the game.
  SetNow({2026, 3, 22, 18, 55, 0, base::DateKind::Utc});
  Start();
  Do("focus off");
  EXPECT_THAT(TitlesAt("2026-03-23T18"), testing::ElementsAre(testing::Ne("Daily challenge")));
  EXPECT_THAT(TitlesAt("2026-03-24T18"), testing::ElementsAre("Daily challenge"));
  StayAwayFor(test::Minute);
  Wait(1);
  EXPECT_THAT(TitlesAt(""), testing::IsEmpty()) << "the player is back";
}

}  // namespace
}  // namespace app
