#include <gmock/gmock.h>

#include "menu/popups/fast_giant_delete_popup.h"
#include "tests/support/window_pages.h"

namespace menu {
namespace {

using testing::Contains;

class RemovedDifficultyTest : public test::PlayedLevel {
 protected:
  // `suggestion` is the difficulty that the popup suggests instead.
  void OpenPopup(base::LevelDifficulty suggestion) {
    OpenFastGiantDeletePopup(Get<ui::WindowsManager>(), {suggestion, [this] { ++_closedPopups; }});
    Wait(1);
  }
  int _closedPopups = 0;
};

TEST_F(RemovedDifficultyTest, PopupWithoutASuggestionOnlyHasAnOkButton) {
  Open("classic easy");
  OpenPopup(base::LevelDifficulty::Undefined);
  EXPECT_FALSE(Sees("Close"));
  Tap("OK");
  EXPECT_THAT(test::TakeEvents(),
              Contains(R"(g_screen_action {"screen":"new_levels","action":"ok","reason":"no"})"));
  Wait(1);
  EXPECT_EQ(_closedPopups, 1);
}

TEST_F(RemovedDifficultyTest, ButtonStartsALevelOfTheSuggestedDifficultyEvenIfTheBackKeyIsPressedAfterwards) {
  Open("classic easy");
  OpenPopup(base::LevelDifficulty::Extreme);
  Tap("Try now");
  Do("key escape");  // too late: the button was already tapped
  Wait(2);
  EXPECT_EQ(Get<game::CrossSceneData>().From, "start_new_levels");
  EXPECT_EQ(Get<game::CrossSceneData>().StartingGameWindowId, "start");
  EXPECT_EQ(Read("difficulty"), "Extreme");
  EXPECT_EQ(_closedPopups, 1);
}

using RemovedDifficultyPages = test::WindowPages;

TEST_P(RemovedDifficultyPages, HaveEnoughSpaceForAllTexts) {
  StartInMenuWithTheme();
  OpenFastGiantDeletePopup(Get<ui::WindowsManager>(), {base::LevelDifficulty::Extreme, {}});
  CheckLayoutAndClose("removed-difficulty");
}
INSTANTIATE_TEST_SUITE_P(Players, RemovedDifficultyPages, testing::ValuesIn(test::PlayersOfWindows()),
                         test::NameOfPlayer);

}  // namespace
}  // namespace menu
