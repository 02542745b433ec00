#include "app/binders/binders.h"

#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "core/device/screen_detectors.h"
#include "core/reports/log.h"
#include "core/settings/gameplay_rules.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "engine/engine.h"
#include "engine/input/input.h"
#include "engine/scene/scenes.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/scenes/board_scene.h"
#include "game/flow/scenes/scene_helper.h"
#include "game/flow/start/tutorial_provider.h"
#include "game/levels/level_data_utils.h"
#include "game/levels/user_skill_data.h"
#include "game/window/hint/smart_hint_promo.h"
#include "platform/ads/ads_rules.h"
#include "platform/ads/ads_sudoku_manager.h"
#include "platform/native/android_invoker.h"
#include "platform/native/native_setup.h"
#include "platform/services/sudoku_app_controller.h"
#include "platform/services/vard_ab_controller.h"
#include "platform/services/vard_config.h"
#include "platform/services/vard_utils.h"
#include "platform/services/vard_zendesk.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/popups/simple_popup.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/windows_by_record.h"

namespace app {

void BindSystem(Binding& project) {
  platform::BindSimulatedDevice(project.services, project.engine, project.Get<StartOptions>().config);
  project.services.BindLazy<core::ELog>();
  project.Bind<core::ScreenDetectors>();
  project.Bind<game::SceneHelper>(project.engine);
}

namespace {
// An alert is only shown in the menu or in a running level. At other times, it could disappear before the
// player has read it, for example between a win and the win screen, or while the game fills in the last
// digits.
bool IsInMenuOrRunningLevel(const engine::Engine& engine, const ui::WindowsManager& windows) {
  const ui::IWindowController* top = windows.GetTop();
  if (!top || !engine.GetInput().IsOn()) return false;
  if (top->ScreenId() == base::WindowsId::MainMenuWindow) return true;
  auto* scene = engine.GetScenes().FindFirst<game::BoardScene>();
  const auto board = scene && scene->Level() ? scene->Level()->BoardController().Model() : nullptr;
  return top->ScreenId() == base::WindowsId::GameWindow && board && !board->IsResolved() &&
         !Has(board->BoardState(), game::BoardState::AutocompleteAnimation);
}
}  // namespace

// Shows an alert when a file can't be written, but only once each time the game starts. If the level or the
// menu closes before the player has answered the alert, it is shown again.
void AlertAboutFailedSaves(Binding& project) {
  enum class Loss { None, Unreported, Reported };
  const auto loss = std::make_shared<Loss>(Loss::None);
  project.Listen(base::Runtime::Current().writeFailed, [loss] {
    if (*loss == Loss::None) *loss = Loss::Unreported;
  });
  project.Listen(project.engine.FrameEnding, [loss, &engine = project.engine] {
    if (*loss != Loss::Unreported) return;
    auto* windows = core::ProjectContext::GetInstance<ui::WindowsManager>();
    if (!windows || !IsInMenuOrRunningLevel(engine, *windows)) return;
    ui::OpenSimplePopup(*windows, {.TitleKey = "not_saved_title",
                                   .DescriptionKey = "not_saved_text",
                                   .ScreenId = "not_saved",
                                   .Button1Data = {"common_ok", [windows, loss] {
                                                     *loss = Loss::Reported;
                                                     windows->Back();
                                                   }}});
  });
}

void BindAppController(Binding& project) {
  auto& controller = project.services.BindWithImplementation<platform::VardAppController>(
      std::make_unique<platform::SudokuAppController>());
  project.Bind<platform::SudokuAppControllerStatistics>(controller);
}

void BindAbTestGroups(Binding& project) {
  auto& groups = project.services.BindWithImplementation<platform::IVardAbController>(
      std::make_unique<platform::VardAbController>());
  project.Bind<platform::VardAbControllerDecorator>(groups);
}

void BindRemoteConfiguration(Binding& project) {
  project.Bind<core::ConfigHelper>(project.services.BindWithImplementation<core::IConfigController>(
      std::make_unique<platform::VardConfig>()));
}

void BindDevice(Binding& project) {
  project.Bind<platform::VardUtils>().RegisterForRemoteNotifications();
  project.WhenReady([](platform::VardUtils& device, ui::GameThemeManager& theme) {
    device.ShowStatusBar();
    device.SetStatusBar(theme.StatusBar());
  });
}

// Creates the service for advertisements as soon as the player's profile exists.
void BindAdvertisements(Binding& project) {
  project.services.BindConstructed<platform::AdsManager>(
      [](core::UserProfileManager& profile, platform::VardAppController& controller) {
        return std::make_unique<platform::AdsSudokuManager>(profile, controller);
      });
  project.Bind<platform::AdsStateChangedController>();
}

void BindSupportDesk(Binding& project) {
  auto& desk = project.Bind<platform::VardZendesk>();
  project.Listen(project.Get<platform::VardAppController>().ContactSupport,
                 [&desk] { desk.ShowHelpCenter(); });
}

void BindFolders(Binding& project) {
  const auto& folders =
      project.Bind<core::ApplicationFolders>(project.engine.Settings().dataFolder / "files");
  project.Bind<core::SaveDataPathProvider>(folders);
  project.Bind<core::ResourcesDataPathProvider>(folders);
}

void BindStoredValues(Binding& project) {
  auto& preferences = project.services.Bind(core::MakePreferences(project.engine.GetPreferences()));
  project.services.Bind<core::IDataProvider>(std::make_unique<core::KeyValueDataProvider>(preferences));
}

void BindSaveFiles(Binding& project) {
  const auto& preferences = project.Get<core::IPreferences>();
  project.Bind<core::GlobalSettingsSerializationController>(project.SaveFile("global_settings.dat"),
                                                            preferences, core::ScreenUtils::IsTablet());
  const auto& store = project.Get<core::IDataProvider>();
  project.Bind<game::LevelDataUtilsSerializationController>(project.SaveFile("level_data_utils.dat"), store);
  project.Bind<game::PopupsSerializationController>(project.SaveFile("popups_settings.dat"), preferences,
                                                    store);
  project.Bind<game::UserSkillDataSerializationController>(project.SaveFile("user_skill.dat"), store);
  project.Bind<game::SmartHintsDataSerializationController>(project.SaveFile("smart_hints.dat"), store);
  project.Bind<game::GameQuitDataSerializationController>(project.SaveFile("load_game.dat"), store);
}

void BindOrientation(Binding& project) {
  project.Bind<ui::DeviceOrientationsManager>(project.engine, core::ScreenUtils::IsTablet(), [] {
    using platform::AndroidInvoker;
    return AndroidInvoker::CallStatic<int>(platform::AndroidModule::System, "accelerometer_rotation") == 1;
  });
}

void BindThemes(Binding& project) {
  auto palettes = ui::PaletteDictionary::Load(project.engine);
  auto& modules = project.Bind<ui::ThemeManager>(project.Get<core::IDataProvider>(),
                                                 ui::ThemesCatalog::Load(project.engine, palettes));
  auto& theme = project.Bind<ui::GameThemeManager>(project.engine,
                                                   project.Get<core::GlobalSettingsSerializationController>(),
                                                   modules, std::move(palettes));
  project.Listen(theme.StatusBarSet, [&device = project.Get<platform::VardUtils>()](
                                         ui::StatusBarStyle style) { device.SetStatusBar(style); });
  if (const auto chosen = project.Get<StartOptions>().theme)
    theme.SetTheme(static_cast<ui::ThemeState>(*chosen));
}

void BindSignals(Binding& project) {
  project.Bind<base::GlobalSignals>();
  project.Bind<ui::WindowsManager::GlobalEvents>();
  project.Bind<ui::WindowsByRecord>();
  project.Bind<ui::NamedWindows>();
}

}  // namespace app
