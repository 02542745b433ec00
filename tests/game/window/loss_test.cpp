// Tests what happens after a level is lost, until the next level begins.
#include <gmock/gmock.h>

#include "game/flow/kinds/level_meta_infos.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/ads/rewarded_manager.h"
#include "tests/support/played_level.h"

namespace game {
namespace {

class LossTest : public test::PlayedLevel {
 protected:
  // Loses the level and waits until the second chance is offered.
  void LoseAndWait() {
    Lose();
    Wait(1.5);
  }
  void TapAndWait(const std::string& name, double seconds = 1) {
    Tap(name);
    Wait(seconds);
  }
  static LevelProgress SavedGame() {
    return Get<StartLevelController>().TryGetSavedProgress().value().Progress;
  }
};

TEST_F(LossTest, SecondChanceIsStillOfferedAfterManyPressesOfTheBackKey) {
  Open("classic easy", R"({"ads": {"rewardedSeconds": 0}})");
  LoseAndWait();
  TapAndWait("New game");
  for (int presses = 0; presses < 15; ++presses) {
    Do("key escape");
    Wait(0.1);
  }
  Wait(1.5);
  TapAndWait("Second chance");
  EXPECT_EQ(Read("mistakes"), "2/3");
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(LossTest, PlayerMustConfirmToDeclineTheSecondChance) {
  Open("classic easy", R"({"values": {"enabled_areusure": 1}, "ads": {"rewardedSeconds": 0}})");
  const std::string confirm = "tap button2", cancel = "tap button1", pressBackKey = "key escape";
  const auto declineAnd = [&](const std::string& reaction) {
    TapAndWait("cancelSlot");
    EXPECT_EQ(TopScreen(), "are_you_sure");
    Do(reaction);
    Wait(1.5);
  };
  const int levelId = Level().LevelId;
  LoseAndWait();
  declineAnd(cancel);
  declineAnd(pressBackKey);
  TapAndWait("Second chance");
  EXPECT_TRUE(IsTimerRunning());

  const int cell = FindEmptyCells()[3];
  Enter(cell, WrongDigit(cell));  // loses the level again
  Wait(1.5);
  declineAnd(confirm);
  EXPECT_EQ(Read("mistakes"), "0/3") << "the level starts again";
  EXPECT_EQ(Level().LevelId, levelId);
}

// The player leaves the level while the video for the second chance is still playing. The saved level must
// get the second chance anyway.
class LateSecondChanceTest : public LossTest {
 protected:
  void SetUp() override { StartInMenu(R"({"ads": {"rewardedSeconds": 3}})"); }
  void TakeSecondChanceAndLeave() {
    TapAndWait("Second chance");
    Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
    Wait(1);
    constexpr bool IsFreeAfter = false;
    Get<platform::RewardedManager>().InvokeCompleted(IsFreeAfter);
    Wait(0.5);
    EXPECT_FALSE(Get<ILastGameResultStore>().Load()) << "the next level would end the winning streak";
  }
};

TEST_F(LateSecondChanceTest, RemovesAMistakeFromTheSavedLevel) {
  Open(CreateNearlySolvedLevel(9));
  Lose();
  Wait(2.5);
  TakeSecondChanceAndLeave();
  EXPECT_EQ(SavedGame().Data->Statistics.Mistakes, 2);
  EXPECT_EQ(SavedGame().Data->Analytics->SecondChanceMistakesUsed, 1);
  EXPECT_EQ(SavedGame().Level->TimeLimit, 0);
}

TEST_F(LateSecondChanceTest, AddsAMinuteToTheSavedLevel) {
  constexpr int TimeLimit = 1;
  LevelConfig level = CreateNearlySolvedLevel(9);
  level.SetTimeLimit(TimeLimit, TimeLimit);
  Open(level);
  Wait(2.5);
  TakeSecondChanceAndLeave();
  EXPECT_EQ(SavedGame().Data->Statistics.Mistakes, 0);
  EXPECT_EQ(SavedGame().Level->TimeLimit, TimeLimit + 60);
}

// The video for the second chance takes so long to appear that the player gives up waiting. The buttons can
// be tapped again after four seconds.
class SlowVideoTest : public LossTest {
 protected:
  void SetUp() override {
    StartInMenu();
    Do("ads 9");  // seconds until a video appears
    Open(CreateNearlySolvedLevel(9));
    LoseAndWait();
    TapAndWait("Second chance", 5);
    TapAndWait("New game");
    EXPECT_FALSE(Sees("A new Sudoku replaces your saved one"));
  }
};

TEST_F(SlowVideoTest, DoesNotReplaceTheNextLevel) {
  TapAndWait("Restart", 2);
  Enter(5, CorrectDigit(5));
  Wait(10);
  EXPECT_EQ(SavedGame().Data->Statistics.Mistakes, 0);
}

TEST_F(SlowVideoTest, StillGivesTheSecondChanceIfThePlayerStays) {
  Wait(9);
  TapAndWait("Cancel", 1.5);
  EXPECT_EQ(Read("mistakes"), "2/3");
  EXPECT_TRUE(IsTimerRunning());
}

TEST_F(LossTest, SecondChanceCanBeTakenAfterAskingForANewGame) {
  Open("classic easy", R"({"ads": {"rewardedSeconds": 0}})");
  LoseAndWait();
  TapAndWait("New game");
  TapAndWait("Cancel");
  TapAndWait("Second chance");
  EXPECT_EQ(Read("mistakes"), "2/3");
}

// While a second chance is offered, the player may leave the level, for example through a link. This must not
// count as declining the offer, which would restart the level.
TEST_F(LossTest, LeavingTheOfferDoesNotRestartTheLevel) {
  StartInMenu();
  Open(CreateNearlySolvedLevel(9), std::make_shared<SudokuOfTheDayLevelInfo>());
  LoseAndWait();
  Get<SceneHelper>().LoadScene(ProjectScenes::Menu);
  Wait(2);
  EXPECT_EQ(Scene(), "Menu");
}

}  // namespace
}  // namespace game
