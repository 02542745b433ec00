// Imports data that was saved before the current version of the module.
#pragma once

#include <optional>
#include <string>

#include "core/saves/data_provider.h"
#include "features/tournaments/rules/progress_collection.h"
#include "features/tournaments/wire/stored.h"

namespace tournaments {

// Reads data that earlier versions saved in the same key-value store. Results were saved under the key that
// is still used today, but in another format.
class TournamentsApiMigration {
 public:
  explicit TournamentsApiMigration(core::IDataProvider& store) : _store(store) {}

  SavedGameResults GetGamesToMigrate();          // returns results only once, even after a restart
  std::string GetTournamentIdToMigrate() const;  // empty if there is none
  void FinishMigration();                        // deletes this id

 private:
  core::IDataProvider& _store;
};

// Data of a game that had its own implementation of tournaments. Pass it to MigrateToTournamentsModule before
// the module starts.
struct TournamentsMigrationData {
  bool IsTutorialPopUpShown = false;
  SavedGameResults SavedGames;
  std::string SavedUserToken;
  std::string SavedTournament;
  std::optional<TournamentsEventProgress> SavedTournamentProgress;
};
void MigrateToTournamentsModule(TournamentsMigrationData data, core::IDataProvider& store,
                                ITournamentsProgressCollection& progress);

}  // namespace tournaments
