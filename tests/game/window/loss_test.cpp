// Tests what happens after a level is lost, until the next level begins.
#include <gmock/gmock.h>

#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/rewarded_manager.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

using LossTest = test::PlayedLevel;

TEST_F(LossTest, KeepsItsWindowHoweverOftenTheBackKeyIsPressed) {
  Open("classic easy", R"({"ads": {"rewardedSeconds": 0}})");
  Lose();
  Wait(1.5);
  Tap("New game");
  Wait(1);
  for (int press = 0; press < 15; ++press) {
    Do("key escape");
    Wait(0.1);
  }
  Wait(1.5);
  Tap("Second chance");
  Wait(1);
  EXPECT_EQ(Read("mistakes"), "2/3");
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(LossTest, IsConfirmedOrTakenBack) {
  Open("classic easy", R"({"values": {"enabled_areusure": 1}, "ads": {"rewardedSeconds": 0}})");
  const auto giveUp = [&](const std::string& answer) {
    Tap("cancelSlot");
    Wait(1);
    EXPECT_EQ(TopScreen(), "are_you_sure");
    Do(answer);
    Wait(1.5);
  };
  const int puzzle = Level().LevelId;
  Lose();
  Wait(1.5);
  giveUp("tap button1");
  giveUp("key escape");
  Tap("Second chance");
  Wait(1);
  EXPECT_TRUE(IsTimerRunning());

  Enter(FindEmptyCells()[3], WrongDigit(FindEmptyCells()[3]));
  Wait(1.5);
  giveUp("tap button2");
  EXPECT_EQ(Read("mistakes"), "0/3");
  EXPECT_EQ(Level().LevelId, puzzle);
}

// The player leaves the level while the video for the second chance is still playing. The saved level must
// get the second chance anyway.
TEST_F(LossTest, IsTakenBackInTheSavedGameWhenTheSecondChanceComesLate) {
  StartInMenu(R"({"ads": {"rewardedSeconds": 3}})");
  for (const bool isOnTime : {false, true}) {
    LevelConfig level = CreateNearlySolvedLevel(9);
    if (isOnTime) level.SetTimeLimit(1, 1);
    Open(level);
    if (!isOnTime) Lose();
    Wait(2.5);
    Tap("Second chance");
    Wait(1);
    Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
    Wait(1);
    Get<platform::RewardedManager>().InvokeCompleted(false);
    Wait(0.5);
    const auto saved = Get<StartLevelController>().TryGetSavedProgress();
    ASSERT_TRUE(saved);
    EXPECT_EQ(saved->Progress.Data->Statistics.Mistakes, isOnTime ? 0 : 2);
    EXPECT_EQ(saved->Progress.Level->TimeLimit, isOnTime ? 61 : 0);
    EXPECT_FALSE(Get<ILastGameResultStore>().Load()) << "the next level would end the winning streak";
  }
}

// The video for the second chance takes so long to appear that the player gives up waiting. The buttons can
// be tapped again after four seconds.
TEST_F(LossTest, IsNotTakenBackOverTheNextGame) {
  StartInMenu();
  for (const std::string choice : {"Restart", "Cancel"}) {
    Do("ads 9");
    Open(CreateNearlySolvedLevel(9));
    Lose();
    Wait(1.5);
    Tap("Second chance");
    Wait(5);
    Tap("New game");
    Wait(1);
    EXPECT_FALSE(Sees("Your saved game will be replaced"));
    if (choice == "Restart") {
      Tap("Restart");
      Wait(2);
      Enter(5, CorrectDigit(5));
      Wait(10);
      EXPECT_EQ(Get<StartLevelController>().TryGetSavedProgress()->Progress.Data->Statistics.Mistakes, 0);
    } else {
      Wait(9);
      Tap("Cancel");
      Wait(1.5);
      EXPECT_EQ(Read("mistakes"), "2/3");
      EXPECT_TRUE(IsTimerRunning());
    }
  }
}

TEST_F(LossTest, IsTakenBackAsSoonAsThePlayerReturnsToTheOffer) {
  Open("classic easy", R"({"ads": {"rewardedSeconds": 0}})");
  Lose();
  Wait(1.5);
  Tap("New game");
  Wait(1);
  Tap("Cancel");
  Wait(1);
  Tap("Second chance");
  Wait(1);
  EXPECT_EQ(Read("mistakes"), "2/3");
}

// While a second chance is offered, the player may leave the level, for example through a link. This must not
// count as declining the offer, which would restart the level.
TEST_F(LossTest, IsNotTurnedDownByLeavingIt) {
  StartInMenu();
  Open(CreateNearlySolvedLevel(9), std::make_shared<SudokuOfTheDayLevelInfo>());
  Lose();
  Wait(1.5);
  Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
  Wait(2);
  EXPECT_EQ(Scene(), "Menu");
}

}  // namespace
}  // namespace game
