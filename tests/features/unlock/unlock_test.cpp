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

class UnlockRules : public test::GameTest {
 protected:
  UnlockDifficultyController& RestartWith(std::string_view rules) {
    SetRemoteRules(rules);
    return _locks.emplace(
        UnlockDifficultyController::Services{
            _remoteConfig, _oldPreferences, _defaultRules, {Easy, Medium, Hard, Expert}},
        _folder / "unlock_diff.dat");
  }
  void SetRemoteRules(std::string_view rules) {
    _remoteConfig.SetValues(R"({"difficulty_unlock": )" + std::string(rules) + "}");
  }

  test::TestConfig _remoteConfig;
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _oldPreferences{_preferences};
  UnlockDifficultyData _defaultRules{{Medium, 3}, {Hard, 5}, {Expert, 1}};
  std::optional<UnlockDifficultyController> _locks;
};

TEST(UnlockRecord, HasAStableFormat) {
  serialization::ExpectContainerFormat<UnlockData>(37, 16, "#1 map<int,int> map<int,int> map<int,bool> bool");
}

TEST_F(UnlockRules, WinsUnlockTheNextDifficulty) {
  auto& locks = RestartWith(R"({"Enabled": 1})");
  locks.SaveSolvedCount(Easy, 2);
  EXPECT_EQ(locks.LevelsToUnlockedDifficulty(Medium), 1);
  EXPECT_EQ(locks.GetLastUnlockedDifficulty(), Easy);
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Medium));
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Easy));
  locks.SaveSolvedCount(Easy, 100);
  EXPECT_EQ(locks.GetLastUnlockedDifficulty(), Medium);
  EXPECT_TRUE(locks.NeedShowUnlockPopup(Medium));
}

TEST_F(UnlockRules, ThePopupIsShownOnceAndWinsAreKeptAfterARestart) {
  auto& locks = RestartWith(R"({"Enabled": 1})");
  locks.SaveSolvedCount(Easy, 100);
  locks.SaveUnlockPopupShown(Medium);
  locks.SaveSolvedCount(Medium, 4);
  const auto& reloadedLocks = RestartWith(R"({"Enabled": 1})");
  EXPECT_FALSE(reloadedLocks.NeedShowUnlockPopup(Medium));
  EXPECT_EQ(reloadedLocks.LevelsToUnlockedDifficulty(Hard), 1);
}

TEST_F(UnlockRules, UnlockedDifficultiesStayOpenWhenTheRulesChange) {
  RestartWith(R"({"Enabled": 0})").SaveSolvedCount(Easy, 3);
  EXPECT_FALSE(_locks->NeedShowUnlockPopup(Medium));
  SetRemoteRules(R"({"Enabled": 1, "OpenHardLvl": 0})");
  EXPECT_TRUE(_locks->Enabled());
  EXPECT_FALSE(_locks->NeedShowUnlockPopup(Hard));
  auto& locks = RestartWith(R"({"Enabled": 1, "OpenMediumLvl": 50, "OpenHardLvl": 50, "OpenEvilLvl": 50})");
  for (const auto difficulty : {Medium, Hard, Evil}) EXPECT_TRUE(locks.IsDifficultyUnlocked(difficulty));
  EXPECT_FALSE(locks.IsDifficultyUnlocked(Expert));
}

TEST_F(UnlockRules, InvalidRulesAreReplacedByTheDefaults) {
  constexpr int RemoteMediumWins = 9, DefaultMediumWins = 3;
  for (const auto& [rules, isValid] : {std::pair{R"("Style": 3)", false},
                                       {R"("OpenHardLvl": -1)", false},
                                       {R"("OpenHardLvl": [])", false},
                                       {R"("Style": 2, "OpenLegendLvl": -1)", true}}) {
    auto& locks = RestartWith(R"({"Enabled": 1, "OpenMediumLvl": 9, )" + std::string(rules) + "}");
    EXPECT_EQ(locks.Enabled(), isValid) << rules;
    EXPECT_EQ(locks.GamesNeeded(Medium), isValid ? RemoteMediumWins : DefaultMediumWins) << rules;
  }
}

TEST_F(UnlockRules, ImportOldPreferencesOnce) {
  _oldPreferences.SetValue("difficulty_open_medium", 1);
  _oldPreferences.SetValue("difficulty_open_expert", 1);
  _oldPreferences.SetValue("difficulty_solved_count_medium", 2);
  _oldPreferences.SetValue("difficulty_unlock_show_medium", false);
  RestartWith(R"({"Enabled": 1})");
  _oldPreferences.SetValue("difficulty_solved_count_medium", 4);
  auto& locks = RestartWith(R"({"Enabled": 1})");
  EXPECT_EQ(locks.LevelsToUnlockedDifficulty(Hard), 3);
  EXPECT_TRUE(locks.IsDifficultyUnlocked(Medium));
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Medium));
  EXPECT_TRUE(locks.NeedShowUnlockPopup(Expert));
}

TEST_F(UnlockRules, ImportOldPreferencesIfTheFileIsDamagedAndKeepTheFile) {
  base::WriteFileSafely(_folder / "unlock_diff.dat", "rubbish");
  _log.Expect("VardSerializer");
  _log.Expect("unlock_diff.dat");
  _oldPreferences.SetValue("difficulty_open_medium", 1);
  EXPECT_TRUE(RestartWith(R"({"Enabled": 1})").IsDifficultyUnlocked(Medium));
  EXPECT_TRUE(base::FileExists(_folder / "unlock_diff.dat.broken"));
}

using UnlockScenario = test::ScenarioTest;

TEST_F(UnlockScenario, AHardWinUnlocksExpertAndThePopupStartsALevel) {
  Start({.config = "holiday"});
  ToMenu();
  Tap("start");
  SaveScreenshot("unlock_sheet");
  EXPECT_THAT(Texts("difficulty_evil"), testing::ElementsAre("Evil", "Win 2 Expert games to unlock"));
  EXPECT_TRUE(Sees("difficulty_expert/lock"));
  EXPECT_FALSE(Sees("difficulty_hard/lock"));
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

TEST_F(UnlockScenario, ThePopupIsShownLaterIfTheGameWasKilledBeforeIt) {
  Start({.config = "holiday", .features = {{"unlock"}}});
  NewGame("hard");
  Win();
  KillAndStart();
  NewGame();
  Win();
  GetTo("unlock_difficulty_popup");
  Tap("later");
  Tap("new_game");
  EXPECT_TRUE(Sees("difficulty_evil/lock"));
  EXPECT_FALSE(Sees("difficulty_expert/lock"));
}

TEST_F(UnlockScenario, InvalidRulesAreReportedAndLockNothing) {
  Start({.overlay = R"({"values": {"difficulty_unlock": {"Enabled": 2}}})", .features = {{"unlock"}}});
  EXPECT_THAT(Do("events").ToText(),
              testing::AllOf(testing::HasSubstr("invalid_value"), testing::HasSubstr("difficulty_unlock")));
  NewGame("legend");
}

}  // namespace
}  // namespace unlock
