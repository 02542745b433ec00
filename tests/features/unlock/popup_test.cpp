#include "features/unlock/screens/unlock_difficulty_popup.h"
#include "tests/support/window_pages.h"

namespace unlock {
namespace {

class NewDifficultyTest : public test::PlayedLevel {
 protected:
  void OpenPopup(base::LevelDifficulty difficulty, int requiredWins) {
    Get<ui::WindowsManager>().Open<UnlockDifficultyPopupController>(
        UnlockDifficultySettings{difficulty, requiredWins}, ui::AsPopup);
    Wait(1);
  }
};

TEST_F(NewDifficultyTest, PopupNamesTheWinsAndTheNewDifficulty) {
  Open("classic easy");
  OpenPopup(base::LevelDifficulty::Expert, 1);
  EXPECT_TRUE(Sees("You’ve won a game on Hard. Now try Expert!"));
  Tap("Later");
  Wait(1);
  OpenPopup(base::LevelDifficulty::Evil, 3);
  EXPECT_TRUE(Sees("You’ve won 3 games on Expert. Now try Evil!"));
  std::map<std::string, int> steps;
  const drive::Screen screen(_engine);
  for (const drive::NodeDescription& node : screen.DescribeNodes(screen.Find("items"))) ++steps[node.name];
  EXPECT_EQ(steps["unlocked"], 4);
  EXPECT_EQ(steps["open"], 1) << "the new difficulty";
  EXPECT_EQ(steps["locked"], 2);
}

TEST_F(NewDifficultyTest, ButtonStartsALevelOfTheNewDifficultyEvenIfTheBackKeyIsPressedAfterwards) {
  Open("classic easy");
  OpenPopup(base::LevelDifficulty::Evil, 3);
  // Pretend that the level which unlocked this difficulty was started from an event screen.
  Get<game::CrossSceneData>().StartingGameWindowId = "events_core_screen";
  test::TakeEvents();
  Tap("Try it");
  Do("key escape");  // too late: the button was already tapped
  EXPECT_EQ(test::TakeEvents(),
            std::vector<std::string>{R"(g_unlock_action {"difficulty":"evil","action":"try"})"});
  Wait(2);
  EXPECT_EQ(Get<game::CrossSceneData>().From, "st_win_unlock_difficulty_popup");
  EXPECT_EQ(Get<game::CrossSceneData>().StartingGameWindowId, "st_win") << "not the event screen any more";
  EXPECT_EQ(Read("difficulty"), "Evil");
}

using NewDifficultyPages = test::WindowPages;

TEST_P(NewDifficultyPages, HaveEnoughSpaceForAllTexts) {
  StartInMenuWithTheme();
  Get<ui::WindowsManager>().Open<UnlockDifficultyPopupController>(
      UnlockDifficultySettings{base::LevelDifficulty::Evil, 3}, ui::AsPopup);
  CheckLayoutAndClose("unlock");
}
INSTANTIATE_TEST_SUITE_P(Players, NewDifficultyPages, testing::ValuesIn(test::PlayersOfWindows()),
                         test::NameOfPlayer);

}  // namespace
}  // namespace unlock
