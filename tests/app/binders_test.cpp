// Tests how the binders connect the modules in the running game. A binder is a function that creates the
// services of one module.
#include "app/sudoku_project_context.h"
#include "core/saves/db_provider.h"
#include "core/settings/profiles.h"
#include "game/flow/hooks/feature_games.h"
#include "game/levels/selection/level_order.h"
#include "menu/me_controller.h"
#include "platform/ads/rewarded_manager.h"
#include "tests/support/game_in_menu.h"
#include "ui/sound/playback_controller.h"

namespace app {
namespace {

using base::SettingsItemType;
using core::ProjectContext;

class BindersTest : public test::StartedGame {
 protected:
  void StartInMenu(std::string_view script = {}) {
    Start(script);
    RunToMenu();
  }
  // Simulates a build that contains only the features in `names`.
  void UseFeatures(std::initializer_list<std::string> names) {
    std::string xml = "<FeatureConfig>";
    for (const std::string& name : names) xml += "<feature name='" + name + "' state='Configurable'/>";
    _engine.GetAssets().AddText("config/features", xml + "</FeatureConfig>");
  }
};

TEST_F(BindersTest, DisabledFeaturesAreMissingOrReplacedByADummy) {
  UseFeatures({});
  StartInMenu(R"({"values":{"level_order":1}})");
  EXPECT_FALSE(Get<menu::ISudokuMeController>().IsEnabled());
  EXPECT_EQ(ProjectContext::GetInstance<game::LevelOrderProvider>(), nullptr);
}

TEST_F(BindersTest, TheLevelOrderNeedsItsFeatureAndTheConfiguration) {
  UseFeatures({"LevelOrder"});
  StartInMenu(R"({"values":{"level_order":1}})");
  EXPECT_NE(ProjectContext::GetInstance<game::LevelOrderProvider>(), nullptr);
}

TEST_F(BindersTest, TheSettingsControlTheSoundAndTheScreenLock) {
  StartInMenu();
  auto& settings = Get<base::ISettings>();
  const auto& playback = Get<ui::PlaybackController>();
  for (const bool isSoundOn : {false, false, true, false}) {
    settings.SetValue(SettingsItemType::Sound, isSoundOn);
    EXPECT_EQ(playback.SoundMute(), !isSoundOn);
    EXPECT_EQ(playback.MusicMute(), !isSoundOn);
  }
  for (const bool mayLockScreen : {true, true, false, true}) {
    settings.SetValue(SettingsItemType::ScreenAutoLock, mayLockScreen);
    EXPECT_EQ(_engine.GetDevice().neverSleeps, !mayLockScreen);
  }
}

TEST_F(BindersTest, UserDataIsDeletedBeforeTheDeletionIsConfirmed) {
  StartInMenu();
  auto& database = Get<core::DbProvider>();
  database.DoCommand([](core::DbCommand& command) {
    command.Execute("INSERT INTO started_levels (level_id, difficulty, mode) VALUES (1, 1, 0)");
  });
  Get<core::UserProfileManager>().SetLevelAttempt(5);
  Get<platform::SimulatedDevice>().SendMessage("EDeleteUserData", "");
  RunFrames(2);
  EXPECT_EQ(CountCalls("Consent.DeleteUserDataFinished"), 1);
  EXPECT_EQ(Get<core::UserProfileManager>().LevelAttempt(), 0);
  const bool hasNoLevels = database.DoCommand(
      [](core::DbCommand& command) { return command.Select("SELECT id FROM started_levels").empty(); });
  EXPECT_TRUE(hasNoLevels);
}

struct Wording {
  const char* name;
  const char* configValues;
  const char* buttonKeys;
};
class WordingTest : public BindersTest, public testing::WithParamInterface<Wording> {};

INSTANTIATE_TEST_SUITE_P(
    , WordingTest,
    testing::Values(Wording{.name = "SecondChance",
                            .configValues = "",
                            .buttonKeys = "game_over_second_chance game_over_new_game"},
                    Wording{.name = "KeepPlaying",
                            .configValues = R"("game_over_popup_button_text":2)",
                            .buttonKeys = "game_over_keep_playing game_over_new_game"},
                    Wording{.name = "GiveUp",
                            .configValues = R"("game_over_popup_button_text":2,"enabled_areusure":1)",
                            .buttonKeys = "game_over_second_chance game_over_give_up"}),
    [](const auto& wording) { return wording.param.name; });

TEST_P(WordingTest, OfTheSecondChanceDependsOnTheConfiguration) {
  StartInMenu(std::string(R"({"values":{)") + GetParam().configValues + "}}");
  auto& rewards = Get<platform::RewardedManager>();
  rewards.GetReward("rewarded_gameover", [](const auto&) {});
  EXPECT_EQ(rewards.Item().ButtonOkKey + " " + rewards.Item().ButtonCancelKey, GetParam().buttonKeys);
}

TEST_F(BindersTest, ASecondProjectContextRemovesItself) {
  StartInMenu();
  const SudokuProjectContext& first = Get<SudokuProjectContext>();
  const base::Ref second(_engine.GetScenes().All()[0]->Root().AddChild("ProjectContext"));
  second->Add<SudokuProjectContext>();
  EXPECT_FALSE(second);
  RunFrames(1);
  EXPECT_EQ(&Get<SudokuProjectContext>(), &first);
}

}  // namespace
}  // namespace app
