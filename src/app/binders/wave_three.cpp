#include "app/binders/binders.h"

#include <algorithm>
#include <numeric>

#include "base/terms/constants.h"
#include "content/network/server_addresses.h"
#include "core/device/screen_utils.h"
#include "core/saves/db_provider.h"
#include "core/settings/profiles.h"
#include "engine/scene/scenes.h"
#include "game/analytics/level_reports.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/end/are_you_sure_controller.h"
#include "game/flow/hooks/feature_links.h"
#include "game/flow/kinds/default_game_strategy.h"
#include "game/flow/kinds/game_type_controller.h"
#include "game/flow/play/fast_mode.h"
#include "game/flow/play/player_rules.h"
#include "game/flow/start/event_level_start_resolvers.h"
#include "game/flow/start/start_level_controller.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/levels/fast_giant_delete_controller.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/level_order.h"
#include "game/levels/save_database.h"
#include "game/levels/user_level_resolver.h"
#include "game/screen/board/variants/outlines.h"
#include "game/window/game_window_controller.h"
#include "game/window/popups/small_popups.h"
#include "menu/bind_menu.h"
#include "menu/popups/fast_giant_delete_popup.h"
#include "menu/popups/win_screen_popups.h"
#include "menu/tab_bar_tabs_provider.h"
#include "menu/win/win_screen_content.h"
#include "platform/ads/ad_warning_controller.h"
#include "platform/ads/main_cross_promo_controller.h"
#include "platform/ads/rewarded_manager.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/vard_ab_controller.h"
#include "platform/services/vard_utils.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/styles_controller.h"
#include "ui/views/ad_warning_window.h"
#include "ui/views/app_icon_views.h"
#include "ui/views/rewarded/rewarded_popup.h"
#include "ui/windows/window_transitions.h"
#include "ui/windows/windows_by_record.h"

