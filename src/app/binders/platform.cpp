// Creates the services that communicate with the device.
#include "app/binders/binders.h"

#include "core/device/screen_detectors.h"
#include "core/reports/log.h"
#include "core/settings/config_controller.h"
#include "engine/engine.h"
#include "game/flow/absence/application_focus_observer.h"
#include "game/flow/scenes/scene_helper.h"
#include "platform/notifications/notifications_controller.h"
#include "platform/services/app_specific_ab_test_controller.h"
#include "platform/services/external_utils_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/sudoku_app_controller.h"
#include "platform/services/vard_ab_controller_decorator.h"
#include "platform/services/vard_config.h"
#include "platform/services/vard_crashlytics.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "platform/simulated_device/bind_simulated_device.h"
#include "platform/simulated_device/simulated_browser.h"
#include "platform/simulated_device/simulated_device.h"
#include "ui/themes/game_theme_manager.h"

namespace app {

// Sets up the simulated device from the start options. BindServers and BindFeatures later read its
// script.
void BindSystem(Binding& project) {
  platform::BindSimulatedDevice(project.services, project.engine, project.Get<StartOptions>().config);
  project.services.BindLazy<core::ELog>();
  project.Bind<core::ScreenDetectors>();
  project.Bind<game::SceneHelper>(project.engine);
}

// Registers the controller under VardAppController, the type by which the other binders get it,
// and passes the returned reference to the statistics. Must run before BindSupportDesk,
// BindNotifications and BindContentDelivery.
void BindAppController(Binding& project) {
  auto& controller = project.services.BindWithImplementation<platform::VardAppController>(
      std::make_unique<platform::SudokuAppController>());
  project.Bind<platform::SudokuAppControllerStatistics>(controller);
}

void BindAbTestGroups(Binding& project) {
  auto& abController = project.services.BindWithImplementation<platform::IVardAbController>(
      std::make_unique<platform::VardAbController>());
  project.Bind<platform::VardAbControllerDecorator>(abController);
}

void BindRemoteConfiguration(Binding& project) {
  // The inner call runs first, so IConfigController is already bound when ConfigHelper is
  // constructed from it.
  project.Bind<core::ConfigHelper>(project.services.BindWithImplementation<core::IConfigController>(
      std::make_unique<platform::VardConfig>()));
}

void BindDevice(Binding& project) {
  project.Bind<platform::VardUtils>().RegisterForRemoteNotifications();
  // The status bar needs the theme manager, but BindThemes itself gets VardUtils, so the theme
  // manager is created after this function has run. WhenReady postpones the step until both
  // services are there.
  project.WhenReady([](platform::VardUtils& deviceUtils, ui::GameThemeManager& theme) {
    deviceUtils.ShowStatusBar();
    deviceUtils.SetStatusBar(theme.StatusBar());
  });
}

void BindSupportDesk(Binding& project) {
  auto& zendesk = project.Bind<platform::VardZendesk>();
  project.Listen(project.Get<platform::VardAppController>().ContactSupport,
                 [&zendesk] { zendesk.ShowHelpCenter(); });
}

void BindCrashReports(Binding& project) {
  project.Get<platform::VardCrashlytics>().StartReportingAllExceptions();
}

void BindFocus(Binding& project) {
  project.Bind<game::ApplicationFocusObserver>(project.engine);
}

// AskForNotifications() asks the player for permission to show notifications. The device then reports the
// result. If it reports another result before the next launch, that one is ignored.
void BindNotifications(Binding& project) {
  // 600 seconds are 10 minutes.
  constexpr int MinSecondsBetweenNotifications = 600;
  auto& notifications = project.Bind<platform::NotificationsController>(
      project.Get<platform::VardAppController>(), MinSecondsBetweenNotifications);
  // The flag lives in the listener and not in a save file, so a new launch accepts an answer
  // again. If true is followed by false, notifications stay enabled, because the second call
  // returns early.
  project.Listen(project.Get<platform::VardUtils>().RequestForNotificationsResult,
                 [&notifications, isAnswered = false](bool isGranted) mutable {
                   if (isAnswered) return;
                   isAnswered = true;
                   notifications.SetEnabled(isGranted);
                 });
}

void BindOtherApplications(Binding& project) {
  project.Bind<platform::ExternalUtilsController>();
  project.services.Bind<core::IBrowser>(std::make_unique<platform::SimulatedBrowser>(project.engine));
}

// The configuration gives the initial switches, and the simulated device's script then overrides
// single ones, so the script wins. Must run before BindMenu, which reads a feature only once.
void BindFeatures(Binding& project) {
  auto& features =
      project.Bind<platform::FeatureConfig>(platform::FeatureConfigProvider::CurrentConfig(project.engine));
  // The script must use the names of platform::Feature values, because value() has no fallback for
  // a name that can't be parsed.
  for (const auto& [name, isOn] : project.Get<platform::SimulatedDevice>().Script().Features)
    features.Switch(base::ParseEnum<platform::Feature>(name).value(), isOn);
}

// Needs the IVardAbController from BindAbTestGroups.
void BindGameAbTests(Binding& project) {
  project.Bind<platform::AppSpecificAbTestController>(project.Get<platform::IVardAbController>());
}

// Only sends the request. The answer arrives through RequestForNotificationsResult, so
// BindNotifications must have subscribed to that signal before, or an early answer would be
// missed.
void AskForNotifications(Binding& project) {
  project.Get<platform::VardUtils>().RequestPermissionForNotifications();
}

}  // namespace app
