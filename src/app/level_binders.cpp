/*
 * Makes the services behind levels and saved games, and connects them through references and
 * callbacks. Data files and save managers come first, then hints and the fast and giant clean-up,
 * then the level providers, the rules of play and finally the controller that starts a level. Each
 * binder fetches what earlier ones have bound, so moving a binder ahead of its sources breaks the
 * start. What exists only in some scenes or builds is looked up inside the callbacks, when they
 * run.
 */
#include "app/level_binders.h"

#include "core/config_controller.h"
#include "game/analytics/level_reports.h"
#include "game/flow/cross_scene_data.h"
#include "game/flow/fast_mode.h"
#include "game/flow/feature_games.h"
#include "game/flow/game_quit_data.h"
#include "game/flow/player_rules.h"
#include "game/flow/sleep_controller.h"
#include "game/flow/start_level_controller.h"
#include "game/flow/window_records.h"
#include "game/levels/fast_giant_delete_controller.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/level_order.h"
#include "game/levels/save_database.h"
#include "platform/app_specific_ab_test_controller.h"
#include "platform/feature_config.h"
#include "ui/views/ad_warning_window.h"
#include "ui/windows/windows_by_record.h"

namespace app {

using base::GameMode;
using core::ProjectContext;

void BindLevelsPack(Binding& project) {
  project.Bind<game::LevelDataUtilsSerializationController>(project.SaveFile("level_data_utils.dat"),
                                                            project.Get<core::IDataProvider>());
}

// Each manager can later be fetched by its interface or by its class: BindStartOfLevels asks for
// ICommonSaveManager, while BindHints asks for CommonSaveManager. Both kinds of lookup depend on
// BindWithImplementation.
void BindSaves(Binding& project) {
  auto& database = project.Get<core::DbProvider>();
  project.services.BindWithImplementation<game::IExcludedLevelSaveManager>(
      std::make_unique<game::ExcludedLevelSaveManager>(database));
  project.services.BindWithImplementation<game::IProgressSaveManager>(
      std::make_unique<game::ProgressSaveManager>(database));
  project.services.BindWithImplementation<game::ICommonSaveManager>(
      std::make_unique<game::CommonSaveManager>(database));
}

// Must run before BindLevels, which fetches FastGiantDeleteController for its callback. The two
// lambdas keep references to other services, so those services must live as long as the
// controller.
void BindHints(Binding& project) {
  auto& hints = project.Bind<game::HintsData>();
  project.Bind<game::HintsDataSerializationController>(project.SaveFile("hints.dat"), hints);
  const auto& played = project.Get<game::CommonSaveManager>();
  auto& left = project.Get<game::GameQuitDataSerializationController>();
  project.Bind<game::FastGiantDeleteController>(
      project.SaveFile("fg_deleted.dat"),
      game::FastGiantDeleteController::Player{
          hints,
          [&played](base::LevelDifficulty difficulty, base::DateTime since) {
            return played.CountStartedLevels(GameMode::Classic, difficulty, since);
          },
          [&left] {
            // Changes a copy and writes it back, so the other fields keep their values. With
            // LoadGameScene false, the next launch opens the menu instead of the stored level.
            game::GameData data = left.Data();
            data.LoadGameScene = false;
            left.SetData(std::move(data));
          }});
}

void BindLevels(Binding& project) {
  auto& packs = project.Bind<game::BoardStorageProvider>(project.engine.Settings().assetsFolder / "levels");
  // The callback ties the deletion of fast and giant levels to the test groups: for a new user it
  // does nothing.
  auto& difficulties =
      project.Bind<game::LevelDataUtils>(project.Get<game::LevelDataUtilsSerializationController>(),
                                         [&tests = project.Get<platform::AppSpecificAbTestController>(),
                                          &removal = project.Get<game::FastGiantDeleteController>()] {
                                           if (!tests.IsNewUser()) removal.TryToDeleteFastGiant();
                                         });
  // Only the packs know these values. They are copied before the level providers and the order
  // controller below receive the difficulties.
  difficulties.ClassicDefaultDifficulty = packs.ClassicDefaultDifficulty;
  difficulties.KillerDefaultDifficulty = packs.KillerDefaultDifficulty;
  difficulties.SupportedDifficulties = packs.SupportedDifficulties;

  auto& excluded = project.Get<game::IExcludedLevelSaveManager>();
  auto& levels = project.Bind<game::LevelProviders>(packs, excluded, difficulties);
  const auto& order = project.Bind<game::LevelOrderController>(
      project.Get<core::IConfigController>(),
      project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::LevelOrder), difficulties);
  // Points to the provider that ordinary levels come from. It starts as the default provider and
  // changes only if the player has another level order, so with the default order no
  // LevelOrderProvider is made and diff_order.dat isn't passed to anything.
  game::ILevelProvider* ordinary = &levels.Default;
  if (order.LevelOrder() != game::LevelOrder::Default)
    ordinary = &project.Bind<game::LevelOrderProvider>(
        levels.Default, game::LevelOrderSerializationController(packs.GetLevelOrderFiles(order.LevelOrder())),
        game::LevelOrderProvider::Player{project.SaveFile("diff_order.dat"), excluded,
                                         project.Get<base::GlobalSignals>()});
  // Must come after the choice above, because the resolver is built from the provider that was
  // chosen.
  project.services.Bind(
      std::make_unique<game::CoreOnlyLevelProviderResolver>(game::CoreOnlyLevelProviderResolver{*ordinary}));
}

