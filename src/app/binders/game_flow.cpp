// Creates the services that open levels, and those that react when the player leaves the game and returns.
#include "app/binders/binders.h"

#include "base/terms/constants.h"
#include "base/terms/window_ids.h"
#include "content/network/server_addresses.h"
#include "core/saves/db_provider.h"
#include "core/settings/config_controller.h"
#include "engine/scene/scenes.h"
#include "game/analytics/feature_analytics.h"
#include "game/analytics/level_reports.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/end/last_game_result_store.h"
#include "game/flow/hooks/feature_links.h"
#include "game/flow/kinds/default_game_strategy.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/play/configured_gameplay_rules.h"
#include "game/flow/play/fast_mode.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/event_level_start_resolver_base.h"
#include "game/flow/start/popups_data.h"
#include "game/flow/start/start_level_controller.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/levels/difficulty/user_level_resolver.h"
#include "game/levels/selection/level_provider.h"
#include "game/window/game_window_controller.h"
#include "game/window/popups/feature_introduction.h"
#include "platform/ads/ad_warning_controller.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/ads/main_cross_promo_controller.h"
#include "platform/ads/rewarded_manager.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "ui/loading/app_icon_views.h"

namespace app {

// Both services start without any input from others, so this can run early. The first is shared by
// the code that starts levels and the code that handles absences, the second goes into the level
// reports.
void BindCrossSceneData(Binding& project) {
  project.Bind<game::CrossSceneData>();
  project.Bind<game::FeatureAnalytics>();
}

// The Enabled flag of this controller also decides which settings BindRewardedAds() loads.
void BindAreYouSure(Binding& project) {
  project.Bind<game::AreYouSureController>(project.Get<core::IConfigController>());
}

void BindTutorial(Binding& project) {
  project.Bind<game::TutorialProvider>(project.Get<game::PopupsSerializationController>());
}

// Creates the splash screen that covers the game while it is in the background.
static ui::SplashWindowView& CreateHiddenSplash(engine::Engine& engine) {
  // The splash hangs below the persistent root instead of a scene, so it isn't removed together
  // with a scene and can cover whichever one is open.
  const engine::Node& layout =
      engine::CreateLayout(engine, "layouts/app/sleep_splash", &engine.GetScenes().PersistentRoot());
  // The result is used without a check, so the layout must contain a SplashWindowView.
  auto& splash = *layout.GetInChildren<ui::SplashWindowView>();
  splash.Init();
  // The splash has to disappear at once. With an animation, it would be seen fading out while the
  // game starts. Nothing waits for the end, hence the empty callback.
  const bool isAnimated = false;
  const auto onHidden = [] {};
  splash.Hide(isAnimated, onHidden);
  return splash;
}

// The splash is created first because the controller takes it as an argument. It belongs to the
// node tree, and the controller only gets access to it.
void BindReturnAfterAbsence(Binding& project) {
  ui::SplashWindowView& splash = CreateHiddenSplash(project.engine);
  project.Bind<game::SleepController>(
      game::SleepController::Services{.App = project.Get<platform::VardAppController>(),
                                      .Config = project.Get<core::IConfigController>(),
                                      .Ads = project.Get<platform::AdsManager>(),
                                      .Rewarded = project.Get<platform::RewardedManager>(),
                                      .QuitData = project.Get<game::GameQuitDataSerializationController>(),
                                      .Scenes = project.Get<game::SceneHelper>(),
                                      .CrossSceneData = project.Get<game::CrossSceneData>()},
      splash);
}

// The services are listed without names, so their order must match the fields of
// StartLevelController::Services. The last one is a member of the SleepController, which must
// therefore exist already.
void BindStartOfLevels(Binding& project) {
  project.Bind<game::StartLevelController>(game::StartLevelController::Services{
      project.Get<platform::AdsSudokuManager>(), project.Get<platform::AdWarningController>(),
      project.Get<game::ICommonSaveManager>(), project.Get<game::IProgressSaveManager>(),
      project.Get<game::CrossSceneData>(), project.Get<game::SceneHelper>(),
      project.Get<game::SleepController>().OnLoadMenu});
}

// FastModeHelper gets this as a callback. The windows manager is looked up on each call, and
// without one no popup opens.
static void OpenFastModePopup() {
  if (auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>())
    game::OpenFeatureIntroduction(*windows, base::WindowsId::FastModePopup);
}

// Creates the services that a running level needs from other parts of the game.
void BindGameplayServices(Binding& project) {
  const auto& abTests = project.Get<platform::AppSpecificAbTestController>();
  auto& dataProvider = project.Get<core::IDataProvider>();
  // This is a function instead of a bool, so the A/B test is asked again on each call and the
  // answer isn't fixed at launch.
  const auto isFastModeAvailable = [&abTests] { return abTests.IsNumberFirstInput2Enabled(); };
  // The next three services form a chain: the rules are built from the fast mode, and the level
  // reports from the rules. Their order can't be changed.
  const auto& fastMode =
      project.Bind<game::FastModeHelper>(dataProvider, isFastModeAvailable, OpenFastModePopup);
  // The rules, reports and result store are registered under their interfaces, so other code asks
  // for game::IGameplayRules and not for the class that implements it.
  const auto& gameplayRules =
      project.services.Bind<game::IGameplayRules>(std::make_unique<game::GameplayRules>(fastMode));
  project.services.Bind<game::ILevelReports>(
      std::make_unique<game::LevelReports>(gameplayRules, project.Get<game::FeatureAnalytics>()));
  // BindEventLevels() gets this store by its interface. It uses the same data provider as the fast
  // mode.
  project.services.Bind<game::ILastGameResultStore>(
      std::make_unique<game::LastGameResultStore>(dataProvider));
}

void BindEventLevels(Binding& project) {
  auto& dataProvider = project.Get<core::IDataProvider>();
  // This is the default provider and not the one that BindLevelOrder() chooses. Event levels
  // therefore don't follow the fixed order of the A/B test.
  game::ILevelProvider& levels = project.Get<game::LevelProviders>().Default;
  // The fields are filled by position. The level locker is bound in the middle of the list, which
  // works because the values in braces are evaluated from left to right.
  project.Bind<game::EventLevelServices>(game::EventLevelServices{
      project.Get<game::StartLevelController>(), project.Get<game::ILiveOpsSaveManager>(),
      project.Get<game::ILastGameResultStore>(), project.Bind<game::LiveOpsLevelLocker>(dataProvider, levels),
      levels, dataProvider, project.Get<game::UserLevelServices>(), project.SaveFile("ex.dat")});
}

// The controller gets a function that creates a strategy, so each call returns a new object that
// the caller owns.
void BindGameTypes(Binding& project) {
  project.Bind<game::GameTypeController>([] { return std::make_unique<game::DefaultGameStrategy>(); });
}

// Reads the deep link that launched the game, which decides what to open first.
void BindDeepLinks(Binding& project) {
  const base::Path dataFolder = project.Get<core::ApplicationFolders>().PersistentDirectory();
  // Support gets the backup, the database in use and the file with the native name. The paths are
  // only collected here, without checking whether the files exist.
  const std::vector<base::Path> databaseFiles{dataFolder / base::DbConstants::BackupDbName,
                                              project.Get<core::DbProvider>().FilePath(),
                                              dataFolder / base::DbConstants::DbNativeName};
  const game::DeepLinkHelper::SupportUpload filesForSupport{
      .files = databaseFiles, .url = project.Get<content::ServerAddresses>().SupportUpload};
  auto& deepLinks = project.Bind<game::DeepLinkHelper>(filesForSupport);
  // The links of the features are added before the first link is read, so that a launch through
  // one of them finds them registered.
  game::AddFeatureLinks(deepLinks);
  deepLinks.GetDeepLink();  // also stores the link, which CachedLink() then returns
}

// Returns false if there is no windows manager, no open window or another window on top:
// dynamic_cast turns both a null pointer and a window of another type into null.
static bool IsLevelInterruptedByAd() {
  const auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  auto* gameWindow = windows ? dynamic_cast<game::GameWindowController*>(windows->GetTop()) : nullptr;
  return gameWindow && gameWindow->PlayGameInterAnimation();
}

// A started session handles the deep link and may show a promotion. A merged session, in which the
// player continues the previous one, only handles the deep link. All other states are ignored.
void HandleSessionChanges(Binding& project) {
  project.Listen(
      project.Get<platform::VardAppController>().SessionStateChanged,
      [&deepLinks = project.Get<game::DeepLinkHelper>(),
       &crossPromo = project.Get<platform::MainCrossPromoController>()](platform::VardSessionState state) {
        const bool isNewSession = state == platform::VardSessionState::started;
        const bool isContinuedSession = state == platform::VardSessionState::merged;
        if (isNewSession || isContinuedSession) deepLinks.ProcessDeepLinkFromBackground();
        // No promotion appears if the player comes back to a level that is showing an ad between
        // games, as it would get in the way of that ad. The deep link has been handled by then in
        // either case.
        if (isNewSession && !IsLevelInterruptedByAd())
          crossPromo.ShowCrossPromo(platform::MainCrossPromoController::Placement::Session);
      });
}

}  // namespace app
