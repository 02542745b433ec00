// Plays both types of seasonal events from the banner to the last popup, on several devices and in several
// languages. If SUDOKU_PICTURES is set, more players take part, and a screenshot of each step is saved.
#include <cstdlib>

#include "tests/features/seasons/screens_scenario.h"
#include "tests/support/players.h"

namespace seasons {
namespace {

class SeasonScreenshots : public testing::TestWithParam<test::Player>, public test::SeasonScreensScenario {
 protected:
  // Saves a screenshot and checks that no text on the screen is an untranslated key.
  void SaveAndCheckScreenshot(const std::string& step) {
    SaveScreenshot(_eventType + "_" + GetParam().name + "_" + step);
    for (const std::string& text : Texts())
      EXPECT_THAT(text, testing::Not(testing::HasSubstr("liveops_"))) << step;
  }
  void OpenTutorial(std::string eventType) {
    _eventType = std::move(eventType);
    Wait(1);
    SaveAndCheckScreenshot("0banner");
    Tap("banner_season", 2.2);
    ASSERT_EQ(Screen(), "event_tutorial_popup");
    SaveAndCheckScreenshot("1tutorial");
    GetTo("event_screen");
  }
  void ClaimReward(const std::string& step = {}) {
    WaitForScreen("event_reward_popup");
    Wait(0.6);
    if (!step.empty()) SaveAndCheckScreenshot(step);
    Tap("page_next", 0.4);
  }
  void CheckFinishPopup(const std::string& screenId) {
    WaitForScreen(screenId);
    Wait(0.6);
    SaveAndCheckScreenshot("8finish");
    EXPECT_TRUE(CanTap("ok"));
  }

  std::string _eventType;
};

TEST_P(SeasonScreenshots, MapEvent) {
  StartMap(&GetParam());
  OpenTutorial("map");
  CompleteLevels(1, 2);
  SetLevelProgress(3, 0.6f);
  CompleteLevelsAndReturn(1, 0);
  Wait(0.3);
  EXPECT_TRUE(CanTap("level_3"));
  SaveAndCheckScreenshot("2start");
  CompleteLevelsAndReturn(3, GetLastLevelOfStage(1) - 1);
  Wait(0.3);
  EXPECT_TRUE(CanTap("level_" + std::to_string(GetLastLevelOfStage(1))));
  SaveAndCheckScreenshot("3gate");
  CompleteLevelsAndReturn(GetLastLevelOfStage(1), GetLastLevelOfStage(1));
  ClaimReward("4reward");
  Wait(1.9);
  SaveAndCheckScreenshot("5crossing");
  WaitUntil("the next stage is open",
            [this] { return CanTap("level_" + std::to_string(GetLastLevelOfStage(1) + 1)); });
  SaveAndCheckScreenshot("6second");
  CompleteLevelsAndReturn(GetLastLevelOfStage(1) + 1, GetLastLevelOfStage(3));
  ClaimReward();
  GetTo("event_screen");
  Wait(1);
  SaveAndCheckScreenshot("7summit");
  Tap("back");
  CheckFinishPopup("all_finished_event_popup");
}

TEST_P(SeasonScreenshots, PostcardEvent) {
  StartPostcards(&GetParam(), GetParam().name != "phone");
  OpenTutorial("postcards");
  SetLevelProgress(3, 0.6f);
  CompleteLevelsAndReturn(2, 2);
  Wait(0.7);
  for (const char* node : {"level_1", "level_4", "play", "back", "info"}) EXPECT_TRUE(CanTap(node)) << node;
  SaveAndCheckScreenshot("2stamps");
  Tap("dotsRow");
  SaveAndCheckScreenshot("3envelope");
  CompleteLevelsAndReturn(1, GetLastLevelOfStage(1));
  Wait(0.7);
  SaveAndCheckScreenshot("4burst");
  ClaimReward("5reward");
  const int middleLevelOfLastStage = (GetLastLevelOfStage(2) + GetLastLevelOfStage(3)) / 2;
  CompleteLevelsAndReturn(GetLastLevelOfStage(1) + 1, middleLevelOfLastStage);
  ClaimReward();
  Wait(0.7);
  SaveAndCheckScreenshot("6last");
  const bool wins = GetParam().theme != ui::ThemeState::Black;
  if (wins) CompleteLevels(middleLevelOfLastStage + 1, GetLastLevelOfStage(3));
  Tap("back");
  if (!wins) Later(Controller().CurrentEvent()->Config().duration);
  CheckFinishPopup(wins ? "all_finished_event_popup" : "partially_finished_event_popup");
}

// The other players only matter if someone looks at their screenshots.
std::vector<test::Player> SelectPlayers() {
  if (std::getenv("SUDOKU_PICTURES")) return test::Players;
  return {test::Players[1], test::Players[6], test::Players[7]};
}
INSTANTIATE_TEST_SUITE_P(Players, SeasonScreenshots, testing::ValuesIn(SelectPlayers()),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace seasons
