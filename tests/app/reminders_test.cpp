// Tests the reminder notifications of several features, which share one schedule.
#include "tests/support/scenario.h"

namespace app {
namespace {

using RemindersScenario = test::ScenarioTest;

TEST_F(RemindersScenario, ASeasonsLastDayTakesThePlaceOfTheDailyChallengeAndAllGoWhenThePlayerIsBack) {
  const auto titlesAt = [this](std::string_view hour) {
    std::vector<std::string> titles;
    const core::Json scheduled = Do("notifications").Get("notifications");
    for (const core::Json& each : scheduled.Items())
      if (each.Get("time").AsText()->starts_with(hour)) titles.push_back(*each.Get("title").AsText());
    return titles;
  };
  Start({.features = {{"me", "awards", "daily", "seasons"}}});
  ToMenu();
  Tap("banner_season");
  GetTo("event_screen");
  Tap("level_1");
  GetTo("st_game");
  Win();
  Quit();

  // The season's notification is due at 18:58. The daily challenge's notification is due at the time of day
  // when the player left the game.
  SetNow({2026, 3, 22, 18, 55, 0, base::DateKind::Utc});
  Start();
  Do("focus off");
  EXPECT_THAT(titlesAt("2026-03-23T18"), testing::ElementsAre(testing::Ne("Daily challenge")));
  EXPECT_THAT(titlesAt("2026-03-24T18"), testing::ElementsAre("Daily challenge"));
  Later(test::Minute);
  Wait(1);
  EXPECT_THAT(titlesAt(""), testing::IsEmpty());
}

}  // namespace
}  // namespace app