// Needs BindLevels first, because the score settings at the end are taken from
// BoardStorageProvider.
void BindLevelRules(Binding& project) {
  const auto& fastMode = project.Bind<game::FastModeHelper>(
      project.Get<core::IDataProvider>(),
      [&tests = project.Get<platform::AppSpecificAbTestController>()] {
        return tests.IsNumberFirstInput2Enabled();
      },
      [] {
        // The windows manager belongs to a scene, and each scene binds its own, so it is looked up
        // when the popup opens rather than captured here. The callback may run only while such a
        // scene exists.
        ui::OpenFor(*ProjectContext::GetInstance<ui::WindowsManager>(), game::FastModePopupSettings{}, true);
      });
  const auto& rules = project.services.BindWithImplementation<game::IGameplayRules>(
      std::make_unique<game::GameplayRules>(fastMode));
  project.services.Bind<game::ILevelReports>(std::make_unique<game::LevelReports>(rules));
  project.services.Bind<game::ILastGameResultStore>(
      std::make_unique<game::LastGameResultStore>(project.Get<core::IDataProvider>()));
  project.Bind<game::ScoreHandlersSettings>(project.Get<game::BoardStorageProvider>().ScoreHandlersSettings);
}

void BindStartOfLevels(Binding& project) {
  auto& ads = project.Get<platform::AdsSudokuManager>();
  // Without a tutorial provider the answer is false, so the tutorial counts as not completed.
  const auto isTutorialComplete = [](GameMode mode) {
    const auto* tutorials = ProjectContext::GetInstance<game::ITutorialProvider>();
    return tutorials && tutorials->IsTutorialComplete(mode);
  };
  // Hands the continuation to the warning window, so whoever asked for the warning goes on through
  // whenClosed and not on return from this call.
  const auto openWarning = [](std::function<void()> whenClosed) {
    ProjectContext::GetInstance<ui::WindowsManager>()->Open<ui::AdWarningWindowController>(
        ui::AdWarningWindowSettings{std::move(whenClosed)});
  };
  // Made before StartLevelController, which receives it together with the same ads manager.
  const auto& warning = project.Bind<platform::AdWarningController>(
      ads, platform::AdWarningController::Game{isTutorialComplete, openWarning});
  project.Bind<game::StartLevelController>(game::StartLevelController::Services{
      ads, warning, project.Get<game::ICommonSaveManager>(), project.Get<game::IProgressSaveManager>(),
      project.Get<game::CrossSceneData>(), project.Get<game::SceneHelper>(),
      project.Get<game::SleepController>().OnLoadMenu});
}

}  // namespace app
