// Creates the services for windows, themes, texts and sounds.
#include "app/binders/binders.h"

#include <deque>

#include "base/terms/global_signals.h"
#include "base/terms/window_ids.h"
#include "core/device/screen_utils.h"
#include "core/settings/config_controller.h"
#include "core/settings/global_settings.h"
#include "engine/content/assets.h"
#include "engine/scene/scenes.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/difficulty/fast_giant_delete_controller.h"
#include "game/levels/saves/played_levels.h"
#include "game/levels/saves/save_managers.h"
#include "game/levels/saves/save_reencoding.h"
#include "game/levels/selection/level_provider.h"
#include "game/screen/board/variants/outlines.h"
#include "game/window/game_window_controller.h"
#include "menu/bind_menu.h"
#include "menu/popups/fast_giant_delete_popup.h"
#include "menu/popups/win_screen_popups.h"
#include "menu/tab_bar_tabs_provider.h"
#include "menu/win/win_screen_content.h"
#include "platform/native/android_invoker.h"
#include "platform/services/feature_config.h"
#include "platform/services/vard_utils.h"
#include "platform/simulated_device/native_text.h"
#include "ui/device/device_orientations_manager.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/bind_texts.h"
#include "ui/texts/language_detector.h"
#include "ui/texts/plain_text.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/themes/styles_controller.h"
#include "ui/windows/additional_windows_manager.h"
#include "ui/windows/named_windows.h"
#include "ui/windows/window_history_manager.h"
#include "ui/windows/windows_by_record.h"

namespace app {

using base::SettingsItemType;

void BindDeviceType(Binding& project) {
  struct DeviceTypeProvider final : ui::IDeviceTypeProvider {
    bool IsTablet() const override { return core::ScreenUtils::IsTablet(); }
  };
  project.services.Bind<ui::IDeviceTypeProvider>(std::make_unique<DeviceTypeProvider>());
}

// Passes a function instead of a value, so the manager can read the player's auto-rotate setting
// again when it needs it. Android stores 1 when auto-rotate is on and 0 when it is off.
void BindOrientation(Binding& project) {
  project.Bind<ui::DeviceOrientationsManager>(project.engine, core::ScreenUtils::IsTablet(), [] {
    using platform::AndroidInvoker;
    return AndroidInvoker::CallStatic<int>(platform::AndroidModule::System, "accelerometer_rotation") == 1;
  });
}

void BindThemes(Binding& project) {
  // The catalog uses the palettes before they are moved into the game theme manager. After the
  // move they must not be used here, so the two steps can't be swapped.
  auto palettes = ui::PaletteDictionary::Load(project.engine);
  auto& featureThemes = project.Bind<ui::ThemeManager>(project.Get<core::IDataProvider>(),
                                                       ui::ThemesCatalog::Load(project.engine, palettes));
  auto& gameThemeManager = project.Bind<ui::GameThemeManager>(
      project.engine, project.Get<core::GlobalSettingsSerializationController>(), featureThemes,
      std::move(palettes));
  project.Listen(gameThemeManager.StatusBarSet,
                 [&device = project.Get<platform::VardUtils>()](ui::StatusBarStyle style) {
                   device.SetStatusBar(style);
                 });
  // A theme from the start options is applied last, when the status bar listener is in place, so a
  // StatusBarSet signal raised by SetTheme reaches the device. Without the option, SetTheme isn't
  // called here.
  if (const auto themeOption = project.Get<StartOptions>().theme)
    gameThemeManager.SetTheme(static_cast<ui::ThemeState>(*themeOption));
}

// Must run before BindMainWindows, which gets GlobalEvents, and before BindGameWindow and
// BindMenu, which get WindowsByRecord.
void BindSignals(Binding& project) {
  project.Bind<base::GlobalSignals>();
  project.Bind<ui::WindowsManager::GlobalEvents>();
  project.Bind<ui::WindowsByRecord>();
  project.Bind<ui::NamedWindows>();
}

// Calls `apply` now, and again whenever the player changes the setting.
static void ApplySettingNowAndOnChange(Binding& project, SettingsItemType settingType,
                                       std::function<void(bool)> apply) {
  auto& settings = project.Get<base::ISettings>();
  // The listener below hears only of later changes, so the stored value is applied here once. This
  // call must precede the move of `apply`.
  apply(settings.GetValue(settingType));
  project.Listen(settings.Changed,
                 [&settings, settingType, apply = std::move(apply)](SettingsItemType changedType) {
                   // The signal carries the type but not the value, so the value is read again. A
                   // change of Sound, for instance, does nothing in the listener for
                   // ScreenAutoLock.
                   if (changedType == settingType) apply(settings.GetValue(settingType));
                 });
}

// The setting and the device flag are opposites: auto-lock on gives neverSleeps false, auto-lock
// off gives true.
void ApplyScreenAutoLockSetting(Binding& project) {
  ApplySettingNowAndOnChange(
      project, SettingsItemType::ScreenAutoLock,
      [&device = project.engine.GetDevice()](bool isAutoLockOn) { device.neverSleeps = !isAutoLockOn; });
}

void BindWindowHistory(Binding& project) {
  project.Bind<ui::WindowHistoryManager>();
}

namespace {
// Some messages say that no data leaves the device. If the game uses a real server, they are replaced with
// those whose localization keys end with "_with_server".
class GameTextsForNativeSheets final : public platform::INativeTexts {
 public:
  GameTextsForNativeSheets(const ui::LocalizationController& texts, bool usesRealServer)
      : _texts(texts), _usesRealServer(usesRealServer) {}
  std::string Find(const std::string& key) const override {
    // With a real server, the key "a" is first looked up as "a_with_server". An empty result means
    // that there is no special text, and the plain key "a" is used. Without a real server, the
    // first lookup is skipped.
    const std::string textForRealServer = _usesRealServer ? _texts.GetValueByKey(key + "_with_server") : "";
    return ui::ToDisplayText(_texts,
                             textForRealServer.empty() ? _texts.GetValueByKey(key) : textForRealServer);
  }
  bool IsRightToLeft() const override { return _texts.IsArabic(); }

