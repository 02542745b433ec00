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

TEST_P(SeasonScreenshots, MapEventHasNoUntranslatedTexts) {
  StartMap(&GetParam());
  const int lastLevelOfFirstStage = GetLastLevelOfStage(1);
  OpenTutorial("map");
  CompleteLevels(1, 2);
  SetLevelProgress(3, 0.6f);
  LeaveAndReturn();
  Wait(0.3);
  EXPECT_TRUE(CanTap("level_3"));
  SaveAndCheckScreenshot("2start");
  CompleteLevelsAndReturn(3, lastLevelOfFirstStage - 1);
  Wait(0.3);
  EXPECT_TRUE(CanTap("level_" + std::to_string(lastLevelOfFirstStage)));
  SaveAndCheckScreenshot("3gate");

  CompleteLevelsAndReturn(lastLevelOfFirstStage, lastLevelOfFirstStage);
  ClaimReward("4reward");
  Wait(1.9);
  SaveAndCheckScreenshot("5crossing");
  const std::string nextLevel = "level_" + std::to_string(lastLevelOfFirstStage + 1);
  WaitUntil("the next stage is open", [&] { return CanTap(nextLevel); });
  SaveAndCheckScreenshot("6second");

  CompleteLevelsAndReturn(lastLevelOfFirstStage + 1, GetLastLevelOfStage(3));
  ClaimReward();
  GetTo("event_screen");
  Wait(1);
  SaveAndCheckScreenshot("7summit");
  Tap("back");
  CheckFinishPopup("all_finished_event_popup");
}

TEST_P(SeasonScreenshots, PostcardEventHasNoUntranslatedTexts) {
  const bool hasPreviews = GetParam().name != "phone";
  StartPostcards(&GetParam(), hasPreviews);
  const int lastLevelOfFirstCard = GetLastLevelOfStage(1);
  OpenTutorial("postcards");
  SetLevelProgress(3, 0.6f);
  CompleteLevelsAndReturn(2, 2);
  Wait(0.7);
  for (const char* button : {"level_1", "level_4", "play", "back", "info"})
    EXPECT_TRUE(CanTap(button)) << button;
  SaveAndCheckScreenshot("2stamps");
  Tap("dotsRow");
  SaveAndCheckScreenshot("3envelope");

  CompleteLevelsAndReturn(1, lastLevelOfFirstCard);
  Wait(0.7);
  SaveAndCheckScreenshot("4burst");
  ClaimReward("5reward");
  const int middleLevelOfLastCard = (GetLastLevelOfStage(2) + GetLastLevelOfStage(3)) / 2;
  CompleteLevelsAndReturn(lastLevelOfFirstCard + 1, middleLevelOfLastCard);
  ClaimReward();
  Wait(0.7);
  SaveAndCheckScreenshot("6last");

  const bool winsAllMedals = GetParam().theme != ui::ThemeState::Black;
  if (winsAllMedals) CompleteLevels(middleLevelOfLastCard + 1, GetLastLevelOfStage(3));
  Tap("back");
  if (!winsAllMedals) StayAwayFor(Controller().CurrentEvent()->Config().duration);
  CheckFinishPopup(winsAllMedals ? "all_finished_event_popup" : "partially_finished_event_popup");
}

// Only test with all sample players if screenshots are saved. Otherwise, three of them are enough.
std::vector<test::Player> SelectPlayers() {
  if (std::getenv("SUDOKU_PICTURES")) return test::Players;
  const test::Player& shortPhone = test::Players[1];
  const test::Player& landscapeTablet = test::Players[6];
  const test::Player& arabicPhone = test::Players[7];
  return {shortPhone, landscapeTablet, arabicPhone};
}
INSTANTIATE_TEST_SUITE_P(Players, SeasonScreenshots, testing::ValuesIn(SelectPlayers()),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace seasons
