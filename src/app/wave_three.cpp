/*
 * Supplies an ordered list of functions that create services, connect them to events and finally
 * ask for the notification permission. The functions work together through the binding passed to
 * them: a binder fetches what it needs with Get and adds its own result with Bind, so the order of
 * the list has to follow the dependencies. The handlers of the two Follow functions hold
 * references to services, which must be bound by then. Services that are fetched but not bound
 * here, such as AdsManager, must exist before the first binder that asks for them.
 */
#include "app/binding.h"
#include "base/terms/constants.h"
#include "core/db_provider.h"
#include "core/profiles.h"
#include "core/screen_utils.h"
#include "engine/scene/scenes.h"
#include "game/core/level_events_provider.h"
#include "game/flow/are_you_sure_controller.h"
#include "game/flow/deep_link_helper.h"
#include "game/flow/game_type_controller.h"
#include "game/flow/sleep_controller.h"
#include "platform/ads_rules.h"
#include "platform/app_specific_ab_test_controller.h"
#include "platform/rewarded_manager.h"
#include "platform/vard_ab_controller.h"
#include "platform/vard_utils.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/styles_controller.h"
#include "ui/views/app_icon_views.h"
#include "ui/views/rewarded/rewarded_popup.h"
#include "ui/windows/windows_manager.h"

namespace app {

namespace {
void BindOwnTests(Binding& project) {
  project.Bind<platform::AppSpecificAbTestController>(project.Get<platform::IVardAbController>());
}

void BindStyles(Binding& project) {
  // The lambda holds a reference to CrossSceneData and reads the mode when it is called, so a
  // later change of mode is seen without binding the controller again.
  project.Bind<ui::StylesController>(
      project.Get<core::IConfigController>(), project.SaveFile("style.dat"), core::ScreenUtils::IsTablet(),
      [&level = project.Get<game::CrossSceneData>()] { return level.Config.Mode; });
}

void BindAreYouSure(Binding& project) {
  project.Bind<game::AreYouSureController>(project.Get<core::IConfigController>());
}

// How rewards are worded is being tried out.
std::string_view RewardedSettingsName(const core::IConfigController& config, bool asksAgain) {
  constexpr int NewWording = 2;
  // This check comes first, so the configured wording has no influence while `asksAgain` is true.
  // Otherwise, a value of 2 selects the new wording and 1 selects "config/rewarded".
  if (asksAgain) return "config/rewarded_are_you_sure";
  return config.GetConfigValue("game_over_popup_button_text", 1) == NewWording ? "config/rewarded_new_wording"
                                                                               : "config/rewarded";
}

void BindRewards(Binding& project) {
  // The adapter gets a function instead of the WindowsManager itself. The manager is looked up
  // when the function is called, so it needn't exist when this binder runs.
  auto& popups = project.services.Bind<platform::IRewardedUiAdapter>(std::make_unique<ui::RewardedUiAdapter>(
      [] { return core::ProjectContext::GetInstance<ui::WindowsManager>(); }));
  const auto& config = project.Get<core::IConfigController>();
  // The record is chosen and loaded once, here. AreYouSureController must therefore be bound
  // earlier in the list, and a later change of its Enabled flag or of the configuration doesn't
  // switch the record.
  auto& rewards = project.Bind<platform::RewardedManager>(
      project.Get<platform::AdsManager>(), config, popups,
      engine::LoadRecord<platform::RewardedManagerSettings>(
          project.engine, RewardedSettingsName(config, project.Get<game::AreYouSureController>().Enabled)));
  project.Listen(rewards.ClickSoundRequested, [] { ui::PlaySound(base::SoundType::Button); });
}

void BindCrossPromo(Binding& project) {
  project.Bind<platform::MainCrossPromoController>(project.Get<platform::AdsManager>());
}

void BindSleepController(Binding& project) {
  const engine::Node& made = engine::CreateLayout(project.engine, "layouts/app/sleep_splash",
                                                  &project.engine.GetScenes().PersistentRoot());
  // The layout must contain a SplashWindowView, since the result of the search is dereferenced at
  // once. The view is initialised and hidden before the controller receives it.
  auto& splash = *made.GetInChildren<ui::SplashWindowView>();
  splash.Init();
  splash.Hide(false, {});
  // RewardedManager comes from BindRewards, which therefore has to run before this function.
  project.Bind<game::SleepController>(
      game::SleepController::Services{
          project.Get<platform::VardAppController>(), project.Get<core::IConfigController>(),
          project.Get<platform::AdsManager>(), project.Get<platform::RewardedManager>(),
          project.Get<game::GameQuitDataSerializationController>(), project.Get<game::SceneHelper>(),
          project.Get<game::CrossSceneData>()},
      splash);
}

void BindLevelEvents(Binding& project) {
  project.Bind<game::LevelEventsProvider>();
}

void BindGameTypes(Binding& project) {
  project.services.BindWithImplementation<game::IGameTypeScenes>(
      std::make_unique<game::GameTypeController>());
}

// The link that the game was started with is fetched here, before anybody decides where to go.
void BindDeepLinks(Binding& project) {
  const base::Path folder = project.Get<core::ApplicationFolders>().PersistentDirectory();
  auto& links = project.Bind<game::DeepLinkHelper>(std::vector{folder / base::DbConstants::BackupDbName,
                                                               project.Get<core::DbProvider>().FilePath(),
                                                               folder / base::DbConstants::DbNativeName});
  links.GetDeepLink();
}

void FollowRemovalOfData(Binding& project) {
  project.Listen(project.Get<platform::VardAppController>().RemoveUserData,
                 [&profile = project.Get<core::UserProfileManager>()](const auto& done) {
                   // `done` is called after the data has been cleared, so that whoever raised the
                   // event doesn't continue too early.
                   profile.ClearAllUserData();
                   done();
                 });
}

void FollowSessions(Binding& project) {
  // The handler's references are fetched now, not when a session changes, so BindDeepLinks and
  // BindCrossPromo have to come earlier in the list.
  project.Listen(
      project.Get<platform::VardAppController>().SessionStateChanged,
      [&links = project.Get<game::DeepLinkHelper>(),
       &promo = project.Get<platform::MainCrossPromoController>()](platform::VardSessionState state) {
        using enum platform::VardSessionState;
        // A started session handles the link first and then shows the promotion. A merged session
        // only handles the link, and other states do nothing here.
        if (state == started || state == merged) links.ProcessDeepLinkFromBackground();
        if (state == started) promo.ShowCrossPromo(platform::MainCrossPromoController::Placement::Session);
      });
}

// Last of all, for sessions begin with the answer.
void AskForNotifications(Binding& project) {
  project.Get<platform::VardUtils>().RequestPermissionForNotifications();
}
}  // namespace

std::span<const Binder> WaveThree() {
  // The array is static because the returned span only points to it. Place a new binder after
  // those that bind what it fetches: BindRewards, for example, follows BindAreYouSure and precedes
  // BindSleepController.
  static constexpr std::array binders{
      BindOwnTests,   BindAreYouSure,      BindStyles,      BindRewards,
      BindCrossPromo, BindSleepController, BindLevelEvents, BindGameTypes,
      BindDeepLinks,  FollowRemovalOfData, FollowSessions,  AskForNotifications,
  };
  return binders;
}

}  // namespace app
