#include "features/migration/feature.h"

#include "core/settings/global_settings.h"
#include "core/settings/profiles.h"
#include "features/migration/android/migration_manager_android.h"
#include "features/migration/ios/migration_manager_ios.h"
#include "game/flow/start/popups_data.h"
#include "game/levels/difficulty/level_data_utils_data.h"
#include "game/levels/difficulty/unlock_difficulty.h"
#include "game/levels/selection/level_provider.h"
#include "platform/services/vard_app_controller.h"
#include "ui/themes/game_theme_manager.h"
#include "ui/windows/additional_windows_manager.h"
#include "ui/windows/windows_manager.h"

namespace migration {

namespace {
ImportServices GetServices(core::Binding& project, const base::Path& oldFolder,
                           Action startAwardsAndCalendar) {
  return {.OldFolder = oldFolder,
          .Engine = project.engine,
          .Windows = *project.Get<ui::AdditionalWindowsManagerProvider>().WindowsManager,
          .Store = project.Get<core::IDataProvider>(),
          .Database = project.Get<core::DbProvider>(),
          .GameProfile = project.Get<core::GameProfileManager>(),
          .UserProfile = project.Get<core::UserProfileManager>(),
          .Settings = project.Get<base::ISettings>(),
          .SettingsFile = project.Get<core::GlobalSettingsSerializationController>(),
          .Themes = project.Get<ui::GameThemeManager>(),
          .Levels = project.Get<game::LevelProviders>(),
          .LevelsFile = project.Get<game::LevelDataUtilsSerializationController>(),
          .Tutorials = project.Get<game::PopupsSerializationController>(),
          .Unlock = project.GetInstance<game::IUnlockDifficultyController>(),
          .App = project.Get<platform::VardAppController>(),
          .StartAwardsAndCalendar = std::move(startAwardsAndCalendar)};
}
}  // namespace

void Import(core::Binding& project, ImportRequest request, ContinueStart continueStartupUntil) {
  // The import calls this when the data for the awards and the calendar is ready.
  const auto startAwardsAndCalendar = [continueStartupUntil] {
    constexpr std::string_view FirstFeatureAfterCalendar = "seasons";
    continueStartupUntil(FirstFeatureAfterCalendar);
  };
  const ImportServices services = GetServices(project, request.Folder, startAwardsAndCalendar);
  const auto finish = [continueStartupUntil,
                       onFinished = std::move(request.OnFinished)](const auto& failure) {
    constexpr std::string_view EndOfStartup;
    continueStartupUntil(EndOfStartup);
    onFinished(failure);
  };
  if (request.Application == OldApplication::Android)
    project.Bind<MigrationManagerAndroid>(services).Migrate(finish);
  else
    project.Bind<MigrationManagerIos>(services).Migrate(finish);
}

}  // namespace migration
