#include "features/unlock/rules/unlock_difficulty_controller.h"

#include "core/services/project_context.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "tests/serialization/stored_form.h"
#include "tests/support/game_test.h"
#include "tests/support/scenario.h"
#include "tests/support/test_config.h"

namespace unlock {
namespace {

using enum base::LevelDifficulty;

class Unlocking : public test::GameTest {
 protected:
  UnlockDifficultyController& Begin(std::string_view record) {
    Tell(record);
    return _locks.emplace(
        UnlockDifficultyController::Services{_remote, _old, _table, {Easy, Medium, Hard, Expert}},
        _folder / "unlock_diff.dat");
  }
  void Tell(std::string_view record) {
    _remote.SetValues(R"({"difficulty_unlock": )" + std::string(record) + "}");
  }

  test::TestConfig _remote;
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _old{_preferences};
  UnlockDifficultyData _table{{Medium, 3}, {Hard, 5}, {Expert, 1}};
  std::optional<UnlockDifficultyController> _locks;
};

TEST(UnlockRecord, HasItsContainer) {
  serialization::ExpectContainerFormat<UnlockData>(37, 16, "#1 map<int,int> map<int,int> map<int,bool> bool");
}

TEST_F(Unlocking, WinsOpenTheNextDifficultyWhichIsAnnouncedOnce) {
  auto& locks = Begin(R"({"Enabled": 1})");
  locks.SaveSolvedCount(Easy, 2);
  EXPECT_EQ(locks.LevelsToUnlockedDifficulty(Medium), 1);
  EXPECT_EQ(locks.GetLastUnlockedDifficulty(), Easy);
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Medium) || locks.NeedShowUnlockPopup(Easy));
  locks.SaveSolvedCount(Easy, 100);
  EXPECT_EQ(locks.GetLastUnlockedDifficulty(), Medium);
  EXPECT_TRUE(locks.NeedShowUnlockPopup(Medium));
  locks.SaveUnlockPopupShown(Medium);
  locks.SaveSolvedCount(Medium, 4);
  EXPECT_FALSE(Begin(R"({"Enabled": 1})").NeedShowUnlockPopup(Medium));
  EXPECT_EQ(_locks->LevelsToUnlockedDifficulty(Hard), 1);
}

TEST_F(Unlocking, WhatOpenedWhileSwitchedOffOrUnderAnEasierRuleStaysOpen) {
  Begin(R"({"Enabled": 0})").SaveSolvedCount(Easy, 3);
  EXPECT_FALSE(_locks->NeedShowUnlockPopup(Medium));
  Tell(R"({"Enabled": 1, "OpenHardLvl": 0})");
  EXPECT_TRUE(_locks->Enabled());
  EXPECT_FALSE(_locks->NeedShowUnlockPopup(Hard));
  auto& later = Begin(R"({"Enabled": 1, "OpenMediumLvl": 50, "OpenHardLvl": 50, "OpenEvilLvl": 50})");
  for (const auto open : {Medium, Hard, Evil}) EXPECT_TRUE(later.IsDifficultyUnlocked(open));
  EXPECT_FALSE(later.IsDifficultyUnlocked(Expert));
}

TEST_F(Unlocking, AnInvalidRecordCountsAsMissing) {
  for (const auto& [fields, isValid] : {std::pair{R"("Style": 3)", false},
                                        {R"("OpenHardLvl": -1)", false},
                                        {R"("OpenHardLvl": [])", false},
                                        {R"("Style": 2, "OpenLegendLvl": -1)", true}}) {
    auto& locks = Begin(R"({"Enabled": 1, "OpenMediumLvl": 9, )" + std::string(fields) + "}");
    EXPECT_EQ(locks.Enabled(), isValid) << fields;
    EXPECT_EQ(locks.GamesNeeded(Medium), isValid ? 9 : 3) << fields;
  }
}

TEST_F(Unlocking, TakesOverTheValuesOfEarlierVersionsOnceAndKeepsABrokenFile) {
  base::WriteFileSafely(_folder / "unlock_diff.dat", "rubbish");
  _log.Expect("VardSerializer");
  _log.Expect("unlock_diff.dat");
  _old.SetValue("difficulty_open_medium", 1);
  _old.SetValue("difficulty_open_expert", 1);
  _old.SetValue("difficulty_solved_count_medium", 2);
  _old.SetValue("difficulty_unlock_show_medium", false);
  Begin(R"({"Enabled": 1})");
  _old.SetValue("difficulty_solved_count_medium", 4);
  auto& locks = Begin(R"({"Enabled": 1})");
  EXPECT_EQ(locks.LevelsToUnlockedDifficulty(Hard), 3);
  EXPECT_TRUE(locks.IsDifficultyUnlocked(Medium) && !locks.NeedShowUnlockPopup(Medium));
  EXPECT_TRUE(locks.NeedShowUnlockPopup(Expert));
  EXPECT_TRUE(base::FileExists(_folder / "unlock_diff.dat.broken"));
}

using UnlockScenario = test::ScenarioTest;

TEST_F(UnlockScenario, AHardWinOpensExpertAndTheNoticeStartsIt) {
  Start({.config = "holiday"});
  ToMenu();
  Tap("start");
  SaveScreenshot("unlock_sheet");
  EXPECT_THAT(Texts("difficulty_evil"), testing::ElementsAre("Evil", "Win 2 Expert games to unlock"));
  EXPECT_TRUE(Sees("difficulty_expert/lock") && !Sees("difficulty_hard/lock"));
  Tap("difficulty_expert");
  Tap("difficulty_hard");
  Win();
  GetTo("unlock_difficulty_popup");
  SaveScreenshot("unlock_notice");
  Tap("play");
  GetTo("st_game");
  EXPECT_EQ(core::ProjectContext::Get<game::CrossSceneData>().Config.Difficulty, Expert);

  KillAndStart();
  NewGame("hard");
  Win();
  Wait(8);
  EXPECT_NE(Screen(), "unlock_difficulty_popup");
}

TEST_F(UnlockScenario, AKillBeforeTheNoticeLosesNeitherTheOpeningNorTheNotice) {
  Start({.config = "holiday", .features = {{"unlock"}}});
  NewGame("hard");
  Win();
  KillAndStart();
  NewGame();
  Win();
  GetTo("unlock_difficulty_popup");
  Tap("later");
  Tap("new_game");
  EXPECT_TRUE(Sees("difficulty_evil/lock") && !Sees("difficulty_expert/lock"));
}

TEST_F(UnlockScenario, AnInvalidRecordIsReportedAndLocksNothing) {
  Start({.overlay = R"({"values": {"difficulty_unlock": {"Enabled": 2}}})", .features = {{"unlock"}}});
  EXPECT_THAT(Do("events").ToText(),
              testing::AllOf(testing::HasSubstr("invalid_value"), testing::HasSubstr("difficulty_unlock")));
  NewGame("legend");
}

}  // namespace
}  // namespace unlock