namespace app {

// Must run before the features that add their popups to these objects.
void BindPopups(Binding& project) {
  project.Bind<menu::MainScreenPopups>();
  project.Bind<menu::WinScreenPopups>();
}

void BindGameAbTests(Binding& project) {
  project.Bind<platform::AppSpecificAbTestController>(project.Get<platform::IVardAbController>());
}

void BindHints(Binding& project) {
  auto& hints = project.Bind<game::HintsData>();
  project.Bind<game::HintsDataSerializationController>(project.SaveFile("hints.dat"), hints);
}

static void OpenMenuAtNextLaunch(game::GameQuitDataSerializationController& quitDataStore) {
  game::GameData quitData = quitDataStore.Data();
  quitData.LoadGameScene = false;
  quitDataStore.SetData(quitData);
}

static int CountStartedClassicLevels(const game::CommonSaveManager& endedLevels,
                                     game::IProgressSaveManager& unfinishedLevels,
                                     base::LevelDifficulty difficulty, base::DateTime since) {
  constexpr auto Mode = base::GameMode::Classic;
  const int unfinishedCount = unfinishedLevels.LevelProgressExists(Mode, difficulty) ? 1 : 0;
  return unfinishedCount + endedLevels.CountStartedLevels(Mode, difficulty, since);
}

// The difficulties Fast and Giant are no longer offered. Players who have updated from an older version get
// free hints instead.
static game::FastGiantDeleteController& BindCompensationForRemovedDifficulties(Binding& project) {
  auto& quitDataStore = project.Get<game::GameQuitDataSerializationController>();
  const auto& endedLevels = project.Get<game::CommonSaveManager>();
  auto& unfinishedLevels = project.Get<game::IProgressSaveManager>();
  const auto countStartedLevels = [&endedLevels, &unfinishedLevels](base::LevelDifficulty difficulty,
                                                                    base::DateTime since) {
    return CountStartedClassicLevels(endedLevels, unfinishedLevels, difficulty, since);
  };
  const game::FastGiantDeleteController::Player player{
      .Hints = project.Get<game::HintsData>(),
      .CountStartedGames = countStartedLevels,
      .OpenMenuAtNextLaunch = [&quitDataStore] { OpenMenuAtNextLaunch(quitDataStore); }};
  return project.Bind<game::FastGiantDeleteController>(project.SaveFile("fg_deleted.dat"), player);
}

void BindDifficulties(Binding& project) {
  auto& fastGiantRemoval = BindCompensationForRemovedDifficulties(project);
  const auto& abTests = project.Get<platform::AppSpecificAbTestController>();
  project.Bind<game::LevelDataUtils>(project.Get<game::LevelDataUtilsSerializationController>(), [&] {
    if (!abTests.IsNewUser()) fastGiantRemoval.TryToDeleteFastGiant();
    return game::LevelsPack::DefaultExtreme;
  });
}

void BindLevels(Binding& project) {
  auto& levels = project.Bind<game::BoardStorageProvider>(project.engine.Settings().assetsFolder / "levels");
  const game::LevelSettings& settings = levels.Settings();
  auto& difficultySettings = project.Get<game::LevelDataUtils>();
  difficultySettings.ClassicDefaultDifficulty = settings.ClassicDefaultDifficulty;
  difficultySettings.KillerDefaultDifficulty = settings.KillerDefaultDifficulty;
  difficultySettings.SupportedDifficulties = settings.SupportedDifficulties;
  difficultySettings.UnlockDifficultyData = settings.UnlockDifficultyData;
  project.Bind<game::LevelProviders>(levels, project.Get<game::IExcludedLevelSaveManager>(),
                                     difficultySettings);
  project.Bind<game::ProbabilityAlgorithmData>(settings.ProbabilityAlgorithm);
  project.Bind<game::LevelEventsProvider>();
}

void BindUserLevel(Binding& project) {
  auto& difficultySettings = project.Get<game::LevelDataUtils>();
  const auto& difficultyResolvers = project.Bind<game::DifficultyResolverHelper>(
      project.Get<game::CommonSaveManager>(), difficultySettings);
  const auto& services = project.Bind<game::UserLevelServices>(
      game::UserLevelServices{.DifficultyResolvers = difficultyResolvers,
                              .Difficulties = difficultySettings,
                              .Weights = project.Get<game::ProbabilityAlgorithmData>(),
                              .Skills = project.Get<game::UserSkillDataSerializationController>(),
                              .Profile = project.Get<core::GameProfileManager>(),
                              .Config = project.Get<core::IConfigController>()});
  project.Listen(project.Get<game::LevelEventsProvider>().LevelFinished, [&services](bool isWon, auto&&...) {
    if (isWon) game::UpdateStoredUserLevels(services);
  });
}

// Returns a provider that falls back to `randomLevels` if the order contains no suitable level.
static game::ILevelProvider& BindLevelsInFixedOrder(Binding& project, game::LevelOrder order,
                                                    game::ILevelProvider& randomLevels) {
  game::LevelOrderSerializationController orderedLevelIds(
      project.Get<game::BoardStorageProvider>().GetLevelOrderFiles(order));
  const game::LevelOrderProvider::Player playerData{
      .File = project.SaveFile("diff_order.dat"),
      .ExcludedLevels = project.Get<game::IExcludedLevelSaveManager>(),
      .Events = project.Get<game::LevelEventsProvider>()};
  return project.Bind<game::LevelOrderProvider>(randomLevels, std::move(orderedLevelIds), playerData);
}

// Chooses how new levels are selected: at random or, for players in an A/B test, in a fixed order.
void BindLevelOrder(Binding& project) {
  const bool isDisabled =
      project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::LevelOrder);
  const auto& levelOrderController = project.Bind<game::LevelOrderController>(
      project.Get<core::IConfigController>(), isDisabled, project.Get<game::LevelDataUtils>());
  const game::LevelOrder order = levelOrderController.LevelOrder();
  game::ILevelProvider& randomLevels = project.Get<game::LevelProviders>().Default;
  const bool hasFixedOrder = order != game::LevelOrder::Default;
  game::ILevelProvider& levelsForNewGames =
      hasFixedOrder ? BindLevelsInFixedOrder(project, order, randomLevels) : randomLevels;
  project.Bind<game::CoreOnlyLevelProviderResolver>(levelsForNewGames);
}

void BindStyles(Binding& project) {
  project.Bind<ui::StylesController>(
      project.Get<core::IConfigController>(), project.SaveFile("style.dat"), core::ScreenUtils::IsTablet(),
      [&level = project.Get<game::CrossSceneData>()] { return level.Config.Mode; });
}

void BindScoreRules(Binding& project) {
  project.Bind<game::ScoreHandlersSettings>(
      project.Get<game::BoardStorageProvider>().Settings().ScoreHandlersSettings);
}

void BindAreYouSure(Binding& project) {
  project.Bind<game::AreYouSureController>(project.Get<core::IConfigController>());
}

// Returns the name of the file with the settings of rewarded ads. The files only differ in the text of the
// popups, which is part of an A/B test.
static std::string_view ChooseRewardedSettings(const core::IConfigController& config,
                                               bool mustConfirmDefeat) {
  constexpr int NewButtonTexts = 2;
  if (mustConfirmDefeat) return "config/rewarded_are_you_sure";
  return config.GetConfigValue("game_over_popup_button_text", 1) == NewButtonTexts
             ? "config/rewarded_new_wording"
             : "config/rewarded";
}

