/*
 * Creates the objects behind the seasonal events and connects them to the game. Bind first builds
 * the controller from its settings, then the UI adapter and the state sender, which both refer to
 * the controller. Initialize then hands these objects back to the controller together with the
 * game's services. Last, ConnectToGame publishes the adapter and the sender under the interfaces
 * that the game uses, and adds the game type, blockers and reminders. BindListener must have run
 * before, because the sender and the game type both fetch the listener.
 */
#include "features/seasons/feature.h"

#include "content/application.h"
#include "content/network/server_addresses.h"
#include "content/network/web_request_provider.h"
#include "core/settings/profiles.h"
#include "engine/scene/scenes.h"
#include "features/awards/awards_manager.h"
#include "features/seasons/host/app_state_listener.h"
#include "features/seasons/host/app_state_sender.h"
#include "features/seasons/host/live_ops_game_strategy.h"
#include "features/seasons/presentation.h"
#include "features/seasons/rules/notifier.h"
#include "features/seasons/rules/progress_collection.h"
#include "features/seasons/screens/screens.h"
#include "game/flow/absence/sleep_controller.h"
#include "game/flow/kinds/game_type_controller.h"
#include "menu/win/win_features.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/notifications/notifications_controller.h"
#include "platform/services/vard_ab_controller_decorator.h"
#include "platform/services/vard_static_utils.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "ui/sound/playback_controller.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/themes/theme_manager.h"
#include "ui/windows/additional_windows_manager.h"
#include "ui/windows/windows_manager.h"

namespace seasons {

using core::Binding;

namespace {
// Lets the player earn the medals of seasonal events in the awards feature.
class AwardedMedals final : public IMedals {
 public:
  explicit AwardedMedals(awards::AwardsManager& awards) : _awards(awards) {}
  void CacheThumbnail(std::uint32_t awardId) override {
    _awards.CacheSprite(awardId, awards::AwardResourceType::Thumbnail);
  }
  void Claim(std::uint32_t awardId) override {
    constexpr bool isSyncRequired = true;
    _awards.ClaimAward({awardId, awards::AwardType::Event, isSyncRequired});
  }

 private:
  // Not owned, so the awards manager must outlive this object.
  awards::AwardsManager& _awards;
};

// Passes on the device's free space in bytes. It is asked anew on each call, so the value reflects
// space used by earlier downloads.
class SudokuStorageInfoProvider final : public IStorageInfoProvider {
 public:
  explicit SudokuStorageInfoProvider(const platform::VardUtils& device) : _device(device) {}
  std::int64_t GetAvailableSpace() const override { return _device.GetAvailableDiskMemoryBytes(); }

