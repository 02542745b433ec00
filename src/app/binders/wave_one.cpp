/*
 * Creates services for the device, remote configuration, ads, support, stored data, themes and
 * shared signals, and tells the player when a file can't be written. The functions take what they
 * need from the project and add new objects to it, so their order matters: BindStoredValues comes
 * before BindSaveFiles, and both of these and BindDevice come before BindThemes. BindAppController
 * comes before BindSupportDesk. After binding, control returns to this code through signals, such
 * as a support request, a failed write or the end of a frame.
 */
#include "app/binders/binders.h"

#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "core/device/screen_detectors.h"
#include "core/reports/log.h"
#include "core/settings/config_controller.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/scenes/board_scene.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/popups_data.h"
#include "game/levels/difficulty/level_data_utils.h"
#include "game/levels/difficulty/user_skill_data.h"
#include "game/window/hint/smart_hints_data.h"
#include "platform/ads/ads_state_changed_controller.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/native/android_invoker.h"
#include "platform/services/sudoku_app_controller.h"
#include "platform/services/vard_ab_controller.h"
#include "platform/services/vard_config.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "platform/simulated_device/bind_simulated_device.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/popups/simple_popup.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/windows_by_record.h"

namespace app {

// The start options must be in the project before this runs, because the simulated device is
// configured from them.
void BindSystem(Binding& project) {
  platform::BindSimulatedDevice(project.services, project.engine, project.Get<StartOptions>().config);
  project.services.BindLazy<core::ELog>();
  project.Bind<core::ScreenDetectors>();
  project.Bind<game::SceneHelper>(project.engine);
}

namespace {
// Gives false at the first missing piece: no board scene, no level in it or no board model.
bool IsLevelRunning(const engine::Engine& engine) {
  auto* boardScene = engine.GetScenes().FindFirst<game::BoardScene>();
  if (!boardScene || !boardScene->Level()) return false;
  const auto board = boardScene->Level()->BoardController().Model();
  if (!board) return false;
  // The autocomplete animation already counts as the end of the level, even if the board isn't
  // resolved yet.
  const bool isBeingCompleted = Has(board->BoardState(), game::BoardState::AutocompleteAnimation);
  return !board->IsResolved() && !isBeingCompleted;
}

// Only show alerts in the menu or in a running level. On other screens, the player might not have time to
// read them.
bool IsInMenuOrRunningLevel(const engine::Engine& engine, const ui::WindowsManager& windows) {
  const ui::IWindowController* topWindow = windows.GetTop();
  // While input is off, the player couldn't answer an alert, so this counts as an unsuitable
  // moment, as does having no window.
  if (!topWindow || !engine.GetInput().IsOn()) return false;
  // Only the top window counts. A popup above the menu or the game gives false, and so does the
  // alert itself with its id "not_saved". This keeps a second alert from opening while the first
  // is unanswered.
  const bool isInMenu = topWindow->ScreenId() == base::WindowsId::MainMenuWindow;
  const bool isInGameWindow = topWindow->ScreenId() == base::WindowsId::GameWindow;
  return isInMenu || (isInGameWindow && IsLevelRunning(engine));
}

void ShowFailedSaveAlert(ui::WindowsManager& windows, const std::function<void()>& onAnswered) {
  // Copies onAnswered, because the button can be pressed long after this function has returned.
  const auto closeAlert = [&windows, onAnswered] {
    // The answer is recorded before the alert closes. Otherwise the menu or game could be on top
    // again with the failure still unreported, and the alert would reopen.
    onAnswered();
    windows.Back();
  };
  ui::OpenSimplePopup(windows, {.TitleKey = "not_saved_title",
                                .DescriptionKey = "not_saved_text",
                                .ScreenId = "not_saved",
                                .Button1Data = {"common_ok", closeAlert}});
}
}  // namespace

// Shows an alert when a file can't be written, but only once per launch. If the screen closes before the
// player has answered the alert, it is shown again.
void AlertAboutFailedSaves(Binding& project) {
  // Goes from None to Unreported at the first failed write, and to Reported when the player
  // presses the button. It never goes back, so a second failure in the same launch changes
  // nothing.
  enum class FailureState { None, Unreported, Reported };
  // Shared by both listeners and the alert's button, which outlast this function.
  const auto failureState = std::make_shared<FailureState>(FailureState::None);
  project.Listen(base::Runtime::Current().writeFailed, [failureState] {
    if (*failureState == FailureState::None) *failureState = FailureState::Unreported;
  });
  // Checks at the end of each frame instead of opening the alert from the failed write itself. If
  // a write fails while another screen is shown, the state stays Unreported until the menu or a
  // running level is on top.
  project.Listen(project.engine.FrameEnding, [failureState, &engine = project.engine] {
    if (*failureState != FailureState::Unreported) return;
    // Looked up again for each attempt, because there may be no windows manager yet. The failure
    // then simply waits for a later frame.
    auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
    if (!windows || !IsInMenuOrRunningLevel(engine, *windows)) return;
    ShowFailedSaveAlert(*windows, [failureState] { *failureState = FailureState::Reported; });
  });
}

// The statistics are constructed from the controller, so the controller is bound first.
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
  project.Bind<core::ConfigHelper>(project.services.BindWithImplementation<core::IConfigController>(
      std::make_unique<platform::VardConfig>()));
}

