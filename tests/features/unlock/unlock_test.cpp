/*
 * Checks how wins, remote rules and old preferences decide which difficulties are open and when
 * the unlock popup appears. The UnlockRules tests drive a controller directly: each RestartWith
 * builds a new one over the same folder, so what the earlier one saved in unlock_diff.dat carries
 * over as after a real restart. The UnlockScenario tests play through the screens of the game and
 * check what is locked, shown and started. A reference returned by RestartWith is valid only until
 * the next call, which replaces the controller in place.
 */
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
  static constexpr const char *LocksOn = R"({"Enabled": 1})", *LocksOff = R"({"Enabled": 0})";

  // The rules are set first, so the new controller starts with them. emplace destroys the previous
  // controller before it constructs the next one on the same file.
  UnlockDifficultyController& RestartWith(std::string_view rules) {
    SetRemoteRules(rules);
    return _locks.emplace(
        UnlockDifficultyController::Services{
            _remoteConfig, _oldPreferences, _defaultRules, {Easy, Medium, Hard, Expert}},
        _folder / "unlock_diff.dat");
  }
  // May also be called while a controller exists, which then follows the new rules without a
  // restart.
  void SetRemoteRules(std::string_view rules) {
    _remoteConfig.SetValues(R"({"difficulty_unlock": )" + std::string(rules) + "}");
  }

  // The order of these members matters. _oldPreferences is built on _preferences, and _locks on
  // the members above it, so it has to be destroyed first, which C++ does for the member declared
  // last.
  test::TestConfig _remoteConfig;
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _oldPreferences{_preferences};
  // The key is the difficulty to open and the number is the wins needed in the one before it: 3
  // Easy wins open Medium, 5 Medium wins open Hard. Evil and Legend have no entry.
  UnlockDifficultyData _defaultRules{{Medium, 3}, {Hard, 5}, {Expert, 1}};
  std::optional<UnlockDifficultyController> _locks;
};

// Pins the stored layout, so a change to the types or the order of the saved fields fails here.
TEST(UnlockRecord, HasAStableFormat) {
  serialization::ExpectContainerFormat<UnlockData>(37, 16, "#1 map<int,int> map<int,int> map<int,bool> bool");
}

TEST_F(UnlockRules, WinsUnlockTheNextDifficulty) {
  auto& locks = RestartWith(LocksOn);
  locks.SaveSolvedCount(Easy, 2);
  // Medium needs 3 wins and 2 are saved, so 1 is left.
  EXPECT_EQ(locks.LevelsToUnlockedDifficulty(Medium), 1);
  EXPECT_EQ(locks.GetLastUnlockedDifficulty(), Easy);
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Medium));
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Easy));
  // Far more wins than Medium needs still open one difficulty only, because Hard counts Medium
  // wins.
  locks.SaveSolvedCount(Easy, 100);
  EXPECT_EQ(locks.GetLastUnlockedDifficulty(), Medium);
  EXPECT_TRUE(locks.NeedShowUnlockPopup(Medium));
}

TEST_F(UnlockRules, ThePopupIsShownOnceAndWinsAreKeptAfterARestart) {
  auto& locks = RestartWith(LocksOn);
  locks.SaveSolvedCount(Easy, 100);
  locks.SaveUnlockPopupShown(Medium);
  locks.SaveSolvedCount(Medium, 4);
  // Destroys the controller behind `locks`, so only the new reference may be used from here. Hard
  // needs 5 Medium wins and 4 were kept, which leaves 1.
  const auto& reloadedLocks = RestartWith(LocksOn);
  EXPECT_FALSE(reloadedLocks.NeedShowUnlockPopup(Medium));
  EXPECT_EQ(reloadedLocks.LevelsToUnlockedDifficulty(Hard), 1);
}

TEST_F(UnlockRules, UnlockedDifficultiesStayOpenWhenTheyNeedMoreWins) {
  const std::string hardNeedsNoWins = R"({"Enabled": 1, "OpenHardLvl": 0})";
  const std::string fiftyWinsForMediumHardAndEvil =
      R"({"Enabled": 1, "OpenMediumLvl": 50, "OpenHardLvl": 50, "OpenEvilLvl": 50})";
  const int winsForMediumByDefault = _defaultRules.at(Medium);
  // Wins count even while the locks are off: these 3 meet the default rule for Medium.
  RestartWith(LocksOff).SaveSolvedCount(Easy, winsForMediumByDefault);
  // Reaches the running controller, for which Hard is now open with 0 wins. Without this step, the
  // 50 wins demanded after the restart would lock it.
  SetRemoteRules(hardNeedsNoWins);
  auto& locks = RestartWith(fiftyWinsForMediumHardAndEvil);
  EXPECT_TRUE(locks.IsDifficultyUnlocked(Medium)) << "the default rules needed fewer wins";
  EXPECT_TRUE(locks.IsDifficultyUnlocked(Hard)) << "it needed no wins before the restart";
  EXPECT_TRUE(locks.IsDifficultyUnlocked(Evil)) << "the default rules don't lock it";
  EXPECT_FALSE(locks.IsDifficultyUnlocked(Expert)) << "it has never been unlocked";
}

TEST_F(UnlockRules, OnlyDifficultiesWithALockAreAnnounced) {
  auto& locks = RestartWith(LocksOff);
  // 3 wins are just enough for Medium, so only the disabled locks can hold its popup back.
  locks.SaveSolvedCount(Easy, 3);
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Medium)) << "the locks are turned off";
  SetRemoteRules(R"({"Enabled": 1, "OpenHardLvl": 0})");
  EXPECT_TRUE(locks.Enabled());
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Hard)) << "it needs no wins";
}

