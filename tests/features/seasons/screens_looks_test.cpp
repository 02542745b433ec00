// Plays both types of seasonal events from the banner to the last popup, on several devices and in several
// languages. If SUDOKU_PICTURES is set, more players take part, and a screenshot of each step is saved.
#include <cstdlib>

#include "tests/features/seasons/screens_scenario.h"
#include "tests/support/players.h"

namespace seasons {
namespace {

class SeasonLooks : public testing::TestWithParam<test::Player>, public test::SeasonScreensScenario {
 protected:
  // Saves a screenshot and checks that no text on the screen is an untranslated key.
  void Look(const std::string& moment) {
    SaveScreenshot(_kind + "_" + GetParam().name + "_" + moment);
    for (const std::string& text : Texts())
      EXPECT_THAT(text, testing::Not(testing::HasSubstr("liveops_"))) << moment;
  }
  void ThroughTheTutorial(std::string kind) {
    _kind = std::move(kind);
    Wait(1);
    Look("0banner");
    Tap("banner_season", 2.2);
    ASSERT_EQ(Screen(), "event_tutorial_popup");
    Look("1tutorial");
    GetTo("event_screen");
  }
  void Claim(const std::string& moment = {}) {
    WaitForScreen("event_reward_popup");
    Wait(0.6);
    if (!moment.empty()) Look(moment);
    Tap("page_next", 0.4);
  }
  void ToTheFinishPopup(const std::string& screenId) {
    WaitForScreen(screenId);
    Wait(0.6);
    Look("8finish");
    EXPECT_TRUE(CanTap("ok"));
  }

  std::string _kind;
};

TEST_P(SeasonLooks, OfTheMap) {
  StartMap(&GetParam());
  ThroughTheTutorial("map");
  Complete(1, 2);
  Begin(3, 0.6f);
  ReturnAfter(1, 0);
  Wait(0.3);
  EXPECT_TRUE(CanTap("level_3"));
  Look("2start");
  ReturnAfter(3, EndOf(1) - 1);
  Wait(0.3);
  EXPECT_TRUE(CanTap("level_" + std::to_string(EndOf(1))));
  Look("3gate");
  ReturnAfter(EndOf(1), EndOf(1));
  Claim("4reward");
  Wait(1.9);
  Look("5crossing");
  WaitUntil("the next stage is open", [this] { return CanTap("level_" + std::to_string(EndOf(1) + 1)); });
  Look("6second");
  ReturnAfter(EndOf(1) + 1, EndOf(3));
  Claim();
  GetTo("event_screen");
  Wait(1);
  Look("7summit");
  Tap("back");
  ToTheFinishPopup("all_finished_event_popup");
}

TEST_P(SeasonLooks, OfThePostcards) {
  StartPostcards(&GetParam(), GetParam().name != "phone");
  ThroughTheTutorial("postcards");
  Begin(3, 0.6f);
  ReturnAfter(2, 2);
  Wait(0.7);
  for (const char* node : {"level_1", "level_4", "play", "back", "info"}) EXPECT_TRUE(CanTap(node)) << node;
  Look("2stamps");
  Tap("dotsRow");
  Look("3envelope");
  ReturnAfter(1, EndOf(1));
  Wait(0.7);
  Look("4burst");
  Claim("5reward");
  const int middleOfTheLast = (EndOf(2) + EndOf(3)) / 2;
  ReturnAfter(EndOf(1) + 1, middleOfTheLast);
  Claim();
  Wait(0.7);
  Look("6last");
  const bool wins = GetParam().theme != ui::ThemeState::Black;
  if (wins) Complete(middleOfTheLast + 1, EndOf(3));
  Tap("back");
  if (!wins) Later(Controller().CurrentEvent()->Config().duration);
  ToTheFinishPopup(wins ? "all_finished_event_popup" : "partially_finished_event_popup");
}

// The other players only matter if someone looks at their screenshots.
std::vector<test::Player> SeasonLookers() {
  if (std::getenv("SUDOKU_PICTURES")) return test::Players;
  return {test::Players[1], test::Players[6], test::Players[7]};
}
INSTANTIATE_TEST_SUITE_P(Players, SeasonLooks, testing::ValuesIn(SeasonLookers()),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace seasons