 private:
  const ui::LocalizationController& _texts;
  bool _usesRealServer;
};
}  // namespace

// A non-empty server option means a real server. BindServers makes the same test, so the two must
// change together, or the texts would contradict the servers in use.
void BindTexts(Binding& project) {
  auto& localization =
      ui::BindLocalization(project.services, project.engine,
                           std::make_unique<ui::LanguageDetector>(project.Get<platform::VardUtils>()));
  project.services.Bind<platform::INativeTexts>(
      std::make_unique<GameTextsForNativeSheets>(localization, !project.Get<StartOptions>().server.empty()));
}

// Needs the localization from BindTexts and the font packages from BindContentDelivery.
void BindFonts(Binding& project) {
  ui::BindFonts(project.services, project.engine, project.Get<ui::LocalizationController>(),
                &project.Get<ui::IFontPackages>());
}

// Creates the windows for alerts and loading screens, which are shown above all scenes.
void BindMainWindows(Binding& project) {
  // The layout is attached to the persistent root instead of a scene, so the windows remain when
  // scenes change.
  engine::Node& mainWindows = engine::CreateLayout(project.engine, "layouts/app/main_windows",
                                                   &project.engine.GetScenes().PersistentRoot());
  auto& windowsManager = *mainWindows.Get<ui::WindowsManager>();
  windowsManager.Initialize(&project.Get<ui::ILocalizationListener>(),
                            &project.Get<ui::WindowsManager::GlobalEvents>());
  // Published after Initialize, so that users of the provider find a manager with its language and
  // events set. BindUploads dereferences it while binding.
  project.Bind<ui::AdditionalWindowsManagerProvider>().WindowsManager = windowsManager;
}

void BindSounds(Binding& project) {
  // A deque doesn't move its elements when it grows at the end, so the references handed to
  // AddSettings stay valid. A vector could move them. Binding it to the project lets the settings
  // outlast this function.
  auto& soundSettings = project.Bind<std::deque<ui::SoundEngineSettings>>();
  auto& playback = project.Bind<ui::PlaybackController>(project.engine);
  for (const std::string& file : project.engine.GetAssets().FindNames("config/sounds/"))
    playback.AddSettings(
        soundSettings.emplace_back(engine::LoadRecord<ui::SoundEngineSettings>(project.engine, file)));
  ApplySettingNowAndOnChange(project, SettingsItemType::Sound, [&playback](bool isOn) {
    // Adding and removing must use the same text, or the mute wouldn't be lifted. If the sound is
    // on at launch, the first call removes a reason that this function hasn't added.
    const std::string MuteReason = "SettingsItemType.Sound";
    if (isOn) {
      playback.RemoveSoundMuteReason(MuteReason);
      playback.RemoveMusicMuteReason(MuteReason);
    } else {
      playback.AddSoundMuteReason(MuteReason);
      playback.AddMusicMuteReason(MuteReason);
    }
  });
}

void BindPopups(Binding& project) {
  project.Bind<menu::MainScreenPopups>();
  project.Bind<menu::WinScreenPopups>();
}

void BindStyles(Binding& project) {
  // The mode is read through a function, because it can change with the level while the controller
  // lives on.
  project.Bind<ui::StylesController>(
      project.Get<core::IConfigController>(), project.SaveFile("style.dat"), core::ScreenUtils::IsTablet(),
      [&level = project.Get<game::CrossSceneData>()] { return level.Config.Mode; });
}

void BindTabs(Binding& project) {
  project.Bind<menu::TabBarTabsProvider>();
}

void BindGameWindow(Binding& project) {
  project.Bind<game::GameWindowFeatures>();
  project.Bind<game::JigsawBorders>();
  project.Get<ui::WindowsByRecord>().Register<game::GameWindowSettings, game::GameWindowController>();
}

// Adds the popup that explains why the difficulties Fast and Giant are no longer offered.
static void AddPopupAboutRemovedDifficulties(Binding& project) {
  auto& fastGiantRemoval = project.Get<game::FastGiantDeleteController>();
  // Stores only a way to make the popup. The windows manager comes with the menu that is passed in
  // later, so no popup is created while binding.
  const auto createPopup = [&fastGiantRemoval](const menu::MainScreenPopups::Menu& menu) {
    return std::make_unique<menu::FastGiantDeleteMainScreenPopup>(menu.Windows, fastGiantRemoval);
  };
  project.Get<menu::MainScreenPopups>().Add(createPopup);
}

void BindMenu(Binding& project) {
  menu::BindMenu(project.services, project.Get<ui::WindowsByRecord>());
  // Decided once, while binding. BindFeatures must have applied the script's switches before,
  // since a later change neither adds nor removes the popup.
  const bool isPopupDisabled =
      project.Get<platform::FeatureConfig>().IsAlwaysDisabled(platform::Feature::DeleteFastGiant);
  if (!isPopupDisabled) AddPopupAboutRemovedDifficulties(project);
}

// Registers content that can replace the board on the win screen. The first entry whose condition is true
// wins.
void BindWinScreenContent(Binding& project) {
  using enum menu::WinScreenContentType;
  auto& content = project.Get<menu::WinScreenMainContentResolver>();
  // The order is the priority: with both stars and experience to show, DiffProgress wins over
  // UserProgress. The conditions are passed as functions and aren't evaluated here.
  content.Add(DiffProgress, menu::HasStarsToShow);
  content.Add(UserProgress, menu::IsExperienceShown);
  content.Add(Empty, menu::IsScoreWithoutBoard);
}

}  // namespace app
