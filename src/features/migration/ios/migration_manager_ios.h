// Imports the player's data from the old iOS app.
#pragma once

#include "features/migration/ios/games.h"
#include "features/migration/steps/migration_manager.h"
#include "game/levels/difficulty/ios_levels_pack_resolver.h"

namespace migration {

class MigrationManagerIos final : public MigrationManager {
 public:
  explicit MigrationManagerIos(ImportServices services)
      : MigrationManager(std::move(services), MigrationsAnalytics::FormatException) {}
  ~MigrationManagerIos() override { _steps.Stop(); }

  game::ExtremeDbController ExtremeDb;

 private:
  void AddSteps() override;
  void OnNothingToImport() override;
  void CloseOldDatabase() override { _oldDatabase.Destroy(); }

  void GetOldTables();
  bool MigrateDcSavedProgress();  // returns true if there are more saved games
  void MigrateLiveops();
  void MigrateMedals();
  void ImportCalendar(daily::DailyChallengeController& controller);

  DbDataProviderOldIos _oldDatabase;
  int _completedCount = 0;

  // Read by GetOldTables:
  SettingsDTO _oldSettings, _oldSeasonalSettings;
  std::vector<SeasonalAwardDTO> _oldSeasonalAwards;
  std::vector<DcMonthDTO> _oldMonths;
  std::int64_t _installTime = 0;  // 0 if unknown

  IosCalendar _calendar;
  std::optional<IosGames> _games;
};

}  // namespace migration