void BindRewardedAds(Binding& project) {
  auto& popups = project.services.Bind<platform::IRewardedUiAdapter>(std::make_unique<ui::RewardedUiAdapter>(
      [] { return core::ProjectContext::GetInstance<ui::WindowsManager>(); }));
  const auto& config = project.Get<core::IConfigController>();
  const bool mustConfirmDefeat = project.Get<game::AreYouSureController>().Enabled;
  const auto settings = engine::LoadRecord<platform::RewardedManagerSettings>(
      project.engine, ChooseRewardedSettings(config, mustConfirmDefeat));
  auto& rewardedAds =
      project.Bind<platform::RewardedManager>(project.Get<platform::AdsManager>(), config, popups, settings);
  project.Listen(rewardedAds.ClickSoundRequested, [] { ui::PlaySound(base::SoundType::Button); });
}

void BindTabs(Binding& project) {
  project.Bind<menu::TabBarTabsProvider>();
}

void BindTutorial(Binding& project) {
  project.Bind<game::TutorialProvider>(project.Get<game::PopupsSerializationController>());
}

static void OpenAdWarning(std::function<void()> whenClosed) {
  if (auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>())
    windows->Open<ui::AdWarningWindowController>(ui::AdWarningWindowSettings{std::move(whenClosed)}, false,
                                                 std::make_shared<ui::EmptyTransition>());
}

void BindAdWarning(Binding& project) {
  const auto& tutorial = project.Get<game::TutorialProvider>();
  project.Bind<platform::AdWarningController>(
      project.Get<platform::AdsManager>(),
      platform::AdWarningController::Game{
          [&tutorial](base::GameMode mode) { return tutorial.IsTutorialComplete(mode); }, OpenAdWarning});
}

void BindCrossPromo(Binding& project) {
  project.Bind<platform::MainCrossPromoController>(project.Get<platform::AdsManager>());
}

// Creates the splash screen that covers the game while it is in the background.
static ui::SplashWindowView& CreateHiddenSplash(engine::Engine& engine) {
  const engine::Node& layout =
      engine::CreateLayout(engine, "layouts/app/sleep_splash", &engine.GetScenes().PersistentRoot());
  auto& splash = *layout.GetInChildren<ui::SplashWindowView>();
  splash.Init();
  const bool isAnimated = false;
  const auto onHidden = [] {};
  splash.Hide(isAnimated, onHidden);
  return splash;
}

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

void BindStartOfLevels(Binding& project) {
  project.Bind<game::StartLevelController>(game::StartLevelController::Services{
      project.Get<platform::AdsSudokuManager>(), project.Get<platform::AdWarningController>(),
      project.Get<game::ICommonSaveManager>(), project.Get<game::IProgressSaveManager>(),
      project.Get<game::CrossSceneData>(), project.Get<game::SceneHelper>(),
      project.Get<game::SleepController>().OnLoadMenu});
}

static void OpenFastModePopup() {
  if (auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>())
    game::OpenFastModePopup(*windows);
}

void BindGameWindow(Binding& project) {
  project.Bind<game::GameWindowFeatures>();
  project.Bind<game::JigsawBorders>();
  project.Get<ui::WindowsByRecord>().Register<game::GameWindowSettings, game::GameWindowController>();
}

// Creates the services that a running level needs from other parts of the game.
void BindGameplayServices(Binding& project) {
  const auto& abTests = project.Get<platform::AppSpecificAbTestController>();
  auto& dataProvider = project.Get<core::IDataProvider>();
  const auto isFastModeAvailable = [&abTests] { return abTests.IsNumberFirstInput2Enabled(); };
  const auto& fastMode =
      project.Bind<game::FastModeHelper>(dataProvider, isFastModeAvailable, OpenFastModePopup);
  const auto& gameplayRules =
      project.services.Bind<game::IGameplayRules>(std::make_unique<game::GameplayRules>(fastMode));
  project.services.Bind<game::ILevelReports>(std::make_unique<game::LevelReports>(gameplayRules));
  project.services.Bind<game::ILastGameResultStore>(
      std::make_unique<game::LastGameResultStore>(dataProvider));
}

void BindEventLevels(Binding& project) {
  auto& dataProvider = project.Get<core::IDataProvider>();
  game::ILevelProvider& levels = project.Get<game::LevelProviders>().Default;
  project.Bind<game::EventLevelServices>(game::EventLevelServices{
      project.Get<game::StartLevelController>(), project.Get<game::ILiveOpsSaveManager>(),
      project.Get<game::ILastGameResultStore>(), project.Bind<game::LiveOpsLevelLocker>(dataProvider, levels),
      levels, dataProvider, project.Get<game::UserLevelServices>(), project.SaveFile("ex.dat")});
}

// Adds the popup that explains why the difficulties Fast and Giant are no longer offered.
static void AddPopupAboutRemovedDifficulties(Binding& project) {
  auto& fastGiantRemoval = project.Get<game::FastGiantDeleteController>();
  const auto createPopup = [&fastGiantRemoval](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<menu::FastGiantDeleteMainScreenPopup>(menu.Windows, fastGiantRemoval);
  };
  project.Get<menu::MainScreenPopups>().Add(createPopup);
}

