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

TEST_F(PlayerFiles, TheGameThatAnEarlierVersionLeftIsTakenOverOnce) {
  _preferences.entries = {{"SleepController_enter_in_background", "639054144000000000"},
                          {"load_game_scene_pause", "True"},
                          {"load_game_scene", R"({"LoadGameScene":true,"IsDcLevel":true,"DcDate":"7"})"}};
  GameQuitDataSerializationController first(_file, _store);
  EXPECT_EQ(first.EnterInBackground(), base::DateTime(2026, 1, 31));
  EXPECT_TRUE(first.IsPaused());
  EXPECT_EQ(first.Data(), (GameData{.LoadGameScene = true, .IsDcLevel = true, .DcDate = "7"}));
  first.SetData({});
  EXPECT_EQ(GameQuitDataSerializationController(_file, _store).Data(), GameData());
  EXPECT_EQ(_preferences.entries.size(), 3u);
}

TEST_F(PlayerFiles, ATutorialIsCompleteInAnyCaseButOnlyToldWhenItWasSeen) {
  PopupsSerializationController popups(_file, _preferences, _store);
  TutorialProvider tutorials(popups);
  std::vector<GameMode> told;
  const auto listening = tutorials.TutorialCompleted.Subscribe([&](GameMode mode) { told.push_back(mode); });
  tutorials.SetTutorialCompleteState(GameMode::Killer, false);
  tutorials.SetTutorialCompleteState(GameMode::Kakuro, true);
  EXPECT_EQ(told, std::vector{GameMode::Kakuro});
  PopupsSerializationController again(_file, _preferences, _store);
  EXPECT_TRUE(TutorialProvider(again).IsTutorialComplete(GameMode::Killer));
  EXPECT_FALSE(TutorialProvider(again).IsTutorialComplete(GameMode::Classic));
}

}  // namespace
}  // namespace game
