// Creates the services that save settings, levels and the player's profile.
#include "app/binders/binders.h"

#include "base/terms/constants.h"
#include "core/device/screen_utils.h"
#include "core/saves/db_provider.h"
#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "game/flow/absence/game_quit_data.h"
#include "game/flow/start/popups_data.h"
#include "game/levels/difficulty/level_data_utils_data.h"
#include "game/levels/difficulty/user_skill_data.h"
#include "game/levels/saves/dc_save_manager.h"
#include "game/levels/saves/live_ops_save_manager.h"
#include "game/levels/saves/played_levels.h"
#include "game/levels/saves/progress_save_manager.h"
#include "game/levels/saves/save_reencoding.h"
#include "game/levels/selection/level_provider.h"
#include "game/window/hint/smart_hints_data.h"
#include "platform/services/vard_app_controller.h"

namespace app {

// Both path providers share one ApplicationFolders object. With data folder /d, it is created for
// /d/files.
void BindFolders(Binding& project) {
  const auto& applicationFolders =
      project.Bind<core::ApplicationFolders>(project.engine.Settings().dataFolder / "files");
  project.Bind<core::SaveDataPathProvider>(applicationFolders);
  project.Bind<core::ResourcesDataPathProvider>(applicationFolders);
}

// The data provider is built on top of the preferences, so they are bound first. Must run before
// BindSaveFiles, BindProfiles and BindThemes, which get these services.
void BindStoredValues(Binding& project) {
  auto& preferences = project.services.Bind(core::MakePreferences(project.engine.GetPreferences()));
  project.services.Bind<core::IDataProvider>(std::make_unique<core::KeyValueDataProvider>(preferences));
}

// Gives each controller its file and the key-value stores it needs. The file names identify data
// that is already on players' devices, so a renamed file would no longer be found and its data
// would seem lost.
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

// The settings are backed by the controller of global_settings.dat, so BindSaveFiles must come
// first. BindSounds and ApplyScreenAutoLockSetting use the ISettings bound here.
void BindSettings(Binding& project) {
  project.services.BindWithImplementation<base::ISettings>(
      std::make_unique<core::GlobalSettings>(project.Get<core::GlobalSettingsSerializationController>()));
}

void BindDatabase(Binding& project) {
  const base::Path databaseFile = project.SaveFile(base::DbConstants::DbEngineName);
  auto& database = project.Bind<core::DbProvider>(databaseFile, project.engine.GetDevice().model);
  // Compacts the database at launch, before BindSaveManagers hands it to the save managers.
  database.Vacuum();
  // Write all changes to the file, because the system may end the game while it is in the background.
  project.Listen(project.engine.PauseChanged, [&database](bool isPaused) {
    // The signal carries a bool, and only the change to paused calls for a flush.
    if (isPaused) database.Flush();
  });
}

static void ConvertSavedGamesOfOldVersions(Binding& project, core::DbProvider& database) {
  using MigrationProgress = game::MigrationProgressSerializationController;
  // The progress of the conversion has its own save file, separate from the database that is being
  // converted.
  auto& progress = project.Bind<MigrationProgress>(project.SaveFile(MigrationProgress::FileName));
  game::TryResaveAllSaveProgress(database, progress);
}

void BindSaveManagers(Binding& project) {
  auto& database = project.Get<core::DbProvider>();
  // Must stay ahead of the managers created below: they work on the same database and should find
  // the saved games already converted.
  ConvertSavedGamesOfOldVersions(project, database);
  project.services.Bind<game::IExcludedLevelSaveManager>(
      std::make_unique<game::ExcludedLevelSaveManager>(database));
  project.services.Bind<game::IDcSaveManager>(std::make_unique<game::DcSaveManager>(database));
  project.services.Bind<game::ILiveOpsSaveManager>(std::make_unique<game::LiveOpsSaveManager>(database));
  // Captures nothing and looks up the providers at each call, so it can be created now. It must
  // not be called until LevelProviders is bound.
  const auto findPuzzle = [](base::GameMode mode, const game::LevelProperties& properties) {
    // The provider of ordinary levels is created later than the save managers.
    return core::ProjectContext::Get<game::LevelProviders>().Default.TryGetLevelData(mode, properties);
  };
  project.services.Bind<game::IProgressSaveManager>(
      std::make_unique<game::ProgressSaveManager>(database, findPuzzle));
  // DeleteDataOnRequest clears the saved games through this interface.
  project.services.BindWithImplementation<game::ICommonSaveManager>(
      std::make_unique<game::CommonSaveManager>(database));
}

// Needs the IDataProvider from BindStoredValues. The UserProfileManager made here is also the one
// that DeleteDataOnRequest clears and that the ad service is constructed from.
void BindProfiles(Binding& project) {
  const auto& dataProvider = project.Get<core::IDataProvider>();
  project.Bind<core::UserProfileManager>(project.SaveFile("user_profile.dat"), dataProvider);
  project.Bind<core::GameProfileManager>(project.SaveFile("game_profile.dat"), dataProvider);
}

// Both services are looked up when the listener is added and not when a request arrives, so
// BindSaveManagers and BindProfiles must run first.
void DeleteDataOnRequest(Binding& project) {
  project.Listen(project.Get<platform::VardAppController>().RemoveUserData,
                 [&profile = project.Get<core::UserProfileManager>(),
                  &savedGames = project.Get<game::ICommonSaveManager>()](const auto& onDeleted) {
                   savedGames.ClearAllData();
                   profile.ClearAllUserData();
                   // Comes last, so that the requester is told only after both calls have
                   // returned.
                   onDeleted();
                 });
}

}  // namespace app
