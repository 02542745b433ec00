#include "app/binders/binders.h"

#include <deque>

#include "base/terms/constants.h"
#include "core/device/screen_utils.h"
#include "core/saves/db_provider.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "engine/content/assets.h"
#include "engine/scene/scenes.h"
#include "game/analytics/feature_analytics.h"
#include "game/flow/absence/application_focus_observer.h"
#include "game/flow/scenes/cross_scene_data.h"
#include "game/levels/feature_save_managers.h"
#include "game/levels/level_provider.h"
#include "game/levels/save_database.h"
#include "game/levels/save_reencoding.h"
#include "platform/ads/ad_module_screen_provider.h"
#include "platform/notifications/notifications_controller.h"
#include "platform/services/external_utils_controller.h"
#include "platform/services/feature_config.h"
#include "platform/services/vard_crashlytics.h"
#include "platform/services/vard_utils.h"
#include "platform/simulated_device/native_text.h"
#include "platform/simulated_device/simulated_browser.h"
#include "platform/simulated_device/simulated_device.h"
#include "ui/sound/playback_controller.h"
#include "ui/texts/bind_texts.h"
#include "ui/texts/language_detector.h"
#include "ui/texts/plain_text.h"
#include "ui/windows/window_history_manager.h"

namespace app {

using base::SettingsItemType;

void BindCrashReports(Binding& project) {
  project.Get<platform::VardCrashlytics>().StartReportingAllExceptions();
}

void BindFocus(Binding& project) {
  project.Bind<game::ApplicationFocusObserver>(project.engine);
}

// At the end of each startup, the game asks for permission to show notifications. It uses the first answer
// until the next launch, and ignores later ones.
void BindNotifications(Binding& project) {
  constexpr int MinSecondsBetweenNotifications = 600;
  auto& notifications = project.Bind<platform::NotificationsController>(
      project.Get<platform::VardAppController>(), MinSecondsBetweenNotifications);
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

void BindSettings(Binding& project) {
  project.services.BindWithImplementation<base::ISettings>(
      std::make_unique<core::GlobalSettings>(project.Get<core::GlobalSettingsSerializationController>()));
}

// Calls `apply` now, and again whenever the player changes the setting.
static void ApplySettingNowAndOnChange(Binding& project, SettingsItemType settingType,
                                       std::function<void(bool)> apply) {
  auto& settings = project.Get<base::ISettings>();
  apply(settings.GetValue(settingType));
  project.Listen(settings.Changed,
                 [&settings, settingType, apply = std::move(apply)](SettingsItemType changedType) {
                   if (changedType == settingType) apply(settings.GetValue(settingType));
                 });
}

void ApplyScreenAutoLockSetting(Binding& project) {
  ApplySettingNowAndOnChange(
      project, SettingsItemType::ScreenAutoLock,
      [&device = project.engine.GetDevice()](bool isAutoLockOn) { device.neverSleeps = !isAutoLockOn; });
}

void BindWindowHistory(Binding& project) {
  project.Bind<ui::WindowHistoryManager>();
}

void BindDatabase(Binding& project) {
  const base::Path databaseFile = project.SaveFile(base::DbConstants::DbEngineName);
  auto& database = project.Bind<core::DbProvider>(databaseFile, project.engine.GetDevice().model);
  database.Vacuum();
  // Write all changes to the file, because the system may end the game while it is in the background.
  project.Listen(project.engine.PauseChanged, [&database](bool isPaused) {
    if (isPaused) database.Flush();
  });
}

static void ConvertSavedGamesOfOldVersions(Binding& project, core::DbProvider& database) {
  using MigrationProgress = game::MigrationProgressSerializationController;
  auto& progress = project.Bind<MigrationProgress>(project.SaveFile(MigrationProgress::FileName));
  game::TryResaveAllSaveProgress(database, progress);
}

void BindSaveManagers(Binding& project) {
  auto& database = project.Get<core::DbProvider>();
  ConvertSavedGamesOfOldVersions(project, database);
  project.services.Bind<game::IExcludedLevelSaveManager>(
      std::make_unique<game::ExcludedLevelSaveManager>(database));
  project.services.Bind<game::IDcSaveManager>(std::make_unique<game::DcSaveManager>(database));
  project.services.Bind<game::ILiveOpsSaveManager>(std::make_unique<game::LiveOpsSaveManager>(database));
  // The provider of ordinary levels doesn't exist yet, so look it up when it is needed.
  auto& defaultLevels = project.Bind<game::ForwardingLevelProvider>(
      []() -> game::ILevelProvider& { return core::ProjectContext::Get<game::LevelProviders>().Default; });
  project.services.Bind<game::IProgressSaveManager>(
      std::make_unique<game::ProgressSaveManager>(database, &defaultLevels));
  project.services.BindWithImplementation<game::ICommonSaveManager>(
      std::make_unique<game::CommonSaveManager>(database));
}

void BindCrossSceneData(Binding& project) {
  project.Bind<game::CrossSceneData>();
  project.Bind<game::FeatureAnalytics>();
}

void BindDeviceType(Binding& project) {
  struct DeviceTypeProvider final : ui::IDeviceTypeProvider {
    bool IsTablet() const override { return core::ScreenUtils::IsTablet(); }
  };
  project.services.Bind<ui::IDeviceTypeProvider>(std::make_unique<DeviceTypeProvider>());
}

namespace {
// Some messages say that no data leaves the device. If the game uses a real server, they are replaced with
// those whose localization keys end with "_with_server".
class GameTextsForNativeSheets final : public platform::INativeTexts {
 public:
  GameTextsForNativeSheets(const ui::LocalizationController& texts, bool usesRealServer)
      : _texts(texts), _usesRealServer(usesRealServer) {}
  std::string Find(const std::string& key) const override {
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

void BindTexts(Binding& project) {
  auto& localization =
      ui::BindLocalization(project.services, project.engine,
                           std::make_unique<ui::LanguageDetector>(project.Get<platform::VardUtils>()));
  project.services.Bind<platform::INativeTexts>(
      std::make_unique<GameTextsForNativeSheets>(localization, !project.Get<StartOptions>().server.empty()));
}

void BindFonts(Binding& project) {
  ui::BindFonts(project.services, project.engine, project.Get<ui::LocalizationController>(),
                &project.Get<ui::IFontPackages>());
}

void BindProfiles(Binding& project) {
  const auto& dataProvider = project.Get<core::IDataProvider>();
  project.Bind<core::UserProfileManager>(project.SaveFile("user_profile.dat"), dataProvider);
  project.Bind<core::GameProfileManager>(project.SaveFile("game_profile.dat"), dataProvider);
}

void BindFeatures(Binding& project) {
  auto& features =
      project.Bind<platform::FeatureConfig>(platform::FeatureConfigProvider::CurrentConfig(project.engine));
  for (const auto& [name, isOn] : project.Get<platform::SimulatedDevice>().Script().Features)
    features.Switch(base::ParseEnum<platform::Feature>(name).value(), isOn);
}

// Creates the windows for alerts and loading screens, which are shown above all scenes.
void BindMainWindows(Binding& project) {
  engine::Node& mainWindows = engine::CreateLayout(project.engine, "layouts/app/main_windows",
                                                   &project.engine.GetScenes().PersistentRoot());
  auto& windowsManager = *mainWindows.Get<ui::WindowsManager>();
  windowsManager.Initialize(&project.Get<ui::ILocalizationListener>(),
                            &project.Get<ui::WindowsManager::GlobalEvents>());
  project.Bind<ui::AdditionalWindowsManagerProvider>().WindowsManager = windowsManager;
}

void BindSounds(Binding& project) {
  auto& soundSettings = project.Bind<std::deque<ui::SoundEngineSettings>>();
  auto& playback = project.Bind<ui::PlaybackController>(project.engine);
  for (const std::string& file : project.engine.GetAssets().FindNames("config/sounds/"))
    playback.AddSettings(
        soundSettings.emplace_back(engine::LoadRecord<ui::SoundEngineSettings>(project.engine, file)));
  ApplySettingNowAndOnChange(project, SettingsItemType::Sound, [&playback](bool isOn) {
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

void BindScreenTracker(Binding& project) {
  project.Bind<platform::AdModuleScreenProvider>(project.Get<platform::VardUtils>());
}

}  // namespace app
