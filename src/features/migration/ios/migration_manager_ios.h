// Imports the player's data from the old iOS app.
#pragma once

#include "features/migration/ios/games.h"
#include "features/migration/steps/migration_manager.h"
#include "game/levels/difficulty/ios_levels_pack_resolver.h"

namespace migration {

class MigrationManagerIos final : public MigrationManager {
 public:
  explicit MigrationManagerIos(ImportServices services);
  // Stops the steps first, because their callbacks use members of this class, which are destroyed
  // before the base class.
  ~MigrationManagerIos() override { _steps.Stop(); }
  bool IsMigrationNeeded() override;

  game::ExtremeDbController ExtremeDb;

 private:
  void AddSteps() override;
  void CloseOldDatabase() override { _oldDatabase.Destroy(); }

  void GetOldTables();
  void MigrateLiveops();
  void MigrateMedals();
  void StoreLevelCounters();
  void ImportCalendar(daily::DailyChallengeController& controller);

  DbDataProviderOldIos _oldDatabase;
  OldIosData _old;
  int _completedCount = 0;
  IosCalendar _calendar;
  // Keeps references to _old and _calendar, so it is declared after them and destroyed before
  // them.
  IosGames _games;
};

}  // namespace migration