TEST_F(UnlockRules, InvalidRulesAreReplacedByTheDefaults) {
  constexpr int RemoteMediumWins = 9, DefaultMediumWins = 3;
  struct Case {
    const char* name;
    const char* rules;
    bool isValid;
  };
  // One bad field discards the whole set, even the valid 9 wins for Medium: the default of 3
  // applies and the locks are off.
  const Case cases[] = {{"unknown style", R"("Style": 3)", false},
                        {"negative number of wins", R"("OpenHardLvl": -1)", false},
                        {"a list instead of a number", R"("OpenHardLvl": [])", false},
                        {"the wins for Legend aren't checked", R"("Style": 2, "OpenLegendLvl": -1)", true}};
  for (const auto& [name, rules, isValid] : cases) {
    auto& locks = RestartWith(R"({"Enabled": 1, "OpenMediumLvl": 9, )" + std::string(rules) + "}");
    EXPECT_EQ(locks.Enabled(), isValid) << name;
    EXPECT_EQ(locks.GamesNeeded(Medium), isValid ? RemoteMediumWins : DefaultMediumWins) << name;
  }
}

TEST_F(UnlockRules, ImportOldPreferencesOnce) {
  constexpr int ImportedWins = 2, WinsForHard = 5;
  _oldPreferences.SetValue("difficulty_open_medium", 1);
  _oldPreferences.SetValue("difficulty_open_expert", 1);
  _oldPreferences.SetValue("difficulty_solved_count_medium", ImportedWins);
  _oldPreferences.SetValue("difficulty_unlock_show_medium", false);
  RestartWith(LocksOn);
  // Has to be ignored, as the import is already done. Hard needs 5 - 2 = 3 more wins; a second
  // import would make it 5 - 4 = 1.
  _oldPreferences.SetValue("difficulty_solved_count_medium", 4);
  auto& locks = RestartWith(LocksOn);
  EXPECT_EQ(locks.LevelsToUnlockedDifficulty(Hard), WinsForHard - ImportedWins);
  EXPECT_TRUE(locks.IsDifficultyUnlocked(Medium));
  EXPECT_FALSE(locks.NeedShowUnlockPopup(Medium));
  // The old preferences hold no popup flag for Expert, so its popup is still due.
  EXPECT_TRUE(locks.NeedShowUnlockPopup(Expert));
}

TEST_F(UnlockRules, ImportOldPreferencesIfTheFileIsDamagedAndKeepTheFile) {
  // Has to be written before the controller is constructed, because the file is read and set aside
  // then.
  base::WriteFileSafely(_folder / "unlock_diff.dat", "rubbish");
  _log.Expect("VardSerializer");
  _log.Expect("unlock_diff.dat");
  _oldPreferences.SetValue("difficulty_open_medium", 1);
  EXPECT_TRUE(RestartWith(LocksOn).IsDifficultyUnlocked(Medium));
  EXPECT_TRUE(base::FileExists(_folder / "unlock_diff.dat.broken"));
}

class UnlockScenario : public test::ScenarioTest {
 protected:
  // Meaningful once a level has been started, so the tests wait for st_game before they call it.
  static base::LevelDifficulty GetDifficultyOfLevel() {
    return core::ProjectContext::Get<game::CrossSceneData>().Config.Difficulty;
  }
};

TEST_F(UnlockScenario, ALockedDifficultyShowsTheRequiredWinsAndStartsNoLevel) {
  Start({.config = "holiday"});
  ToMenu();
  Tap("start");
  SaveScreenshot("unlock_sheet");
  EXPECT_THAT(Texts("difficulty_evil"), testing::ElementsAre("Evil", "Win 2 Expert games to unlock"));
  EXPECT_TRUE(Sees("difficulty_expert/top/lock"));
  EXPECT_FALSE(Sees("difficulty_hard/top/lock"));
  // This tap must have no effect. If it started a level, the difficulty read at the end would be
  // Expert.
  Tap("difficulty_expert");
  Tap("difficulty_hard");
  GetTo("st_game");
  EXPECT_EQ(GetDifficultyOfLevel(), Hard);
}

TEST_F(UnlockScenario, AHardWinUnlocksExpertAndThePopupStartsALevel) {
  Start({.config = "holiday"});
  NewGame("hard");
  Win();
  GetTo("unlock_difficulty_popup");
  SaveScreenshot("unlock_notice");
  Tap("play");
  GetTo("st_game");
  EXPECT_EQ(GetDifficultyOfLevel(), Expert);

  KillAndStart();
  NewGame("hard");
  Win();
  // There is no event to wait for when nothing should appear, so the popup gets 8 seconds to show
  // up.
  Wait(8);
  EXPECT_NE(Screen(), "unlock_difficulty_popup") << "it is shown only once";
}

TEST_F(UnlockScenario, ThePopupIsShownLaterIfTheGameWasKilledBeforeIt) {
  Start({.config = "holiday", .features = {{"unlock"}}});
  NewGame("hard");
  Win();
  // Ends the game between the win and its popup, which the next win then has to bring.
  KillAndStart();
  NewGame();
  Win();
  GetTo("unlock_difficulty_popup");
  Tap("later");
  Tap("new_game");
  EXPECT_TRUE(Sees("difficulty_evil/top/lock"));
  EXPECT_FALSE(Sees("difficulty_expert/top/lock"));
}

TEST_F(UnlockScenario, InvalidRulesAreReportedAndLockNothing) {
  Start({.overlay = R"({"values": {"difficulty_unlock": {"Enabled": 2}}})", .features = {{"unlock"}}});
  EXPECT_THAT(Do("events").ToText(),
              testing::AllOf(testing::HasSubstr("invalid_value"), testing::HasSubstr("difficulty_unlock")));
  // Can only start if the rejected rules left no lock in force.
  NewGame("legend");
}

}  // namespace
}  // namespace unlock
