/*
 * Checks what is read back about the player after a restart: how the last session was left, and
 * which tutorials are complete. A restart is imitated by a second controller on the same file and
 * store, so it can know only what the first one saved.
 */
#include <gtest/gtest.h>

#include "game/flow/absence/game_quit_data.h"
#include "game/flow/start/tutorial_provider.h"
#include "tests/core/temporary_folder.h"

namespace game {
namespace {

using base::GameMode;

class PlayerFiles : public testing::Test {
 protected:
  core::MemoryPreferences _preferences;
  core::KeyValueDataProvider _store{_preferences};
  core::TemporaryFolder _folder;
  base::Path _file = _folder.path / "file.dat";
};

TEST_F(PlayerFiles, PreferencesOfAnEarlierVersionAreImportedOnlyOnce) {
  // The entries are plain strings in three forms: a number that is read as 31 January 2026, a flag
  // and a piece of JSON.
  _preferences.entries = {{"SleepController_enter_in_background", "639054144000000000"},
                          {"load_game_scene_pause", "True"},
                          {"load_game_scene", R"({"LoadGameScene":true,"IsDcLevel":true,"DcDate":"7"})"}};
  GameQuitDataSerializationController imported(_file, _store);
  EXPECT_EQ(imported.EnterInBackground(), base::DateTime(2026, 1, 31));
  EXPECT_TRUE(imported.IsPaused());
  EXPECT_EQ(imported.Data(), (GameData{.LoadGameScene = true, .IsDcLevel = true, .DcDate = "7"}));

  const GameData newData;
  imported.SetData(newData);
  // The old entries still describe a daily level. Reading the new data instead shows that the file
  // wins over them once it exists.
  EXPECT_EQ(GameQuitDataSerializationController(_file, _store).Data(), newData);
  EXPECT_EQ(_preferences.entries.size(), 3u) << "the old preferences are kept";
}

TEST_F(PlayerFiles, SkippedTutorialIsSavedAsCompleteWithoutASignal) {
  constexpr bool WithoutSignal = false, WithSignal = true;
  PopupsSerializationController popups(_file, _preferences, _store);
  TutorialProvider tutorials(popups);
  std::vector<GameMode> reported;
  const auto subscription =
      tutorials.TutorialCompleted.Subscribe([&](GameMode mode) { reported.push_back(mode); });
  tutorials.SetTutorialCompleteState(GameMode::Killer, WithoutSignal);
  tutorials.SetTutorialCompleteState(GameMode::Kakuro, WithSignal);
  EXPECT_EQ(reported, std::vector{GameMode::Kakuro});

  PopupsSerializationController loadedPopups(_file, _preferences, _store);
  EXPECT_TRUE(TutorialProvider(loadedPopups).IsTutorialComplete(GameMode::Killer));
  // A mode that was never set stays incomplete, so saving one tutorial doesn't mark the others.
  EXPECT_FALSE(TutorialProvider(loadedPopups).IsTutorialComplete(GameMode::Classic));
}

}  // namespace
}  // namespace game