void BindDevice(Binding& project) {
  project.Bind<platform::VardUtils>().RegisterForRemoteNotifications();
  // Runs later than the rest of this function, because GameThemeManager is created in BindThemes,
  // which needs the VardUtils bound above.
  project.WhenReady([](platform::VardUtils& deviceUtils, ui::GameThemeManager& theme) {
    deviceUtils.ShowStatusBar();
    deviceUtils.SetStatusBar(theme.StatusBar());
  });
}

// Creates the ad service as soon as the player's profile exists.
void BindAdvertisements(Binding& project) {
  // The factory's parameter types name the services it depends on. Other code gets the result as
  // AdsManager and needn't know the Sudoku class.
  project.services.BindConstructed<platform::AdsManager>(
      [](core::UserProfileManager& profile, platform::VardAppController& controller) {
        return std::make_unique<platform::AdsSudokuManager>(profile, controller);
      });
  project.Bind<platform::AdsStateChangedController>();
}

void BindSupportDesk(Binding& project) {
  auto& zendesk = project.Bind<platform::VardZendesk>();
  project.Listen(project.Get<platform::VardAppController>().ContactSupport,
                 [&zendesk] { zendesk.ShowHelpCenter(); });
}

void BindFolders(Binding& project) {
  const auto& applicationFolders =
      project.Bind<core::ApplicationFolders>(project.engine.Settings().dataFolder / "files");
  project.Bind<core::SaveDataPathProvider>(applicationFolders);
  project.Bind<core::ResourcesDataPathProvider>(applicationFolders);
}

// Must run before BindSaveFiles and BindThemes, which get the preferences or the data provider.
void BindStoredValues(Binding& project) {
  auto& preferences = project.services.Bind(core::MakePreferences(project.engine.GetPreferences()));
  project.services.Bind<core::IDataProvider>(std::make_unique<core::KeyValueDataProvider>(preferences));
}

// Changing a file name here would cut the game off from data saved under the old name.
void BindSaveFiles(Binding& project) {
  const auto& preferences = project.Get<core::IPreferences>();
  project.Bind<core::GlobalSettingsSerializationController>(project.SaveFile("global_settings.dat"),
                                                            preferences, core::ScreenUtils::IsTablet());
  const auto& dataProvider = project.Get<core::IDataProvider>();
  project.Bind<game::LevelDataUtilsSerializationController>(project.SaveFile("level_data_utils.dat"),
                                                            dataProvider);
  project.Bind<game::PopupsSerializationController>(project.SaveFile("popups_settings.dat"), preferences,
                                                    dataProvider);
  project.Bind<game::UserSkillDataSerializationController>(project.SaveFile("user_skill.dat"), dataProvider);
  project.Bind<game::SmartHintsDataSerializationController>(project.SaveFile("smart_hints.dat"),
                                                            dataProvider);
  project.Bind<game::GameQuitDataSerializationController>(project.SaveFile("load_game.dat"), dataProvider);
}

void BindOrientation(Binding& project) {
  project.Bind<ui::DeviceOrientationsManager>(project.engine, core::ScreenUtils::IsTablet(), [] {
    using platform::AndroidInvoker;
    // Android's value 1 means that the screen may follow the device's rotation.
    return AndroidInvoker::CallStatic<int>(platform::AndroidModule::System, "accelerometer_rotation") == 1;
  });
}

void BindThemes(Binding& project) {
  auto palettes = ui::PaletteDictionary::Load(project.engine);
  auto& featureThemes = project.Bind<ui::ThemeManager>(project.Get<core::IDataProvider>(),
                                                       ui::ThemesCatalog::Load(project.engine, palettes));
  // Takes over the palettes, so the themes catalog above has to be loaded first.
  auto& gameThemeManager = project.Bind<ui::GameThemeManager>(
      project.engine, project.Get<core::GlobalSettingsSerializationController>(), featureThemes,
      std::move(palettes));
  // Subscribed before the theme option is applied, so the device also gets a status bar style set
  // by that step.
  project.Listen(gameThemeManager.StatusBarSet,
                 [&device = project.Get<platform::VardUtils>()](ui::StatusBarStyle style) {
                   device.SetStatusBar(style);
                 });
  if (const auto themeOption = project.Get<StartOptions>().theme)
    gameThemeManager.SetTheme(static_cast<ui::ThemeState>(*themeOption));
}

// These objects start without content here. Other binders and windows find them through the
// project and share them.
void BindSignals(Binding& project) {
  project.Bind<base::GlobalSignals>();
  project.Bind<ui::WindowsManager::GlobalEvents>();
  project.Bind<ui::WindowsByRecord>();
  project.Bind<ui::NamedWindows>();
}

}  // namespace app