void BindMenu(Binding& project) {
  menu::BindMenu(project.services, project.Get<ui::WindowsByRecord>());
  const bool isPopupDisabled =
      project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::DeleteFastGiant);
  if (!isPopupDisabled) AddPopupAboutRemovedDifficulties(project);
}

// Must run before the features that add their own game types.
void BindGameTypes(Binding& project) {
  project.services.BindWithImplementation<game::IGameTypeScenes>(std::make_unique<game::GameTypeController>(
      [] { return std::make_unique<game::DefaultGameStrategy>(); }));
}

// Reads the deep link that launched the game, which decides what to open first.
void BindDeepLinks(Binding& project) {
  const base::Path dataFolder = project.Get<core::ApplicationFolders>().PersistentDirectory();
  const std::vector<base::Path> databaseFiles{dataFolder / base::DbConstants::BackupDbName,
                                              project.Get<core::DbProvider>().FilePath(),
                                              dataFolder / base::DbConstants::DbNativeName};
  const game::DeepLinkHelper::SupportUpload filesForSupport{
      .files = databaseFiles, .url = project.Get<content::ServerAddresses>().SupportUpload};
  auto& deepLinks = project.Bind<game::DeepLinkHelper>(filesForSupport);
  game::AddFeatureLinks(deepLinks);
  deepLinks.GetDeepLink();  // also stores the link, which CachedLink() then returns
}

void DeleteDataOnRequest(Binding& project) {
  project.Listen(project.Get<platform::VardAppController>().RemoveUserData,
                 [&profile = project.Get<core::UserProfileManager>(),
                  &savedGames = project.Get<game::ICommonSaveManager>()](const auto& onDeleted) {
                   savedGames.ClearAllData();
                   profile.ClearAllUserData();
                   onDeleted();
                 });
}

static bool IsLevelInterruptedByAd() {
  const auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
  auto* gameWindow = windows ? dynamic_cast<game::GameWindowController*>(windows->GetTop()) : nullptr;
  return gameWindow && gameWindow->PlayGameInterAnimation();
}

void HandleSessionChanges(Binding& project) {
  project.Listen(
      project.Get<platform::VardAppController>().SessionStateChanged,
      [&deepLinks = project.Get<game::DeepLinkHelper>(),
       &crossPromo = project.Get<platform::MainCrossPromoController>()](platform::VardSessionState state) {
        const bool isNewSession = state == platform::VardSessionState::started;
        const bool isContinuedSession = state == platform::VardSessionState::merged;
        if (isNewSession || isContinuedSession) deepLinks.ProcessDeepLinkFromBackground();
        if (isNewSession && !IsLevelInterruptedByAd())
          crossPromo.ShowCrossPromo(platform::MainCrossPromoController::Placement::Session);
      });
}

// Entries are only ever added at the end of `hintsPerBonus`, so all entries after those that the player has
// already received are new.
static void AddNewBonusHints(game::HintsDataSerializationController& hints,
                             const std::vector<int>& hintsPerBonus) {
  const int bonusCount = static_cast<int>(hintsPerBonus.size());
  const int receivedBonusCount = hints.LastHintsCompensationArraySize();
  if (receivedBonusCount >= bonusCount) return;
  const auto newHintCount =
      std::accumulate(hintsPerBonus.begin() + receivedBonusCount, hintsPerBonus.end(), std::int64_t{0});
  constexpr std::int64_t MaxHints = game::HintsData::MaxCount;
  hints.AddBonusHints(static_cast<int>(std::clamp(newHintCount, -MaxHints, MaxHints)), bonusCount);
}

// Gives the player the bonus hints that are listed in the remote configuration, for example as compensation
// for a bug.
void AddBonusHintsFromConfig(Binding& project) {
  auto& config = project.Get<core::IConfigController>();
  const auto addHints = [&config, &hints = project.Get<game::HintsDataSerializationController>()] {
    AddNewBonusHints(hints, config.GetConfigValue("bonus_hints", std::vector<int>()));
  };
  addHints();
  project.Listen(config.ConfigUpdated, addHints);
}

// Registers content that can replace the board on the win screen. The first entry whose condition is true
// wins.
void BindWinScreenContent(Binding& project) {
  using enum menu::WinScreenContentType;
  auto& content = project.Get<menu::WinScreenMainContentResolver>();
  content.Add(DiffProgress, menu::HasStarsToShow);
  content.Add(UserProgress, menu::IsExperienceShown);
  content.Add(Empty, menu::IsScoreWithoutBoard);
}

// Must run last. This request also makes the device send its first session message, and all services must
// have subscribed to these messages by then.
void AskForNotifications(Binding& project) {
  project.Get<platform::VardUtils>().RequestPermissionForNotifications();
}

}  // namespace app