 private:
  const platform::VardUtils& _device;
};

// Provides the colours of the current event's win screen.
class LiveOpsWinColours final : public menu::ILiveOpsWinColours {
 public:
  // The game type is ignored: the colours depend only on the current event. They come from static
  // functions, so this class needs no reference to the controller.
  std::optional<menu::WinEventColours> FindWinScreenColours(base::GameType) const override {
    const auto gradient = LiveOpsController::TryGetEventGradientColor();
    // The gradient decides whether there are event colours at all. The shadow and the button
    // colour are optional and fall back to Colour::Clear().
    if (!gradient) return std::nullopt;
    return menu::WinEventColours{
        .GradientTop = gradient->Top,
        .GradientBottom = gradient->Bottom,
        .Shadow = LiveOpsController::TryGetWinScreenShadowColor().value_or(base::Colour::Clear()),
        .ButtonFill =
            ui::ThemeManager::GetColorStatic("lo_in_postcard_btn_bg").value_or(base::Colour::Clear())};
  }
};

LiveOpsSettings LoadSettings(Binding& project) {
  auto settings = engine::LoadRecord<LiveOpsSettings>(project.engine, "config/seasons/settings");
  // These three values replace whatever the record contains, so changing them in the settings
  // record has no effect.
  settings.ConfigUrl = project.Get<content::ServerAddresses>().SeasonsEvent;
  settings.CdnUrl = project.Get<content::ServerAddresses>().SeasonsCdnList;
  settings.AppVersion = project.Get<content::IApplication>().Version();
  return settings;
}

// Seasonal events have their own WindowsManager, which also raises the game's global window signals.
ui::WindowsManager& CreateLiveOpsWindowsManager(Binding& project) {
  // The layout must contain a WindowsManager, because the result is dereferenced here. It is
  // attached to the persistent root, not to the scene that is open at this moment.
  auto& windows = *engine::CreateLayout(project.engine, "layouts/seasons/windows",
                                        &project.engine.GetScenes().PersistentRoot())
                       .Get<ui::WindowsManager>();
  windows.Initialize(&project.Get<ui::ILocalizationListener>(),
                     &project.Get<ui::WindowsManager::GlobalEvents>());
  // The ads module is told about each seasonal window that opens, because these windows don't
  // belong to the game's main WindowsManager.
  const auto reportScreenToAds =
      [&ads = project.Get<platform::AdModuleScreenProvider>()](const ui::IWindowController& openedWindow) {
        ads.SetActiveScreenToModule(openedWindow.ScreenId());
      };
  project.Listen(windows.OpenWindow, reportScreenToAds);
  return windows;
}

// The adapter works with two window managers: the one of the seasonal events, and the game's main
// one. The main one must already exist, since its pointer is dereferenced here and not looked up
// later.
SudokuLiveOpsUiAdapter& BindUiAdapter(Binding& project, LiveOpsController& controller,
                                      ui::WindowsManager& windows) {
  return project.Bind<SudokuLiveOpsUiAdapter>(SudokuLiveOpsUiAdapter::Services{
      .Controller = controller,
      .LiveOpsWindows = windows,
      .MainWindows = *project.Get<ui::AdditionalWindowsManagerProvider>().WindowsManager,
      .Theme = project.Get<ui::GameThemeManager>(),
      .Device = project.Get<platform::VardUtils>(),
      .HelpCenter = project.Get<platform::VardZendesk>()});
}

// Joins both directions of the exchange with the game: the listener supplies the level signals,
// while the controller and the UI adapter are what the sender acts on. Both must therefore be
// bound earlier.
SudokuLiveOpsAppStateSender& BindStateSender(Binding& project, LiveOpsController& controller,
                                             SudokuLiveOpsUiAdapter& ui) {
  return project.Bind<SudokuLiveOpsAppStateSender>(
      SudokuLiveOpsAppStateSender::Services{.Controller = controller,
                                            .LevelSignals = project.Get<SudokuAppStateListener>(),
                                            .UiAdapter = ui,
                                            .App = project.Get<platform::VardAppController>(),
                                            .Profile = project.Get<core::GameProfileManager>(),
                                            .Preferences = project.Get<core::IPreferences>(),
                                            .Levels = project.Get<game::EventLevelServices>()});
}

void AddLiveOpsGameType(Binding& project, LiveOpsController& controller) {
  // A factory, not a strategy: each call creates a new LiveOpsGameStrategy. The captured objects
  // are held by reference and must outlive the registration, which gameScope owns.
  const auto createStrategy = [&controller, &listener = project.Get<SudokuAppStateListener>(),
                               &saves = project.Get<game::ILiveOpsSaveManager>()] {
    return std::make_unique<LiveOpsGameStrategy>(controller, listener, saves);
  };
  project.gameScope.Own(
      project.Get<game::GameTypeController>().AddGameType(base::GameType::LiveOps, createStrategy));
}

// Reminders are collected at the moment the game loses focus, so they match the state of the
// events when the player leaves. Gaining focus does nothing here, and an empty list adds no
// notifications.
void SendRemindersWhenGameLosesFocus(Binding& project, LiveOpsController& controller) {
  project.Listen(
      project.Get<platform::VardAppController>().EngineFocusChanged,
      [&controller, &notifications = project.Get<platform::NotificationsController>()](bool hasFocus) {
        if (hasFocus) return;
        for (const NotificationData& reminder : controller.GetNotifications())
          notifications.AddNotification({std::to_string(reminder.Id), reminder.Title, reminder.Text,
                                         reminder.TimeToShow.ToDateTime(),
                                         platform::NotificationPriority::LiveOps});
      });
}

// Connects the controller to the rest of the game.
void ConnectToGame(Binding& project, LiveOpsController& controller, SudokuLiveOpsUiAdapter& ui,
                   SudokuLiveOpsAppStateSender& sender) {
  // The interfaces are bound to objects that exist already, so the game and the controller share
  // one adapter and one sender. A second instance would have its own state and miss the other's
  // changes.
  project.services.BindExisting<game::ILiveOpsLinks>(ui);
  project.services.BindExisting<menu::ILiveOpsWinColours>(project.Bind<LiveOpsWinColours>());
  project.services.BindExisting<menu::ISudokuLiveOpsUiAdapter>(ui);
  project.services.BindExisting<game::ILiveOpsStartEvent>(sender);
  project.services.BindExisting<ILiveOpsAppStateSender>(sender);
  AddLiveOpsGameType(project, controller);
  // The start screen's window manager can change while the game runs, so the adapter is given the
  // new pointer on each change.
  project.Listen(project.Get<game::SceneHelper>().MenuWindowsChanged,
                 [&ui](ui::WindowsManager* windows) { ui.SetStartScreenWindowsManager(windows); });
  // The blockers are functions and not values, because the answer changes as events are opened and
  // closed. Sleep is blocked for as long as the sender says that the seasonal events aren't
  // closed.
  project.Get<game::SleepController>().AddBlocker([&sender] { return !sender.IsLiveOpsClosed(); });
  // Uses WhenReady instead of Get, so this doesn't require the DeepLinkHelper to exist already.
  // Links are held back while the seasonal UI is active.
  project.WhenReady(
      [&ui](game::DeepLinkHelper& links) { links.AddBlocker([&ui] { return ui.LiveOpsUiActive(); }); });
  SendRemindersWhenGameLosesFocus(project, controller);
}
}  // namespace

void RegisterTypes(engine::Types& types) {
  RegisterScreens(types);
}

// The game reports through the ISudokuAppStateListener interface, while Bind fetches the same
// object by its concrete type in order to reach its signals.
void BindListener(Binding& project) {
  project.services.BindWithImplementation<game::ISudokuAppStateListener>(
      std::make_unique<SudokuAppStateListener>(project.engine));
}

void Bind(Binding& project) {
  auto& store = project.Get<core::IDataProvider>();
  auto& medals = project.Bind<AwardedMedals>(project.Get<awards::AwardsManager>());
  auto& storage = project.Bind<SudokuStorageInfoProvider>(project.Get<platform::VardUtils>());
  auto& collection = project.Bind<SudokuLiveOpsProgressCollection>(store);
  ui::WindowsManager& windows = CreateLiveOpsWindowsManager(project);
  // The controller gets only its settings here. The adapter and the sender need a reference to it,
  // and it needs both of them, so it receives its services later, through Initialize.
  auto& controller = project.Bind<LiveOpsController>(LoadSettings(project));
  ILiveOpsPresentation& presentation = BindPresentation(project);
  SudokuLiveOpsUiAdapter& ui = BindUiAdapter(project, controller, windows);
  SudokuLiveOpsAppStateSender& sender = BindStateSender(project, controller, ui);
  // Subscribe before calling Initialize(), which may raise this signal.
  project.Listen(controller.EventFinished,
                 [&saves = project.Get<game::ILiveOpsSaveManager>()](int eventId, LiveOpsEventState) {
                   saves.ClearLiveOpsProgress(eventId);
                 });
  // A test without a group gives an empty string, as AbProvider promises, so the controller
  // doesn't have to handle an optional.
  const auto getAbGroup = [&groups = project.Get<platform::VardAbControllerDecorator>()](
                              std::string_view test) { return groups.GetGroup(test).value_or(""); };
  // GetDeeplink() doesn't consume the link, so the game can still follow it later.
  controller.Initialize({.Engine = project.engine,
                         .Folders = project.Get<core::ApplicationFolders>(),
                         .DataProvider = store,
                         .WebRequestProvider = project.Get<content::IWebRequestProvider>(),
                         .AbProvider = getAbGroup,
                         .Storage = storage,
                         .AppStateSender = sender,
                         .ProgressCollection = collection,
                         .UiAdapter = ui,
                         .Presentation = presentation,
                         .Medals = medals,
                         .Playback = project.Get<ui::PlaybackController>(),
                         .WindowsManager = windows},
                        platform::VardStaticUtils::GetDeeplink());
  // Comes after Initialize, so that the controller has its services before the game can start
  // events or ask for links through the interfaces bound here.
  ConnectToGame(project, controller, ui, sender);
  AddToMenu(project);
}

}  // namespace seasons
